import { vi } from 'vitest'
import type { Component } from 'vue'
import type { App } from '@/app/App'
import type { Answer } from '@/app/Questions'

const find = (app: App, dialog: Component) => app.questions.open.find((open) => open.dialog === dialog)

export function isShown(app: App, dialog: Component): boolean {
  return find(app, dialog) !== undefined
}

/** Waits until the dialog is asked, and answers it; without an answer the worker closes it. Gives what it was given. */
export async function answer<Dialog extends Component>(app: App, dialog: Dialog, value?: Answer<Dialog>) {
  const { given, close } = await vi.waitUntil(() => find(app, dialog))
  close(value)
  return given
}

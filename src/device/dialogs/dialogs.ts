import { Turns } from '@/lib/Turns'
import './dialogs.css'
import { openDialog, topDialog } from './openDialog'

/** How a message looks before it is read. */
export type Tone = 'refusal' | 'success' | 'notice'

/** Messages above everything else. They come one after another, never at the same time. */
export interface Dialogs {
  /** Resolves when the worker has closed it. */
  alert(message: { title: string; message: string; button: string; tone: Tone }): Promise<void>
  /** Resolves with the number of the pressed button, from 1; 0 when it was dismissed. */
  confirm(question: { title: string; message: string; buttons: string[] }): Promise<number>
  /** A short notice that goes away by itself. */
  toast(text: string): void
}

const toastTime = 2500

export function browserDialogs(): Dialogs {
  const turns = new Turns()
  /** Alerts that wait or are being read, by text: what five requests report at once is read once. */
  const unread = new Map<string, Promise<void>>()

  function showInTurn(title: string, message: string, buttons: string[], tone?: Tone): Promise<number> {
    return turns.take(() => show(title, message, buttons, tone))
  }

  return {
    alert({ title, message, button, tone }) {
      const read =
        unread.get(message) ?? showInTurn(title, message, [button], tone).then(() => void unread.delete(message))
      unread.set(message, read)
      return read
    },

    confirm: ({ title, message, buttons }) => showInTurn(title, message, buttons),

    toast(text) {
      document.querySelector('.device-toast')?.remove()
      const toast = element('div', { className: 'device-toast', role: 'status', popover: 'manual', textContent: text })
      // Before Chromium 114 and iOS 17 only what lies in a dialog stands above it.
      const above = 'showPopover' in toast ? null : topDialog()
      ;(above ?? document.body).append(toast)
      toast.showPopover?.()
      setTimeout(() => toast.remove(), toastTime)
    },
  }
}

function show(title: string, message: string, buttons: string[], tone?: Tone): Promise<number> {
  const dialog = element('dialog', { className: 'device-dialog', role: 'alertdialog', ariaLabel: title })
  if (tone) dialog.classList.add(tone)
  const footer = element('footer')
  footer.append(
    ...buttons.map((text, index) =>
      element('button', { textContent: text, onclick: () => dialog.close(String(index + 1)) }),
    ),
  )
  const text = paragraph(message)
  // Read out with the title. There is never more than one.
  text.id = 'device-dialog-text'
  dialog.setAttribute('aria-describedby', text.id)
  dialog.append(element('h2', { textContent: title }), text, footer)
  document.body.append(dialog)
  openDialog(dialog)
  return new Promise((resolve) => {
    dialog.onclose = () => {
      if (dialog.open) return
      dialog.remove()
      resolve(Number(dialog.returnValue))
    }
  })
}

/** A line may end at a hyphen, but not at one of a shelf's code or a date. */
function paragraph(message: string): HTMLElement {
  const text = element('p')
  const parts = message.split(/(?<![\w-])(\w{1,5}(?:-\w{1,4}){1,3})(?![\w-])/)
  text.append(...parts.map((part, at) => (at % 2 ? element('span', { className: 'code', textContent: part }) : part)))
  return text
}

function element<Name extends keyof HTMLElementTagNameMap>(
  name: Name,
  properties: Partial<HTMLElementTagNameMap[Name]> = {},
): HTMLElementTagNameMap[Name] {
  return Object.assign(document.createElement(name), properties)
}

import { inject, onBeforeUnmount, type InjectionKey } from 'vue'
import type { App, PageApp } from './App'
import type { Screen } from './Screen'

export const appKey: InjectionKey<App> = Symbol('app')

export function useApp(): App {
  const app = inject(appKey)
  if (!app) throw new Error('no app was provided')
  return app
}

/** The controller of the page that calls this; it ends with the page. */
export function useScreen<Controller extends Screen, Given extends unknown[]>(
  Controller: new (app: PageApp, ...given: Given) => Controller,
  ...given: Given
): Controller {
  const screen = new Controller(useApp().forPage(), ...given)
  onBeforeUnmount(() => screen.leave())
  return screen
}

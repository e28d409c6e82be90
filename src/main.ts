/*
 * Starts the app in the browser: checks that it can run here, loads the settings, prepares device
 * and router, builds the `App` and mounts the start page. The array methods are imported first
 * because modules run in import order, and later ones may already use them. Services and watchers
 * are set up on the shared `app` before mounting. A failure on the way ends in a plain page with a
 * button to try again.
 */
import './lib/newerArrays'
import { createApp } from 'vue'
import { App } from './app/App'
import { loadSettings } from './app/loadSettings'
import { SettingsError } from './app/settings'
import { appKey } from './app/useScreen'
import { AwaitedBox } from './controls/boxes/AwaitedBox'
import { refuseHastyTaps } from './controls/frame/refuseHastyTaps'
import { browserDevice } from './device/browserDevice'
import { canRun } from './device/canRun'
import { DivisionUploads } from './module/whs/division/fresh/DivisionUploads'
import { PageFunctions } from './services/session/PageFunctions'
import { StartupService } from './services/session/StartupService'
import { followPages } from './shell/followPages'
import { keepSecretsFromConsole } from './shell/keepSecretsFromConsole'
import { pagesOf } from './shell/pagesOf'
import { createAppRouter } from './shell/router'
import StartPage from './shell/StartPage.vue'
import { waitForUser } from './shell/waitForUser'
import './controls/style.css'

async function start(): Promise<void> {
  // Checked before settings or device are touched; the notice is already in the HTML and needs no
  // Vue to be shown.
  if (!(await canRun())) {
    document.querySelector<HTMLElement>('#can-not-run')!.hidden = false
    return
  }
  const { settings, trouble } = await loadSettings()
  // Both need the settings but not each other, so they are prepared side by side.
  const [device, router] = await Promise.all([
    browserDevice(settings.platform, settings.maps?.routing),
    createAppRouter(settings.modules),
  ])
  const app = new App({ device, settings, pages: pagesOf(router) })
  keepSecretsFromConsole(app)
  app.root.loading = true
  // Makes the members that the object itself holds global, so they can be called by bare name.
  Object.assign(window, app.use(PageFunctions))
  refuseHastyTaps()
  // From the start, since it also guards the number boxes of pages that await no scan.
  app.use(AwaitedBox)
  app.use(StartupService).InitStartup()
  // Trouble with the settings does not stop the start. It is written to the error log once the
  // device reports that it is ready.
  if (trouble) device.events.on('ready', () => app.errorLog.AddErrorLocal('Error: settings.json', trouble, ''))
  // Lines that were confirmed before the app was closed go on their way again.
  app.use(DivisionUploads)
  followPages(app, router)
  waitForUser(app, router)
  // Screens reach the one `app` through `appKey`, so it has to be provided before mounting.
  createApp(StartPage).provide(appKey, app).use(router).mount('#app')
}

start().catch((error: unknown) => {
  console.error(error)
  // A `SettingsError` carries a message fit to be shown as it is; other errors get a general line
  // before their text.
  const reason = error instanceof SettingsError ? error.message : 'Lỗi khởi động: ' + String(error)
  document.querySelector('#app')!.innerHTML =
    '<main class="page"><section class="panel"><h1>KALTU</h1><p class="refusal"></p><button class="next">Thử lại</button></section></main>'
  // Set as text and not within the markup above, so signs such as "<" in an error message are
  // shown and not read as HTML.
  document.querySelector('#app .refusal')!.textContent = reason
  document.querySelector('#app button')!.addEventListener('click', () => location.reload())
})

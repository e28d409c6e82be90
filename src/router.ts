import { h, type Component } from 'vue'
import { createRouter, createWebHashHistory, type Router } from 'vue-router'
import type { Pages } from './app/pages'
import { routes, type ModuleRoute, type Route } from './app/routes'

type Page = () => Promise<{ default: Component }>

/** Every page file that exists: a route works as soon as its file is there. The header and its like are no pages. */
const pages = import.meta.glob<{ default: Component }>(['./module/*/views/**/*.vue', '!./module/common/**'])
const moduleRoutes = import.meta.glob<{ routes: ModuleRoute[] }>('./module/*/routes.ts')

/** The route table, with the routes of the feature modules that the settings name. All else leads home. */
export async function createAppRouter(modules: string[]): Promise<Router> {
  const named = await Promise.all(modules.map((name) => moduleRoutes[`./module/${name}/routes.ts`]?.()))
  return createRouter({
    history: createWebHashHistory(),
    sensitive: true,
    strict: true,
    routes: [
      ...routes.map((route) => ({ path: route.path, component: pageOf(route) })),
      ...named.flatMap((module) => module?.routes ?? []).map(({ path, page }) => ({ path, component: page })),
      { path: '/:unknown(.*)*', redirect: '/' },
    ],
  })
}

function pageOf({ template, engine }: Route): Page {
  const page = pages[`./${template}.vue`] ?? (() => import('./module/home/views/unavailable.vue'))
  return engine ? () => inEngine(page) : page
}

/** Pages that work on the local database each get a sync engine around them. */
async function inEngine(page: Page): Promise<{ default: Component }> {
  const [engine, { default: content }] = await Promise.all([import('./module/offlineapp/OfflineAppPage.vue'), page()])
  // An object: the router takes a bare function for another way to load the page.
  return { default: { render: () => h(engine.default, null, { default: () => h(content) }) } }
}

export function pagesOf(router: Router): Pages {
  return {
    open: (path) => void router.push(path),
    replace: (path) => void router.replace(path),
    back: () => router.back(),
  }
}

import { h, type Component } from 'vue'
import { createRouter, createWebHashHistory, type Router } from 'vue-router'
import type { ModuleRoute } from '@/app/ModuleRoute'
import type { DatabaseName } from '@/app/RootState'
import OfflineAppPage from '@/module/offlineapp/engine/OfflineAppPage.vue'
import { routes } from './routes'
import { scrollBack } from './scrollBack'

const moduleRoutes = import.meta.glob<{ routes: ModuleRoute[] }>('../module/*/routes.ts')

/** The route table, with the routes of the feature modules that the settings name. All else leads home. */
export async function createAppRouter(modules: string[]): Promise<Router> {
  const named = await Promise.all(modules.map((name) => moduleRoutes[`../module/${name}/routes.ts`]?.()))
  const all = [...routes, ...named.flatMap((module) => module?.routes ?? [])]
  const router = createRouter({
    history: createWebHashHistory(),
    sensitive: true,
    strict: true,
    // Else a page would open as far down as the one before it was scrolled. One with a database starts its work anew.
    scrollBehavior: (to, from, left) => {
      if (!left || from.matched.length === 0 || to.meta.database) return { top: 0 }
      void scrollBack(left.top ?? 0, () => router.currentRoute.value === to)
      return false
    },
    routes: [
      ...all.map(({ path, page, database }) => ({
        path,
        component: database ? () => withEngine(page, database) : page,
        meta: { database },
      })),
      { path: '/:unknown(.*)*', redirect: '/' },
    ],
  })
  // A camera that is open over the page listens to the window, which tells of steps back alone.
  router.afterEach((_to, _from, failure) => void (failure || dispatchEvent(new Event('pagechange'))))
  return router
}

/** Pages that work on the local database each get a sync engine around them. */
async function withEngine(page: ModuleRoute['page'], database: DatabaseName): Promise<{ default: Component }> {
  const { default: content } = await page()
  // An object: the router takes a bare function for another way to load the page.
  return { default: { render: () => h(OfflineAppPage, { database }, { default: () => h(content) }) } }
}

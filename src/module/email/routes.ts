/*
 * Maps the mail module's paths to their pages, each behind a function, so that a page's code is
 * imported when that function is first called.
 */
import type { ModuleRoute } from '@/app/ModuleRoute'

/**
 * Shared by the paths with and without a mail's id.
 */
const compose = () => import('./compose/new-email.vue')

export const routes: ModuleRoute[] = [
  { path: '/email', page: () => import('./home/home.vue') },
  { path: '/email/new-email', page: compose },
  { path: '/email/new-email/:emailId', page: compose },
  { path: '/email/search', page: () => import('./search/search.vue') },
  { path: '/email/approve', page: () => import('./approve/approve.vue') },
  { path: '/email/approve/detail/:emailId', page: () => import('./approveDetail/approve-detail.vue') },
  { path: '/email/:emailId', page: () => import('./detail/detail.vue') },
]

/*
 * Joins the parts of the delivery exercise into one practice area: state, routes, menu entry,
 * settings, online step and guides. The parts don't call each other's routes but meet in the
 * Deliveries state, which each gets from world.use.
 */
import { html } from 'hono/html'
import { erpEntry } from '../deployment/menus'
import type { PracticeArea } from '../PracticeArea'
import { Deliveries } from './Deliveries'
import { evidenceRoutes } from './evidenceRoutes'
import { guides } from './guides'
import { notificationRoutes } from './notificationRoutes'
import { readRoutes, writeRoutes } from './portalRoutes'

const customerSite = '/crm'

/** What a store brings to its customers' homes: the portal, the upload of evidence and the map of an order. */
export const storeDelivery: PracticeArea = {
  // Constructing Deliveries also enters its staff into world.users, so their accounts exist once
  // this has run.
  prepare: (world) => world.use(Deliveries),
  routes(routes, world) {
    for (const serve of [readRoutes, writeRoutes, evidenceRoutes, notificationRoutes]) serve(routes, world)
    // An unknown code leaves the address undefined, and mapPage's default parameter then supplies
    // the "not found" text.
    routes.get(customerSite + '/vi-tri-don-hang/:code', (c) =>
      c.html(mapPage(world.use(Deliveries).find(c.req.param('code'))?.address)),
    )
  },
  erpMenu: () => [erpEntry(140, 'Danh sách giao hàng', 'deliverylist')],
  // Uses the same prefix as the map route, so the two must change together.
  settings: (origin) => ({ servers: { customerSite: origin + customerSite } }),
  onlineSteps: { 'delivery-offline': new URL('uploadEvidence.js', import.meta.url) },
  guides,
}

/**
 * The drawing and its marker are fixed; only the address differs between orders.
 */
function mapPage(address = 'Không tìm thấy đơn hàng') {
  return html`<!doctype html>
    <html lang="vi">
      <title>Vị trí đơn hàng</title>
      <body style="margin: 0; font: 17px sans-serif; text-align: center; background: #e5efe0">
        <svg viewBox="0 0 100 70" aria-hidden="true">
          <path d="M0 20h100M0 55h100M25 0v70M70 0v70" stroke="#fff" stroke-width="6" />
          <circle cx="70" cy="36" r="4" fill="#b91c1c" />
        </svg>
        <p>${address}</p>
      </body>
    </html>`
}

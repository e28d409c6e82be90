/*
 * Cases of delivery writes whose answer gets lost: a box that a driver takes for a run, and a
 * driver who is put on or taken off a delivery. Each `open` brings a controller to the point just
 * before the write. The `tap` it returns can be repeated, and `work` sets what the servers hold
 * beside what the screen holds.
 */
import { networkText } from '@/app/failures'
import { browserMaps } from '@/device/maps'
import { DetailController } from '@/module/delivery/detail/DetailController'
import { DeliveryNevraController } from '@/module/deliverynevra/DeliveryNevraController'
import { DeliveryRuns } from '@practice/deliveryRun/DeliveryRuns'
import { Deliveries } from '@practice/storeDelivery/Deliveries'
import { codeOf, driver, manager } from '@practice/storeDelivery/sampleDeliveries'
import { passUntil } from '@tests/support/pass'
import type { LostWrite } from './LostWrite'

type Phone = Parameters<LostWrite['open']>[0]

/** A manager's look at an order, with what the portal and the page know of its drivers. */
async function assigning({ app, world }: Phone, code: string) {
  app.root.STOREINFO = app.root.globals!.STOREINFO!
  const screen = new DetailController(app.forPage(), { id: code, ismanager: '1' })
  // Both must have loaded: `order` is taken from the delivery below, and a tap looks its driver up
  // in the staff list.
  await passUntil(() => screen.delivery && screen.staff.lstDeliveryUser.length > 0)
  const { staff } = screen
  // Looks the order up again at each call, so it shows the drivers as they are after a tap.
  const work = () => [world.use(Deliveries).find(code)!.drivers, staff.lstUserAdded.map(({ username }) => username)]
  return { staff, order: screen.delivery!, work }
}

export const deliveryWrites: LostWrite[] = [
  {
    name: 'a box for a run',
    operation: 'AddAndGetSaleOrderForDelivery',
    phone: { database: 'DeliveryApp.db' },
    async open({ app, device, world }) {
      device.maps = browserMaps(app.settings.maps!.routing, app.fetch)
      device.services['GeoLocationClient.checkGPS'] = 1
      device.services['GeoLocationClient.getCurrentLocation'] = '10.8,106.7'
      const { intake, run } = new DeliveryNevraController(app.forPage())
      // The write follows only if the scan left a route to confirm. A repeated tap scans again
      // first, as a worker would.
      async function tap() {
        await intake.scanRoute('TH1502')
        if (intake.StrrouteIDConfirm) await intake.AddAndGetSaleOrderForDelivery(intake.lstPagkeSO)
      }
      const given = () => world.use(DeliveryRuns).orders.filter(({ driver }) => driver === '1001')
      return { tap, work: () => [given().length, run.lstSaleOrder.length] }
    },
    told: [networkText],
  },
  {
    name: 'a driver for a delivery',
    operation: 'SetDeliveryUser',
    phone: { user: manager },
    async open(phone) {
      const { staff, order, work } = await assigning(phone, codeOf(1))
      // Chosen anew at each tap, so the repeat doesn't depend on what the first attempt left in
      // the field.
      const tap = () => {
        staff.chosen = staff.lstDeliveryUser.find(({ Username }) => Username === driver)!
        return staff.AddDeliveryUser(order)
      }
      return { tap, work }
    },
    told: [],
  },
  {
    name: 'a driver who is taken off a delivery',
    operation: 'DeleteDeliveryUser',
    phone: { user: manager },
    async open(phone) {
      const { staff, order, work } = await assigning(phone, codeOf(2))
      return { tap: () => staff.DeleteDeliveryUser(order, driver), work }
    },
    told: [],
  },
]

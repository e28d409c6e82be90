/*
 * Announces a print box on the server's own origin, lists the scales behind it and answers the
 * weighing requests sent to that box. The weight is read from OnlineOrders at each request, so a
 * change of `grams` there shows in the next weighing.
 */
import type { Hono } from 'hono'
import type { ScaleDevice } from '@/services/phone/Scale'
import { logistics } from '../operations'
import type { World } from '../World'
import { OnlineOrders } from './OnlineOrders'

/**
 * Used both for the announced address and for the route, to which `scale` is appended, so the
 * closing slash has to stay.
 */
const box = '/scalebox/'
const scales: ScaleDevice[] = ['Cân quầy thịt', 'Cân đang tắt'].map((name, index) => ({
  DEVICECONFIGID: index + 1,
  DEVICECONFIGNAME: name,
  DEVICECONFIGCATEGORY: 'SCALES_DIGI3',
  CONNECTIONADDRESS: `10.0.0.${index + 1}`,
}))

/** A print box with two scales, of which only the first answers. */
export function scaleRoutes(routes: Hono, world: World): void {
  logistics(routes, 'GetPrintByLinuxNotConfig', 'text', (_fields, _session, origin) => ({
    IsError: false,
    lstLinuxPrint: [{ PRINTERNAME: 'Máy in quầy cân', PRINTERSHORTNAME: 'lp2', IPPRINTER: origin + box }],
  }))
  logistics(routes, 'GetConfigScale', 'text', () => ({ IsError: false, Data: JSON.stringify(scales) }))
  // Any address but that of the first scale, even an unknown one, gets the timeout. The failure is
  // told in `responseCode`, while the HTTP status stays 200.
  routes.post(box + 'scale', async (c) => {
    const { scaleIp } = await c.req.json<{ scaleIp: string }>()
    return scaleIp === scales[0]!.CONNECTIONADDRESS
      ? c.json({ responseCode: 0, weight: world.use(OnlineOrders).grams })
      : c.json({ responseCode: 1, responseMessage: 'java.net.SocketTimeoutException' })
  })
}

import type { StatusBO } from '@/module/delivery/shared/evidence/records'
import { Deliveries } from '@practice/storeDelivery/Deliveries'
import { driver } from '@practice/storeDelivery/sampleDeliveries'
import type { Servers } from '../support/testApp'
import { workingApp } from '../support/workingApp'

/** The App of a store's delivery staff. `instead` answers operations by their name, in place of the portal. */
export async function deliveryApp(user = driver) {
  const instead: Record<string, Servers | undefined> = {}
  const made = await workingApp({ user, instead: (url, request) => instead[url.split('/').pop()!]?.(url, request) })
  const { app, device, world } = made
  app.root.STOREINFO = app.root.globals!.STOREINFO!

  /** The evidence files by their path. */
  const files = () => [...device.content].filter(([path]) => path.includes('/statusbofile_'))
  const records = () => files().map(([, text]) => JSON.parse(text as string) as StatusBO)

  /** The next write of a file whose path matches finds the disk full, and leaves it empty. */
  function failFileOnce(pattern: RegExp): void {
    const { write } = device.files
    device.files.write = async (folder, path, content) => {
      if (!pattern.test(path)) return write(folder, path, content)
      device.files.write = write
      await write(folder, path, '')
      throw new Error('disk full')
    }
  }

  return { ...made, instead, portal: world.use(Deliveries), files, records, failFileOnce }
}

export const serverDown = () => new Response('', { status: 500 })

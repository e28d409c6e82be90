import type { App } from '@/app/App'
import { deviceFolder } from '@/services/phone/files/deviceFolder'
import { Session } from '@/services/session/Session'
import { WorkStores } from '@/services/session/WorkStores'
import type { World } from '@practice/World'

/** The phone changes hands: this user signs in at the online half, and the app starts with the new session file. */
export async function handTo({ app, world }: { app: App; world: World }, user: string): Promise<void> {
  const session = JSON.stringify(world.signIn(world.users.get(user)!))
  await app.device.files.write(deviceFolder(app), 'userdata/user.txt', session)
  await app.use(Session).ReadContentFile('userdata/user.txt')
  await app.use(WorkStores).InitWorkStore()
}

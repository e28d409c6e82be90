import { onTestFailed, onTestFinished, vi } from 'vitest'
import { Cache_CurrentUser } from '@/app/storageKeys'
import type { Statement } from '@/device/database/database'
import { DeliveryReplay } from '@/module/offlineapp/delivery/DeliveryReplay'
import { OfflineAppService } from '@/module/offlineapp/queue/OfflineAppService'
import { QueuePush } from '@/module/offlineapp/queue/QueuePush'
import { WorkStores } from '@/services/session/WorkStores'
import type { World } from '@practice/World'
import type { MemoryDevice } from './memoryDevice'
import { openDatabase } from './openDatabase'
import { settled } from './pass'
import { practiceApp } from './practiceApp'
import { refusals } from './refusals'
import { diskFull, queuesWork } from './storageFault'
import type { Servers } from './testApp'
import { unsentWork } from './unsentWork'

interface Options {
  user?: string
  /** Absent: the user's own. */
  store?: number
  database?: 'OfflineApp.db' | 'DeliveryApp.db'
  /** Changes the practice world before the user signs in and the database is made from it. */
  prepare?: (world: World) => void
  /** Another phone, whose servers this one has too. */
  beside?: Awaited<ReturnType<typeof practiceApp>>
  /** May answer a request in place of the practice servers. */
  instead?: Servers
  /** Words each of their answers anew. */
  rewrite?: (answer: Response) => Promise<Response>
}

/**
 * The App as a screen finds it: signed in at the practice servers, online, with its work store, and an open
 * database. Timers are fake until the test ends (see `pass`), and nothing is sent before `push` or the screen asks for it.
 */
export async function workingApp({
  user = '1001',
  store,
  database = 'OfflineApp.db',
  prepare,
  ...servers
}: Options = {}) {
  const made = await practiceApp(servers)
  const { app, world, device } = made
  const failStorageOnce = storageFaults(device)
  prepare?.(world)
  app.$localstorage.setObject(Cache_CurrentUser, world.signIn(world.users.get(user)!, store))
  Object.assign(app.root, { IsOnline: true, AppReadyForSync: true, dbName: database })
  await app.use(WorkStores).InitWorkStore()
  const sql = await openDatabase(app, database, world)

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  // A screen goes on waiting then, so the failure itself seldom tells.
  onTestFailed(() => console.log('The server refused:', refusals(world)))

  /** The warehouse messages that wait, as they will be sent; ten at most. */
  const queued = async () => (await app.use(OfflineAppService).GetListPushData())?.ListPushDataModel ?? []

  /** Those too that have left: a screen sends by itself before it asks for what is left to do. */
  const messages = async () => {
    const { messages: executed, waiting } = world.received
    return [...executed.map(({ message }) => message), ...waiting, ...(await queued())]
  }

  /** Sends all that waits. Fails with the server's reasons when something stays behind. */
  async function push(): Promise<void> {
    const delivers = database === 'DeliveryApp.db'
    const left = async () => (await sql.select(unsentWork[database], [])).totalrow
    for (let tries = 3 * (await left()); tries > 0 && (await left()) > 0; tries--) {
      await settled(delivers ? app.use(DeliveryReplay).run() : app.use(QueuePush).SyncPushData())
    }
    if (await left()) throw new Error(`Work stays in the queue; the server refused: ${JSON.stringify(refusals(world))}`)
  }

  return { ...made, sql, queued, messages, push, failStorageOnce }
}

/** Gives a function after which the next write whose statements or values match fails with `diskFull`. */
function storageFaults({ databases }: MemoryDevice): (pattern?: RegExp) => void {
  let fault: RegExp | undefined
  function strike(statements: Statement[]): void {
    const text = fault ? JSON.stringify(statements) : ''
    if (!fault?.test(text) || !/\b(INSERT|UPDATE|DELETE)\b/i.test(text)) return
    fault = undefined
    throw new Error(diskFull)
  }
  const { open } = databases
  databases.open = async (name, key) => {
    const database = await open(name, key)
    return {
      ...database,
      run: async (statement) => (strike([statement]), database.run(statement)),
      batch: async (statements) => (strike(statements), database.batch(statements)),
    }
  }
  return (pattern = queuesWork) => void (fault = pattern)
}

/*
 * Answers the phones' requests about their local database and books the work they send. A phone
 * compares its version, pulls the changes published after its last one, or is told to download the
 * whole file. Both kinds of push go through withFault, which may delay, refuse or lose one request
 * before or after the booking in world.received.
 */
import type { Hono } from 'hono'
import type {
  ListedAnswer,
  OfflineBusinessResponse,
  PullAnswer,
  SentMessage,
  VersionAnswer,
} from '@/module/offlineapp/OfflineBusinessApi'
import { logistics } from '../operations'
import type { World } from '../World'
import { offlineDatabasePath } from './databases'

/** The server side of the phones' local database: new files, published changes, and the work that the phones send. */
export function offlineBusiness(routes: Hono, world: World): void {
  // Every version lies there.
  const link = (origin: string) => origin + offlineDatabasePath

  // Any difference asks for the new file, even a client number higher than the server's.
  logistics<{ clientVersion: number }>(routes, 'CheckVersion', 'record', ({ clientVersion }, _session, origin) =>
    done<VersionAnswer>({ isUpdateVersion: clientVersion !== world.dataVersion, downloadLink: link(origin) }),
  )

  // A phone whose last change lies before dataVersionStart is told to replace its file. The list
  // holds only ids above the one sent, so the last change is not repeated.
  logistics<{ lastPublisherDetailId: number }>(
    routes,
    'GetPullData',
    'record',
    ({ lastPublisherDetailId }, _session, origin) =>
      done<PullAnswer>({
        isUpdateVersion: lastPublisherDetailId < world.dataVersionStart,
        downloadLink: link(origin),
        isSync: true,
        syncData: world.published.filter(({ PULLDETAILID }) => PULLDETAILID > lastPublisherDetailId),
      }),
  )

  logistics<{ filePath: string }>(routes, 'RemoveSqliteTemporary', 'record', () => done(true))

  logistics<SentMessage>(routes, 'PushData', 'record', (message) =>
    withFault(world, (refuse) => {
      try {
        return done({ status: world.received.book(message, refuse), message: '' })
      } catch (error) {
        // A failed booking becomes a normal answer with result 2 and the error's text, so the
        // request itself still succeeds.
        return { result: 2, t: null, messageError: String(error) }
      }
    }),
  )

  // Each message is booked and answered by itself, so one failure doesn't stop the rest. A waiting
  // refusal hits only the first: of three messages, the second and third are booked without it.
  logistics<{ ListPushDataModel: SentMessage[] }>(routes, 'PushDataByListMessage', 'text', ({ ListPushDataModel }) =>
    withFault(world, (refuse) => ({
      ListPushDataModel: ListPushDataModel.map((message, index): ListedAnswer => {
        const { messagePush } = message
        try {
          return {
            messagePush,
            IsError: false,
            strData: String(world.received.book(message, refuse && index === 0)),
          }
        } catch {
          return { messagePush, IsError: true, strData: '' }
        }
      }),
    })),
  )
}

function done<Payload>(t: Payload): OfflineBusinessResponse<Payload> {
  return { result: 0, t, messageError: null }
}

/** Longer than a phone waits for a single push. */
const slowness = 7_000

/** Handles a push with the fault that waits for it. */
async function withFault(world: World, push: (refuse: boolean) => unknown): Promise<unknown> {
  // Each push request uses up one fault, oldest first, and a whole list counts as one request.
  const fault = world.received.faults.shift()
  if (fault === 'loseRequest') return new Response('Service Unavailable', { status: 503 })
  if (fault === 'slow') await new Promise((resolve) => setTimeout(resolve, slowness))
  // Must run before the answer is dropped: with loseAnswer the work is already booked when the
  // phone sees a 504, whereas loseRequest returns earlier and books nothing.
  const answer = push(fault === 'refuse')
  return fault === 'loseAnswer' ? new Response('Gateway Timeout', { status: 504 }) : answer
}

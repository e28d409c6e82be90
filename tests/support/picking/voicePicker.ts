import type { App } from '@/app/App'
import type { OrderJob } from '@/module/whs/picking/shared/orders/OrderJob'
import type { VoiceRun } from '@/module/whs/picking/shared/voice/VoiceRun'
import { stepsOf } from '@practice/common/ReceivedWork'
import { setStoreKind } from '@practice/voicePicking/storeKind'
import { pass } from '../pass'
import type { Servers } from '../testApp'
import { workingApp } from '../workingApp'

interface VoiceScreen {
  job: OrderJob
  run: VoiceRun
  GetAllocatedProductByParentLocationID(): Promise<void>
  ConfirmPickProduct(): Promise<void>
}

/** A voice screen in front of the practice servers, in a store of that kind. */
export async function voicePicker<Screen extends VoiceScreen>(
  make: (app: App) => Screen,
  { kind = 'plain', instead }: { kind?: Parameters<typeof setStoreKind>[1]; instead?: Servers } = {},
) {
  const made = await workingApp({ prepare: (world) => setStoreKind(world, kind), instead })
  const open = () => make(made.app)
  const screen = open()
  await pass(0)
  return {
    ...made,
    screen,
    open,
    /** In the near area, "E". */
    async goPicking() {
      screen.job.areas.lstParentLocation[0]!.ISCHECK = true
      await screen.GetAllocatedProductByParentLocationID()
    },
    /** Walks to the stop and confirms; without `quantity`, what is asked for. */
    async take(quantity?: number) {
      if (!screen.run.isAtShelf) screen.run.SpeechRecognitionLocation()
      if (quantity !== undefined) screen.run.infoProduct!.TotalQuantity = quantity
      await screen.ConfirmPickProduct()
    },
    /** The values of every step of all messages. */
    steps: async () => (await made.messages()).map((message) => stepsOf(message).map(({ values }) => values)),
    /** What the server was asked under this name. */
    asked: (name: string) => made.requests.filter(({ url }) => url.endsWith('/' + name)).map(({ body }) => body),
  }
}

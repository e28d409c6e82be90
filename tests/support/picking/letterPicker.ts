import { vi } from 'vitest'
import { PickingProductVoice_Ver2OnlineController } from '@/module/whs/picking/checkLetter/PickingProductVoice_Ver2OnlineController'
import { byLetter, type Profile } from '@/module/whs/picking/checkLetter/profiles'
import ChangeReasonsDialog from '@/module/whs/picking/shared/reasons/ChangeReasonsDialog.vue'
import type { Ticks } from '@/module/whs/picking/shared/reasons/reasons'
import { ExchangeChangeQuantity } from '@/module/whs/picking/shared/run/stopWithPacks'
import { stepsOf } from '@practice/common/ReceivedWork'
import { LetterStore, type StoreRule } from '@practice/letterPicking/LetterStore'
import { Locks } from '@practice/voicePicking/Locks'
import type { World } from '@practice/World'
import { answer } from '../dialogs'
import type { Servers } from '../testApp'
import { workingApp } from '../workingApp'

interface Options {
  profile?: Profile
  /** Switched on beside the capacity of the boxes. */
  rules?: StoreRule[]
  prepare?: (world: World) => void
  instead?: Servers
}

/** The check-letter screen in front of the practice servers, once it has started. */
export async function letterPicker({ profile = byLetter, rules = [], prepare, instead }: Options = {}) {
  const made = await workingApp({
    prepare(world) {
      for (const rule of rules) world.use(LetterStore).rules.add(rule)
      prepare?.(world)
    },
    instead,
  })
  const open = () => new PickingProductVoice_Ver2OnlineController(made.app.forPage(), profile)
  const screen = open()
  await vi.waitUntil(() => screen.config.isStorePackageTool !== undefined)
  const { job, walk } = screen
  const { run, confirmation } = walk
  return {
    ...walk,
    ...made,
    screen,
    /** The next visit of the page. */
    open,
    job,
    /** In all areas of the order, up to the first product. */
    async goPicking(order: string) {
      await job.scan(order)
      for (const area of job.areas.lstParentLocation) area.ISCHECK = true
      await screen.goPicking()
      if (run.infoProduct) run.SpeechRecognitionLocation()
    },
    /** So many of each unit, the largest first. */
    count(...quantities: number[]) {
      run.stop.listExchangeQuantityUnit.forEach((unit, position) => (unit.QUANTITY = quantities[position]!))
      ExchangeChangeQuantity(run.stop)
    },
    /** "Xác nhận", and these reasons alone when it asks for some. */
    async confirm(reasons?: Ticks, press = confirmation.ConfirmQuantity) {
      const confirmed = press()
      if (reasons) await answer(made.app, ChangeReasonsDialog, { ...reasons, note: '6 chai một lốc' })
      await confirmed
    },
    /** The steps of all messages, message by message. */
    steps: async () => (await made.messages()).map(stepsOf),
    /** The areas that the server keeps for the picker. */
    locks: () => made.world.use(Locks).held.filter(({ holder }) => holder.UserName === '1001'),
    /** What the server was asked under this name. */
    asked: (name: string) => made.requests.filter(({ url }) => url.endsWith('/' + name)).map(({ body }) => body),
  }
}

import { expect, test } from 'vitest'
import { Cache_CurrentUser } from '@/app/storageKeys'
import { GreenBoxes } from '@/module/whs/picking/shared/boxes/GreenBoxes'
import type { OutputRun } from '@/module/whs/picking/shared/output/OutputRun'
import { WorkStores } from '@/services/session/WorkStores'
import { LetterStore } from '@practice/letterPicking/LetterStore'
import { setStoreKind } from '@practice/voicePicking/storeKind'
import { heldBy } from '@tests/support/heldBy'
import { inOtherForms } from '@tests/support/otherForms'
import { pass } from '@tests/support/pass'
import { pickingTools, type PickingTool, type PickingVisit } from '@tests/support/picking/pickingTools'
import { refusals } from '@tests/support/refusals'
import { fillLocalStorage } from '@tests/support/storageFault'
import { workingApp } from '@tests/support/workingApp'

async function phone(servers: Parameters<typeof workingApp>[0] = {}) {
  const made = await workingApp({
    ...servers,
    prepare(world) {
      setStoreKind(world, 'greenBox')
      world.use(LetterStore).rules.delete('capacity')
      world.storeSettings.strActiveSealPackageStore = ',-1,'
    },
  })
  const { app, device } = made
  app.root.OSId = 2
  /** Orders that the picker has ended in person, on whichever screen showed them. */
  const ended: string[] = []
  let visit: PickingVisit | undefined

  /** Runs a step with its pauses, and with what it has set going. */
  async function through(step?: unknown): Promise<void> {
    let isDone = false
    const watched = Promise.resolve(step).finally(() => (isDone = true))
    do await pass(250)
    while (!isDone || app.working.count > 0)
    await watched
  }

  async function open(tool: PickingTool): Promise<PickingVisit> {
    const waiting = await made.queued()
    visit?.screen.leave()
    visit = tool.open(made)
    await through(visit.start?.())
    const sent = made.world.received.messages.map(({ message }) => message)
    const kept = [...sent, ...(await made.queued())].map(({ messagePush }) => messagePush.ID)
    for (const { messagePush } of waiting) expect(kept, `after ${tool.name} opened`).toContain(messagePush.ID)
    return visit
  }

  async function finish(): Promise<void> {
    await made.push()
    ended.push(...(visit!.shown?.() ?? []))
    await through(visit!.finish?.())
  }

  /** The tool's own orders alone, up to their first stop. No walk begins while the server lacks a pick. */
  async function toFirstStop({ orders }: PickingTool): Promise<void> {
    const { shown = () => [], take, walk, run } = visit!
    async function takeAndWalk() {
      for (const order of orders) if (!shown().includes(order)) await through(take(order))
      await through(walk())
    }
    if (shown().some((order) => !orders.includes(order))) await finish()
    await takeAndWalk()
    if (!run.infoProduct) {
      await made.push()
      await takeAndWalk()
    }
    expect(await made.queued()).toEqual([])
  }

  const stop = () => ({ product: visit!.run.infoProduct?.ProductID, quantity: visit!.run.infoProduct?.Quantity })

  /** Picks the first stop, and sends nothing. Gives the stop that is next. */
  async function begin(tool: PickingTool) {
    await open(tool)
    await toFirstStop(tool)
    await through(visit!.pick())
    expect(await made.queued(), device.alerts.join()).not.toEqual([])
    expect(stop().product).toBeDefined()
    return stop()
  }

  /** Each order is still there, or the picker has ended it or read of it. The walk goes on where it was left. */
  async function comeBack(tool: PickingTool, next: ReturnType<typeof stop>): Promise<void> {
    const { shown, openBox } = await open(tool)
    const known = [...(shown?.() ?? tool.orders), ...ended, ...device.alerts].join()
    for (const order of tool.orders) expect(known).toContain(order)
    expect([null, tool.box]).toContain(openBox?.() ?? null)
    await toFirstStop(tool)
    expect(stop(), device.alerts.join()).toEqual(next)
  }

  const enter = () => through(visit!.enter?.())

  /** Gives all that the screen holds at the first stop of the tool's next order, and what was asked and told for it. */
  async function takeNext({ next }: PickingTool) {
    const asked = made.requests.length
    device.alerts.length = 0
    await through(visit!.take(next))
    await through(visit!.walk())
    expect(stop().product, device.alerts.join()).toBeDefined()
    return { screen: heldBy(visit!.screen), asked: heldBy(made.requests.slice(asked)), told: device.alerts }
  }

  return { ...made, open, toFirstStop, begin, comeBack, enter, finish, takeNext, through }
}

const pairs = pickingTools.flatMap((one) =>
  pickingTools.filter((other) => other !== one).map((other) => [one.name, other.name, one, other] as const),
)

test.each(pairs)('work on %s outlasts work on %s, and its end leaves that usable', async (_, __, one, other) => {
  const { world, device, begin, comeBack, finish } = await phone()
  const nextOfOne = await begin(one)
  const nextOfOther = await begin(other)
  await comeBack(one, nextOfOne)
  await finish()
  await comeBack(other, nextOfOther)
  expect(refusals(world), device.alerts.join()).toEqual([])
})

test.each(pickingTools)('$name opens anew without what was picked with another phone', async (tool) => {
  const one = await phone()
  await one.open(tool)
  await one.toFirstStop(tool)
  const other = await phone({ beside: one })
  const next = await other.begin(tool)
  await other.push()
  await one.comeBack(tool, next)
})

const named = (name: string) => pickingTools.find((tool) => tool.name === name)!

test('a half-filled box is open again for its own job, and one without seals outlasts the end of another', async () => {
  const { app, open, begin, finish } = await phone()
  const [letters, boxes] = [named('check letters'), named('wholesale boxes')]
  await begin(letters)
  await begin(boxes)
  expect((await open(boxes)).openBox!()).toBe(boxes.box)
  await finish()
  expect(new GreenBoxes(app).unsealed(letters.orders[0]!)).toEqual([letters.box])
})

test.each(pickingTools)('on $name the next order finds what a fresh screen has', async (tool) => {
  const afterFirst = async (isFresh: boolean) => {
    const { open, begin, enter, finish, takeNext } = await phone()
    await begin(tool)
    await enter()
    await finish()
    if (isFresh) await open(tool)
    return takeNext(tool)
  }
  expect(await afterFirst(false)).toEqual(await afterFirst(true))
})

test.each(pickingTools)('on $name the same is picked in whatever form the servers write', async (tool) => {
  const picked = async (rewrite?: typeof inOtherForms) => {
    const { world, device, begin, finish } = await phone({ rewrite })
    const next = await begin(tool)
    await finish()
    expect(refusals(world), device.alerts.join()).toEqual([])
    return [next, world.received.messages.map(({ message }) => message.messagePushDetails.map(({ PARAM }) => PARAM))]
  }
  expect(await picked(inOtherForms)).toEqual(await picked())
})

test.each(['scanner', 'voice online', 'check letters'].map(named))(
  'on $name what is listed of an order that the server knows no more leaves with no other',
  async (tool) => {
    const { world, open, begin, push, through } = await phone()
    await begin(tool)
    await push()
    const { screen, take } = await open(tool)
    const { output } = ('wayOut' in screen ? screen.wayOut : screen) as { output: OutputRun }
    await through(take(tool.orders[0]!))
    await through(output.OutputProducts())
    expect(output.isLoaded).toBe(true)
    world.orders = world.orders.filter(({ code }) => code !== tool.orders[0])
    for (const order of [tool.orders[0]!, tool.next]) await through(take(order))
    expect(output.isLoaded).toBe(false)
  },
)

test.each(pickingTools)('on $name orders are picked also by a phone without room to remember them', async (tool) => {
  const { device, begin, comeBack } = await phone()
  fillLocalStorage(device)
  await comeBack(tool, await begin(tool))
})

test.each(pickingTools)('on $name the next user sends the picks of the last one, in that one’s name', async (tool) => {
  const { app, world, open, begin, through, push, queued } = await phone()
  await begin(tool)
  const picks = (await queued()).map(({ messagePush }) => messagePush.ID)
  app.$localstorage.setObject(Cache_CurrentUser, world.signIn(world.users.get('1002')!))
  await app.use(WorkStores).InitWorkStore()
  expect(app.root.UserName).toBe('1002')

  const { take, walk } = await open(tool)
  await through(take(tool.orders[0]!))
  await through(walk())
  await push()
  expect(world.received.messages.map(({ message }) => message.messagePush)).toMatchObject(
    picks.map((ID) => ({ ID, CREATEBY: '1001' })),
  )
})

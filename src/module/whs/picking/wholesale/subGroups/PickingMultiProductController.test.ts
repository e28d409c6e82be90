/*
 * Drives the sub-group picking screen against the practice server, from loading a picking code to
 * walking, confirming and giving groups back. `picker` makes a screen with one code loaded and one
 * sub-group chosen; a test may pass its own profile or replace some of the server's answers.
 * Several tests make the server fall behind or lose an answer, and then check what the list, the
 * locks and the queue say.
 */
import { expect, test } from 'vitest'
import type { SubGroup } from '@/module/whs/data/picking/operations/orders'
import { stepsOf } from '@practice/common/ReceivedWork'
import { Locks } from '@practice/voicePicking/Locks'
import { fallBehind } from '@tests/support/fallBehind'
import { nextTry, settled } from '@tests/support/pass'
import { lostAnswer } from '@tests/support/practiceApp'
import type { Servers } from '@tests/support/testApp'
import { workingApp } from '@tests/support/workingApp'
import { PickingMultiProductController } from './PickingMultiProductController'
import { allGoods, cartonsOnly } from './profiles'

const [juice, water] = [2301, 2302]

/**
 * The code is loaded before the choice is set, since loading replaces `lstSelection`. No walk has
 * begun when this returns.
 */
async function picker(profile = allGoods, instead?: Servers) {
  const made = await workingApp({ instead })
  const screen = new PickingMultiProductController(made.app.forPage(), profile)
  await screen.GetAllocatedProductGroupBySubGroup('2623001')
  screen.groups.lstSelection = [water]
  return { ...made, screen }
}

test('a walk begins when the server has caught up; an order that gets nothing of a short pick has its message too', async () => {
  const { screen, world, queued } = await picker()
  fallBehind(world)
  // The call can't finish while the gate holds it, so the test waits until things have settled
  // instead of awaiting the call. `catchUp` and the next try then let it through.
  await settled(screen.GetAllocatedProductBySubGroup())
  expect(screen.gate.isHolding).toBe(true)
  world.received.catchUp()
  await nextTry()
  // Both orders together want more than 2. The first order takes the 2 and the second is left with
  // 0, which must still be sent.
  screen.run.infoProduct!.TotalQuantity = 2
  await screen.ConfirmPickProduct()
  expect((await queued()).map((message) => stepsOf(message)[0]!.values)).toMatchObject([
    { V_VOUCHERCONCERN: 'SC2623000101', V_QUANTITY: 2, V_ACTIONTYPE: 9 },
    { V_VOUCHERCONCERN: 'SC2623000102', V_QUANTITY: 0 },
  ])
})

test('after a walk whose reload isn’t awaited the groups tell no old amounts', async () => {
  const { screen, world } = await picker()
  await screen.GetAllocatedProductBySubGroup()
  fallBehind(world)
  // Each confirmed stop moves the run on, until `infoProduct` is empty. The last one starts a
  // reload that the gate holds up, and `dismiss` then ends it without new amounts, so `isOutdated`
  // has to stay true.
  while (screen.run.infoProduct) await settled(screen.ConfirmPickProduct())
  screen.gate.dismiss()
  expect(screen.groups.isOutdated).toBe(true)
  world.received.catchUp()
  await settled(screen.GetAllocatedProductGroupBySubGroup('2623001'))
  expect(screen.groups.isOutdated).toBe(false)
})

test('a wrong code leaves the groups as they were; loose goods start no walk for cartons, but can be given back', async () => {
  const { screen, device } = await picker(cartonsOnly)
  await screen.GetAllocatedProductGroupBySubGroup('404')
  await screen.GetAllocatedProductBySubGroup()
  expect(device.alerts).toEqual(['Không tìm thấy picking code 404', 'Không có sản phẩm cần lấy hàng.'])
  expect(screen.groups.lstSubGroup.filter(screen.groups.isOwn).map(({ SUBGROUPID }) => SUBGROUPID)).toEqual([water])
  // The ids are sorted as texts, so 105 comes before 21.
  screen.groups.lstSelection = [21, 105]
  expect(screen.groups.strSubGroupID).toBe(',105,21,')
})

test.each([
  ['an empty list of groups takes the place of the one before', '[]', ['2623999', 0]],
  ['so does an empty text for one', '', ['2623999', 0]],
  ['an answer without groups changes nothing', null, ['2623001', 4]],
])('%s', async (_, lstSubGroup, expected) => {
  const answer = JSON.stringify({ IsError: false, lstMainGroup: '[]', lstSubGroup, lstVoucher: 'SC2623000901' })
  // Only requests that mention 2623999 get the made-up answer. The others return undefined and go
  // on to the practice server, so 2623001 loads with its 4 sub-groups first.
  const { screen } = await picker(allGoods, (_url, { body }) =>
    JSON.stringify(body).includes('2623999') ? answer : undefined,
  )
  await screen.GetAllocatedProductGroupBySubGroup('2623999')
  const { objPicking, lstSubGroup: listed } = screen.groups
  expect([objPicking?.voucherConcern, listed.length]).toEqual(expected)
})

test('a sub-group is the picker’s own by their name, padded or as a number', async () => {
  const { groups } = (await picker()).screen
  const [group] = groups.lstSubGroup
  // Overrides the user on a copy of the group, so the cases don't affect one another or the list.
  const isOwn = (PICKINGUSER: SubGroup['PICKINGUSER']) => groups.isOwn({ ...group!, PICKINGUSER })
  expect(['1001 ', 1001, 1002, null].map(isOwn)).toEqual([true, true, false, false])
})

test('after a colleague took one of the chosen sub-groups the list names them, and the next press starts the others', async () => {
  const { screen, world, device } = await picker()
  const { groups, run } = screen
  groups.lstSelection = [juice, water]
  // The lock is taken behind the screen's back: its list was loaded earlier and still shows the
  // sub-group as free, so the refusal comes from the server.
  world.use(Locks).take('2623001', [water], world.users.get('1002')!)
  await screen.GetAllocatedProductBySubGroup()
  expect(device.alerts).toEqual([expect.stringContaining('đang được 1002')])
  expect([groups.lstSubGroup.find(({ SUBGROUPID }) => SUBGROUPID === water), groups.lstSelection]).toMatchObject([
    { PICKINGUSER: '1002' },
    [juice],
  ])
  // Juice is still chosen after the refusal and the reload, so this press needs no new choice to
  // start a walk.
  await screen.GetAllocatedProductBySubGroup()
  expect(run.infoProduct).toMatchObject({ LocationSymbol: 'O01-01-01/1488' })
})

test('a sub-group whose lock got no answer can be given back', async () => {
  const { screen, world } = await picker(allGoods, (url) =>
    url.endsWith('/GetAllocatedProductBySubGroup') ? lostAnswer : undefined,
  )
  // Reads the locks on the server's side, as the screen can't know for certain whether its request
  // arrived.
  const locks = () => world.use(Locks).held.filter(({ holder }) => holder.UserName === '1001')
  await screen.GetAllocatedProductBySubGroup()
  expect([screen.run.infoProduct, locks().length]).toEqual([null, 1])
  // The sub-group counts as the picker's own because `holdChosen` marks it when the answer is
  // lost. Without that mark this filter would find nothing to give back and the lock would stay.
  for (const group of screen.groups.lstSubGroup.filter(screen.groups.isOwn))
    await screen.EndPickingProduct(group.SUBGROUPID)
  expect(locks()).toEqual([])
})

test('no walk begins while it isn’t known where the goods are brought', async () => {
  const { screen, device } = await picker()
  Object.assign(screen.groups.objPicking!, { intOutputLocationID: null })
  await screen.GetAllocatedProductBySubGroup()
  expect([device.alerts, screen.run.infoProduct]).toEqual([
    [expect.stringMatching(/khu vực O1.+quét lại mã picking code/)],
    null,
  ])
})

import { describe, expect, test } from 'vitest'
import { networkText } from '@/app/failures'
import { deliveryWrites } from '@tests/support/lostWrites/deliveries'
import type { LostWrite } from '@tests/support/lostWrites/LostWrite'
import { mailWrites } from '@tests/support/lostWrites/mail'
import { pickingWrites } from '@tests/support/lostWrites/picking'
import { replenishmentWrites } from '@tests/support/lostWrites/replenishment'
import { salesWrites } from '@tests/support/lostWrites/sales'
import { storeTaskWrites } from '@tests/support/lostWrites/storeTasks'
import { voucherWrites } from '@tests/support/lostWrites/vouchers'
import { settled } from '@tests/support/pass'
import { lostAnswer } from '@tests/support/practiceApp'
import { workingApp } from '@tests/support/workingApp'

/** This answer, the server's own if absent, and no other until the next tap. */
class Outage {
  constructor(readonly answer?: symbol) {}
}

/**
 * Taps once more after each of these answers. The last time whatever isn't asked as a rule, in the words of `usual`, is
 * answered with "Bỏ qua".
 */
async function send({ operation, phone: options, open }: LostWrite, answers: unknown[] = [], usual?: string[]) {
  let answer: unknown
  let isOut = false
  function instead(url: string) {
    if (isOut) return new Response('', { status: 504 })
    if (!answer || !url.includes(`/${operation}`)) return undefined
    const given = answer
    answer = undefined
    isOut = given instanceof Outage
    return given instanceof Outage ? given.answer : given
  }
  const { device, ...phone } = await workingApp({ ...options, instead })
  const { tap, work } = await open({ device, ...phone })
  for (answer of answers) {
    await settled(tap())
    expect(answer, 'the write is still to be sent').toBeUndefined()
    isOut = false
  }
  if (usual) device.dialogs.confirm = async ({ message }) => (usual.includes(message) ? 1 : 2)
  await settled(tap())
  return { work: await work(), alerts: device.alerts, questions: device.questions }
}

/** Of pages that read again what they show. */
const rereadWrites = [...mailWrites, ...storeTaskWrites]
const writes = [
  ...deliveryWrites,
  ...pickingWrites,
  ...replenishmentWrites,
  ...salesWrites,
  ...voucherWrites,
  ...rereadWrites,
]

test.each(writes)('$name: done once, though the first answer was lost', async (write) => {
  const answered = await send(write)
  const lost = await send(write, [lostAnswer, write.refusal].filter(Boolean), answered.questions)
  expect(lost.work).toEqual(answered.work)
  expect(lost.alerts).toEqual(write.told.map((text) => expect.stringContaining(text)))
})

describe.each([
  { what: 'the answer and all behind it were lost', outage: new Outage(lostAnswer) },
  { what: 'all behind the answer was lost', outage: new Outage() },
])('though $what', ({ outage }) => {
  test.each(rereadWrites)('$name: done once', async (write) => {
    const answered = await send(write)
    const lost = await send(write, [outage], answered.questions)
    expect(lost.work).toEqual(answered.work)
    expect([networkText, ...answered.alerts]).toEqual(expect.arrayContaining(lost.alerts))
  })
})

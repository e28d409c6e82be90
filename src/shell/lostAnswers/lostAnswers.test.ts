import { expect, test } from 'vitest'
import { deliveryWrites } from '@tests/support/lostWrites/deliveries'
import type { LostWrite } from '@tests/support/lostWrites/LostWrite'
import { pickingWrites } from '@tests/support/lostWrites/picking'
import { replenishmentWrites } from '@tests/support/lostWrites/replenishment'
import { salesWrites } from '@tests/support/lostWrites/sales'
import { voucherWrites } from '@tests/support/lostWrites/vouchers'
import { settled } from '@tests/support/pass'
import { lostAnswer } from '@tests/support/practiceApp'
import { workingApp } from '@tests/support/workingApp'

/**
 * Taps once more after each of these answers. The last time whatever isn't asked as a rule, in the words of `usual`, is
 * answered with "Bỏ qua".
 */
async function send({ operation, phone: options, open }: LostWrite, answers: unknown[] = [], usual?: string[]) {
  let answer: unknown
  function instead(url: string) {
    if (!answer || !url.includes(`/${operation}`)) return undefined
    const given = answer
    answer = undefined
    return given
  }
  const { device, ...phone } = await workingApp({ ...options, instead })
  const { tap, work } = await open({ device, ...phone })
  for (answer of answers) {
    await settled(tap())
    expect(answer, 'the write is still to be sent').toBeUndefined()
  }
  if (usual) device.dialogs.confirm = async ({ message }) => (usual.includes(message) ? 1 : 2)
  await settled(tap())
  return { work: await work(), alerts: device.alerts, questions: device.questions }
}

test.each([...deliveryWrites, ...pickingWrites, ...replenishmentWrites, ...salesWrites, ...voucherWrites])(
  '$name: done once, though the first answer was lost',
  async (write) => {
    const answered = await send(write)
    const lost = await send(write, [lostAnswer, write.refusal].filter(Boolean), answered.questions)
    expect(lost.work).toEqual(answered.work)
    expect(lost.alerts).toEqual(write.told.map((text) => expect.stringContaining(text)))
  },
)

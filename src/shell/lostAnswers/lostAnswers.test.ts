import { expect, test } from 'vitest'
import type { LostWrite } from '@tests/support/lostWrites/LostWrite'
import { pickingWrites } from '@tests/support/lostWrites/picking'
import { replenishmentWrites } from '@tests/support/lostWrites/replenishment'
import { settled } from '@tests/support/pass'
import { lostAnswer } from '@tests/support/practiceApp'
import { workingApp } from '@tests/support/workingApp'

/** Taps once; or again after a tap whose answer is lost, and answers whatever is asked then with "Bỏ qua". */
async function send({ operation, phone: options, open }: LostWrite, isLost: boolean) {
  let isDue = false
  function instead(url: string) {
    if (!isDue || !url.includes(`/${operation}`)) return undefined
    isDue = false
    return lostAnswer
  }
  const phone = await workingApp({ ...options, instead })
  const { tap, work } = await open(phone)
  if (isLost) {
    isDue = true
    await settled(tap())
    expect(isDue, 'the write is still to be sent').toBe(false)
    phone.device.dialogs.confirm = async () => 2
  }
  await settled(tap())
  return { work: await work(), alerts: phone.device.alerts }
}

test.each([...pickingWrites, ...replenishmentWrites])(
  '$name: done once, though the first answer was lost',
  async (write) => {
    const answered = await send(write, false)
    const lost = await send(write, true)
    expect(lost.work).toEqual(answered.work)
    expect(lost.alerts).toEqual(write.told.map((text) => expect.stringContaining(text)))
  },
)

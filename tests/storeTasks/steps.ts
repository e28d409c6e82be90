import { Outages } from '@practice/storeTasks/shared/storeTask'
import type { Phone } from '@tests/support/Phone'

export async function openFromSideBar(phone: Phone, entry: string): Promise<void> {
  await phone.see('Bảo hành tại nhà')
  await phone.press('Menu phải')
  await phone.press(entry)
}

/** The next call of this operation fails on the server. */
export function failNext(phone: Phone, operation: string): void {
  phone.expectProblem(new RegExp(`503.*${operation}`))
  phone.world.use(Outages).next.add(operation)
}

/** Taps the picture of this name and takes a photo for it. */
export async function photograph(phone: Phone, name: string): Promise<void> {
  await phone.press(`Chụp ${name}`)
  await phone.takePhoto()
}

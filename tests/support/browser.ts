import { chromium } from 'playwright-core'
import { afterAll, test as base, inject, type RunnerTestCase } from 'vitest'
import { startServer } from '@practice/server'
import { World } from '@practice/World'
import { Phone } from './Phone'

const browser = chromium.connect(inject('chromium'))
afterAll(async () => (await browser).close())

type Practice = Awaited<ReturnType<typeof openPractice>>

/**
 * A test with a `phone`, and a `secondPhone` if it asks for one, in front of practice servers of its own. It also fails
 * when a page reports an error or asks a host that the settings don't name.
 *
 *     test('picks an order', async ({ phone }) => {
 *       await phone.startTool('Lấy hàng theo lệnh chia')
 *       await phone.scan('SC2603000101', 'Scan mã lệnh chia')
 *       await phone.see('TẤT CẢ')
 *     })
 */
export const test = base.extend<{ practice: Practice; phone: Phone; secondPhone: Phone }>({
  practice: async ({}, use) => {
    const practice = await openPractice()
    await use(practice)
    await practice.close()
  },
  phone: ({ practice, task }, use) => lendPhone(practice, task, task.name, use),
  secondPhone: ({ practice, task }, use) => lendPhone(practice, task, task.name + ' second phone', use),
}).concurrent

/** Practice servers and phones for them. A benchmark closes both itself. */
export async function openPractice(world = new World(), { compressed = false } = {}) {
  const server = await startServer({ world, compressed })
  return { openPhone: async () => Phone.open(await browser, server, world), sent: server.sent, close: server.close }
}

async function lendPhone(practice: Practice, task: RunnerTestCase, name: string, use: (phone: Phone) => Promise<void>) {
  const phone = await practice.openPhone()
  await use(phone)
  if (task.result?.state === 'fail' || phone.problems.length > 0) await phone.keepTrace(name)
  await phone.close()
  if (phone.problems.length > 0) throw new Error('The page had problems:\n' + phone.problems.join('\n'))
}

import { onTestFinished } from 'vitest'
import { World } from '@practice/World'
import { openPractice } from '@tests/support/browser'
import type { Phone } from '@tests/support/Phone'
import { installStopwatch } from './pageStopwatch'

/** A phone as slow as a handheld, with a stopwatch in its pages and practice servers of its own, until the test ends. */
export async function timedPhone(world = new World()): Promise<Phone> {
  const practice = await openPractice(world)
  const phone = await practice.openPhone()
  await phone.page.addInitScript(installStopwatch)
  const browser = await phone.page.context().newCDPSession(phone.page)
  await browser.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  onTestFinished(async ({ task }) => {
    if (task.result?.state === 'fail') await phone.keepTrace(task.name)
    await phone.close()
    await practice.close()
    if (phone.problems.length > 0) throw new Error('The page had problems:\n' + phone.problems.join('\n'))
  })
  return phone
}

export function timeScan({ page }: Phone, code: string, shown: string): Promise<number> {
  return page.evaluate(([code, shown]) => stopwatch.scan(code, shown), [code, shown] as const)
}

export function timePress({ page }: Phone, button: string, shown: string): Promise<number> {
  return page.evaluate(([button, shown]) => stopwatch.press(button, shown), [button, shown] as const)
}

/** For a press that asks a server: the practice servers' own time is not the app's. */
export async function timeLoad(phone: Phone, button: string, shown: string): Promise<number> {
  return (await timePress(phone, button, shown)) - (await phone.page.evaluate(() => stopwatch.serverTime()))
}

export function timeOpening({ page }: Phone, path: string, shown: string): Promise<number> {
  return page.evaluate(([path, shown]) => stopwatch.open(path, shown), [path, shown] as const)
}

export function timeTransaction({ page }: Phone): Promise<number> {
  return page.evaluate(() => stopwatch.transaction())
}

/*
 * Tests what the prompter says, when it repeats itself and what makes it stop. Fake timers stand
 * in for the clock, and the test device records the spoken texts or has its speech replaced by a
 * slow or failing one. Some tests call the prompter directly; others let a `PickRun` call it
 * through its `prompt` rule, so that the steps of a walk decide what is said.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { RequestProduct } from '@/module/whs/data/picking/records'
import { pickLine } from '@tests/support/pickLine'
import { testApp } from '@tests/support/testApp'
import { PickRun } from '../run/PickRun'
import { stopKey, stopOf, type PickStop } from '../run/stops'
import { VoicePrompter } from './VoicePrompter'

describe('a prompt', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  // Each test gets its own device, page and prompter. The prompter asks `state.isWaiting` through
  // a function, so a test can change the answer halfway through.
  function page() {
    const made = testApp()
    const { device } = made
    const app = made.app.forPage()
    const state = { isWaiting: true }
    return {
      app,
      state,
      spoken: device.spoken,
      device,
      prompter: new VoicePrompter(app, [], { isWaiting: () => state.isWaiting }),
    }
  }

  test('comes again four seconds after its end, the latest alone, while it is waited for', async () => {
    const { prompter, spoken, state } = page()
    prompter.say('Đến kệ a')
    prompter.say('Đến kệ b')
    await vi.advanceTimersByTimeAsync(3_999)
    expect(spoken).toEqual(['Đến kệ a', 'Đến kệ b'])
    // The clock now stands at 8 seconds, so the latest prompt has come again at 4 and at 8, and
    // the one it replaced not once.
    await vi.advanceTimersByTimeAsync(4_001)
    expect(spoken.slice(2)).toEqual(['Đến kệ b', 'Đến kệ b'])
    prompter.answered()
    await prompter.sayOnce('Đã hoàn tất')
    await vi.advanceTimersByTimeAsync(9_000)
    expect(spoken.slice(4)).toEqual(['Đã hoàn tất'])
    // With nobody waiting, a prompt is still said once, but not repeated.
    state.isWaiting = false
    prompter.say('Đến kệ c')
    await vi.advanceTimersByTimeAsync(9_000)
    expect(spoken.slice(5)).toEqual(['Đến kệ c'])
  })

  test('that the phone failed to speak comes again after the same pause', async () => {
    const { prompter, device } = page()
    const speak = vi.spyOn(device.speech, 'speak').mockRejectedValue('no voice')
    prompter.say('Đến kệ a')
    prompter.say('Đến kệ b')
    await vi.advanceTimersByTimeAsync(3_999)
    expect(speak).toHaveBeenCalledTimes(2)
    // Both attempts failed at the start, yet only the later text is tried again, at exactly 4
    // seconds.
    await vi.advanceTimersByTimeAsync(1)
    expect(speak.mock.calls.slice(2)).toEqual([[expect.objectContaining({ text: 'Đến kệ b' })]])
  })

  test('for the next goods is told from a repeat, also when the same words ask for them', async () => {
    const { prompter, device } = page()
    // A new stop object on every call is what makes equal words count as the next goods; passing
    // the same object again does not.
    const nextStop = () => stopOf([pickLine('SC1', 2)])
    const speak = vi.spyOn(device.speech, 'speak')
    const shelf = 'Đến kệ a01 01 01'
    const take = 'mì ăn liền. Lấy2 Gói'
    // Empties the recorded calls as it reads them, so each expectation sees only what was said
    // since the previous one.
    const texts = () => speak.mock.calls.splice(0).map(([{ text }]) => text)
    for (const next of ['shelf', 'shelf', 'product', 'product', 'product'] as const) prompter.prompt(nextStop(), next)
    await vi.advanceTimersByTimeAsync(4_000)
    // The last entry is the repeat after four seconds. It drops the words for "next", because the
    // goods have been announced by then.
    expect(texts()).toEqual([shelf, shelf, take, `Tiếp theo: ${take}`, `Tiếp theo: ${take}`, take])
    for (let light = 0; light < 2; light++) prompter.prompt(nextStop(), 'both')
    expect(texts()).toEqual([`${shelf}. ${take}`, `${shelf}. ${take}`])
    // A stop's own goods are asked for anew when another box takes as many of them.
    const stop = nextStop()
    for (let box = 0; box < 2; box++) prompter.prompt(stop, 'product')
    expect(texts()).toEqual([take, take])
    // What a short pick left is asked for as more, and then the next order wants as many.
    for (const isRest of [true, false]) prompter.prompt({ ...nextStop(), isRest }, 'product')
    expect(texts()).toEqual(['mì ăn liền. Lấy thêm 2 Gói', `Tiếp theo: ${take}`])
    // With a dark screen the first saying may fail.
    speak.mockRejectedValueOnce('no voice')
    prompter.prompt(nextStop(), 'product')
    await vi.advanceTimersByTimeAsync(8_000)
    // The announcement failed, so the first repeat still carries the words for "next"; only the
    // one at 8 seconds goes without them.
    expect(texts()).toEqual([`Tiếp theo: ${take}`, `Tiếp theo: ${take}`, take])
  })

  test('leads a walk, also on a phone that can’t recognise speech', async () => {
    const { prompter, spoken, device, app } = page()
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    for (const operation of ['hasPermission', 'requestPermission', 'stopListening', 'makeSound'] as const)
      device.recognition[operation] = () => Promise.reject<never>(new Error('no recogniser'))
    // `prompt` is handed over detached from its object, so it has to work without being called on
    // the prompter.
    const run = new PickRun<RequestProduct, PickStop>(app, { key: stopKey, stop: stopOf, prompt: prompter.prompt })
    run.start([pickLine('SC1', 5), pickLine('SC1', 3, { ProductID: 'P2', ProductName: 'Phở' })])
    await prompter.acknowledge()
    run.atShelf()
    await vi.advanceTimersByTimeAsync(4_000)
    prompter.answered()
    run.next()
    // Both products lie at one shelf, so the second is asked for without naming the shelf again.
    // The doubled text is the repeat after four seconds, which `answered` then ends.
    expect(spoken).toEqual(['Đến kệ a01 01 01', 'mì ăn liền. Lấy5 Gói', 'mì ăn liền. Lấy5 Gói', 'phở. Lấy3 Gói'])
  })

  test.each([
    ['can’t be stopped', false, () => Promise.reject<never>(new Error('no recogniser'))],
    ['never answers on an iPhone', true, () => new Promise<never>(() => {})],
  ])('answers a tap by its sound when the recogniser %s', async (_, IsIOS, stopListening) => {
    const { prompter, device, app } = page()
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    const makeSound = vi.spyOn(device.recognition, 'makeSound')
    device.recognition.stopListening = stopListening
    app.root.IsIOS = IsIOS
    // Not awaited: with fake timers, a wait inside it can end only when the test moves the clock
    // on.
    void prompter.acknowledge()
    await vi.advanceTimersByTimeAsync(100)
    expect(makeSound).toHaveBeenCalledOnce()
  })

  test('isn’t cut short by the one before', async () => {
    const { prompter, device, app } = page()
    const speak = vi
      .spyOn(device.speech, 'speak')
      .mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 3_000)))
    const run = new PickRun<RequestProduct, PickStop>(app, { key: stopKey, stop: stopOf, prompt: prompter.prompt })
    run.start([pickLine('SC1', 5)])
    await vi.advanceTimersByTimeAsync(5_000)
    run.atShelf()
    // The shelf prompt ends at 3 seconds and would come again at 7, but the product prompt
    // replaces it at 5. That one is spoken until 8, so its repeat is due at 12: nothing more at
    // 11.999, then the third call.
    await vi.advanceTimersByTimeAsync(6_999)
    expect(speak).toHaveBeenCalledTimes(2)
    await vi.advanceTimersByTimeAsync(1)
    expect(speak).toHaveBeenCalledTimes(3)
  })

  test('isn’t said again once its walk was left, although it was being spoken', async () => {
    const { prompter, device, app } = page()
    const speak = vi
      .spyOn(device.speech, 'speak')
      .mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 3_000)))
    // The `silence` rule gives the run a way to quiet the prompter when the walk is left.
    const rules = { key: stopKey, stop: stopOf, prompt: prompter.prompt, silence: () => prompter.silence() }
    const run = new PickRun<RequestProduct, PickStop>(app, rules)
    run.start([pickLine('SC1', 5)])
    run.leave()
    // The speech still finishes, at 3 seconds, and its end must not start the pause for another
    // repeat.
    await vi.advanceTimersByTimeAsync(20_000)
    expect(speak).toHaveBeenCalledTimes(1)
  })

  test('ends with its page, also when it is being spoken', async () => {
    const { app, prompter, device } = page()
    let end: (value?: undefined) => void = () => {}
    // Keeps the speech open until the test calls `end`, so the page can be left in the middle of
    // it.
    const speak = vi.spyOn(device.speech, 'speak').mockReturnValue(new Promise<undefined>((resolve) => (end = resolve)))
    const stop = vi.spyOn(device.speech, 'stop')
    prompter.say('Đến kệ a')
    app.leave()
    expect(stop).toHaveBeenCalledOnce()
    // The speech ends only after the page is gone, and even then no repeat may follow.
    end()
    await vi.advanceTimersByTimeAsync(9_000)
    expect(speak).toHaveBeenCalledTimes(1)
  })
})

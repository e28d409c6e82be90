/*
 * Checks that a failed save leaves nothing behind for the next start. Each call of `started`
 * builds a new app on the same device, which stands for a restart.
 */
import { expect, test } from 'vitest'
import type { SessionRecord } from '@/app/SessionRecord'
import { testApp } from '@tests/support/testApp'
import { suggestion } from '@tests/whs/replenishment/suggestion'
import { SavedSuggestions } from './SavedSuggestions'

test.each([1488, 1522])('a phone without room for the rows of %i offers no older ones after a restart', (store) => {
  const { device } = testApp()
  const { localStorage } = device
  function started(storeIDField: number) {
    const { app } = testApp({ device })
    app.root.globals = { STOREINFO: { storeIDField } } as SessionRecord
    return app.use(SavedSuggestions)
  }
  started(1488).write([suggestion()])
  const setItem = localStorage.setItem.bind(localStorage)
  // The limit is what the first save filled, so a list of two rows can't fit.
  const room = JSON.stringify(localStorage.content).length
  localStorage.setItem = (key, value) => {
    if (JSON.stringify({ ...localStorage.content, [key]: value }).length > room)
      throw new DOMException('full', 'QuotaExceededError')
    setItem(key, value)
  }
  const saved = started(store)
  saved.write([suggestion(), suggestion({ PRODUCTID: 'Q' })])
  // The running app still reads its two rows, though the device had no room for them.
  expect(saved.read()).toHaveLength(2)
  expect(started(store).read()).toBeNull()
})

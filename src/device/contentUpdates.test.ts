import { expect, test, vi } from 'vitest'
import { browserContentUpdates } from './contentUpdates'

test('a release that waits is not installed while a still newer one is being fetched, whose files it would delete', async () => {
  const waiting = { postMessage: vi.fn() }
  const getRegistration = () => Promise.resolve({ waiting, installing: {} })
  vi.stubGlobal('navigator', { serviceWorker: { getRegistration } })
  expect(await browserContentUpdates.install()).toMatchObject({ code: 1 })
  expect(waiting.postMessage).not.toHaveBeenCalled()
})

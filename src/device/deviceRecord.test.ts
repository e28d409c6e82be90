/*
 * Checks the platform, model and version read from whole user agent strings, for phones of both
 * systems and for a desktop browser.
 */
import { expect, test } from 'vitest'
import { fromUserAgent } from './deviceRecord'

// The Android agents also name Chrome, so the system must be matched before the browser. A model
// ends at " Build" or at ")".
test.each([
  [
    'Mozilla/5.0 (Linux; Android 13; SM-G991B Build/TP1A.220624.014; wv) AppleWebKit/537.36 Chrome/120.0.0.0 Mobile Safari/537.36',
    ['Android', 'SM-G991B', '13'],
  ],
  [
    'Mozilla/5.0 (Linux; Android 11; TC21) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/120.0.0.0 Mobile Safari/537.36',
    ['Android', 'TC21', '11'],
  ],
  [
    'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148',
    ['iOS', 'iPhone', '17.4'],
  ],
  ['Mozilla/5.0 (X11; Linux x86_64; rv:130.0) Gecko/20100101 Firefox/130.0', ['', 'Firefox', '130.0']],
])('%s', (agent, [platform, model, version]) => {
  expect(fromUserAgent(agent)).toEqual({ platform, model, version })
})

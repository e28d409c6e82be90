/*
 * Reads codes and checks them against two server times one second apart, on either side of the
 * last valid moment.
 */
import { expect, test } from 'vitest'
import { isExpired, readIdentityCode } from './identityCode'

/**
 * Equal to the code's own time, which still counts as valid; `Month` starts at 1.
 */
const halfPastFive = { Year: 2024, Month: 12, Day: 31, Hour: 17, Minute: 30, Second: 0 }
const oneSecondLater = { ...halfPastFive, Second: 1 }

test.each([
  '12345-31/12/2024 17:30',
  '12345-31/12/2024 17:30:59',
  '12345-31/12/2024 17:30_store 4014',
  '12345-0/1/2025 17:30 x',
])('%s names its user, until the minute it says', (text) => {
  const code = readIdentityCode(text)!
  expect([code.username, isExpired(code, halfPastFive), isExpired(code, oneSecondLater)]).toEqual([
    '12345',
    false,
    true,
  ])
})

test.each(['8934567890123', '', '12-345-31/12/2024 17:30'])('%j is no identity code', (text) =>
  expect(readIdentityCode(text)).toBeNull(),
)

// The name is still read, so the result is an invalid date and not null.
test.each(['12345-31/12/2024', '12345-x/12/2024 17:30', '12345-31/12/2024 17:3x'])('%s holds no time', (text) => {
  expect(readIdentityCode(text)!.validUntil.getTime()).toBeNaN()
})

/*
 * Tests the rules around registration without mounting a page: obstacles in the form, words for a
 * refusal, phone formats and the countdown that outlives a reload. Tables of inputs cover the pure
 * functions. The countdown runs in effect scopes on fake timers, where stopping one scope and
 * opening another plays the reload.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useKeptCountdown } from '#ui/useKeptCountdown.ts'
import { formatPhoneNumber, isValidPhoneLength } from './phone-formats.ts'
import { buildRegisterError } from './register-error.ts'
import { obstacle } from './registration-form.ts'

const now = new Date('2027-03-14T12:00')
/**
 * A form without any obstacle; each row below replaces only the fields that it is about.
 */
const complete = {
  fullName: 'Lea',
  email: 'lea@mail.example',
  password: 'Str0ng-one',
  confirmPassword: 'Str0ng-one',
}
/**
 * Turns 18 on the very day of `now`. Born one day later, on the 15th, the same person is refused.
 */
const dob = { year: 2009, month: 3, day: 14 } as const

// Some rows hold two faults, such as a short name and an empty email, to pin down which one is
// told first.
test.each([
  [{}, {}, ''],
  [{ fullName: 'L', email: '' }, {}, 'Enter your name to continue'],
  [{ email: 'lea@mail' }, {}, 'Enter a valid email address'],
  [{ password: '' }, { day: 15 }, 'You must be at least 18 to join'],
  [{}, { month: '' }, 'You must be at least 18 to join'],
  [{ password: 'str0ngone' }, {}, 'Password still needs: uppercase letter, special character'],
  [{ password: 'Str000ng-one' }, {}, 'Password can’t repeat a character 3+ times in a row'],
  [{ confirmPassword: '' }, {}, 'Confirm password must match'],
] as const)('%j, born %j: %s', (form, born, text) =>
  expect(obstacle({ ...complete, ...form }, { ...dob, ...born }, now)).toBe(text),
)

const taken = 'That email is already registered. Try logging in instead.'
const failed = 'Registration failed. Please try again.'
const long = (length: number) => 'x'.repeat(length)
// The lengths lie one past a limit: 121 for a conflict, 221 for a list entry, 161 for a plain
// text. The first two end in a fixed sentence, the last in the message.
test.each([
  [409, 'Taken', 'Taken'],
  [409, long(121), taken],
  [409, { message: 'no text' }, taken],
  [422, { error: 'password_validation', messages: ['One', 'Two'] }, 'One • Two'],
  [422, { messages: [long(120), long(120)] }, long(120)],
  [429, { error: 'rate_limited', message: 'Wait a minute' }, 'Wait a minute'],
  [422, [{ msg: 'Too short' }, { msg: 'Other' }], 'Too short'],
  [422, [{ msg: long(221) }], 'Please check your details and try again.'],
  // The first word that is there decides.
  [400, { detail: { odd: 1 }, message: 'unused' }, 'The message'],
  [400, long(161), 'The message'],
])('a refusal with %i and %j', (status, detail, text) =>
  expect(buildRegisterError(status, detail, 'The message')).toBe(text),
)
// With neither status nor detail only the message is left, and none of these is fit to show: a
// filler, machine talk, one character too many, and nothing.
test.each(['Request failed', 'Failed to fetch', long(101), ''])('says nothing of %j', message =>
  expect(buildRegisterError(undefined, undefined, message)).toBe(failed),
)

// Digits beyond the last group are cut off: the eleventh in the Canadian row, the tenth in the
// Australian one. Parentheses wait for the fourth digit, and an unknown country is written like
// the US.
test.each([
  ['US', '123', '123'],
  ['US', '1234', '(123) 4'],
  ['CA', '(123) 456-78901', '(123) 456-7890'],
  ['UK', '1234567890', '1234 567 890'],
  ['AU', '1234567890', '1234 56789'],
  ['DE', '12345678901', '123 456 78901'],
  ['FR', '123456789', '12 34 56 78 9'],
  ['VN', '1234', '123 4'],
  ['', '1234', '(123) 4'],
])('in %s, %s is written %s', (country, typed, written) =>
  expect(formatPhoneNumber(typed, country)).toBe(written),
)
// The most is the sum of the groups, the least two fewer: 3 + 3 + 4 gives 10 and 8.
test.each([
  ['US', 8, 10],
  ['AU', 7, 9],
  ['DE', 9, 11],
])('numbers in %s have %i to %i digits', (country, min, max) => {
  const isValid = (length: number) => isValidPhoneLength('1'.repeat(length), country)
  // For the US this tries 7, 8, 10 and 11 digits, so both borders are tested from either side.
  expect([min - 1, min, max, max + 1].map(isValid)).toEqual([false, true, true, false])
})

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a countdown goes on after a reload, and ends once', () => {
  const ended = vi.fn()
  // The composable cleans up with its scope, so it needs one here, where no component provides it.
  const open = () => {
    const scope = effectScope()
    return { scope, ...scope.run(() => useKeptCountdown('end', ended))! }
  }
  const first = open()
  first.start(120)
  vi.advanceTimersByTime(30_000)
  expect(first.left.value).toBe(90)
  // Ends the timer as leaving the page would, while the end stays in local storage for `second`.
  first.scope.stop()

  const second = open()
  second.restore(true)
  expect(second.left.value).toBe(90)
  // One second is left after this. The next two seconds reach the end and go one tick past it,
  // where a timer still running would call `ended` again.
  vi.advanceTimersByTime(89_000)
  expect(ended).not.toHaveBeenCalled()
  vi.advanceTimersByTime(2000)
  expect(ended).toHaveBeenCalledOnce()
  expect(localStorage.getItem('end')).toBeNull()

  // What ended while nobody looked, or belongs to another number, goes in silence.
  for (const [end, isWanted] of [
    [Date.now() - 1, true],
    ['odd', true],
    [Date.now() + 86_400_000, true],
    [Date.now() + 60_000, false],
  ] as const) {
    localStorage.setItem('end', String(end))
    second.restore(isWanted)
    // The stored end has to go as well, or the next reload would find it again.
    expect([second.left.value, localStorage.getItem('end')]).toEqual([0, null])
  }
  // Still the single call from above: dropping these leftovers told nobody.
  expect(ended).toHaveBeenCalledOnce()
  second.scope.stop()
})

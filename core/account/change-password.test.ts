/*
 * Checks when passwordChange may take a failed request for a success, with the request and the log
 * both faked.
 */
import { expect, test } from 'vitest'
import { passwordChange } from './change-password.ts'

const lost = new TypeError('Failed to fetch')
const wrong = { status: 400, detail: 'This password is wrong.' }
const changed = (ago: number) => ({
  action: 'PASSWORD_CHANGED',
  timestamp: new Date(Date.now() - ago).toISOString(),
  label: '',
  device: '',
  ip: '',
})

// An entry from 60 seconds ago lies outside the 5 seconds allowed for clock differences, so it
// proves nothing about this attempt.
test.each([
  ['a lost answer', lost, [changed(0)], undefined],
  ['a lost request', lost, [changed(60_000)], lost],
  ['a wrong password, soon after a change', wrong, [changed(0)], wrong],
])('%s', async (_, failure, log, told) => {
  const outcome = await passwordChange(
    () => Promise.reject(failure),
    async () => log,
  ).catch(error => error)
  expect(outcome).toBe(told)
})

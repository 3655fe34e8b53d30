/*
 * Runs each row's failing requests through one `deletionOf` function and checks, try by try,
 * whether it resolves or throws that request's own error.
 */
import { expect, test } from 'vitest'
import { deletionOf } from './delete-account.ts'

const lost = new TypeError('Failed to fetch')
const refused = { status: 401 }
test.each([
  { what: 'the answer got lost', tries: [lost], over: [true], ends: ['done'] },
  { what: 'nobody could tell at first', tries: [lost, refused], over: [false, true], ends: [lost, 'done'] },
  // Somebody has signed in elsewhere, and the account is still there.
  { what: 'the session had ended before', tries: [refused], over: [true], ends: [refused] },
])('an account is told as deleted only where it is: $what', async ({ tries, over, ends }) => {
  const remove = deletionOf(
    () => Promise.reject(tries.shift()),
    async () => over.shift()!,
  )
  // The tries of a row share `remove`, which remembers a lost answer: in the second row that makes
  // the later 401 count as done.
  for (const end of ends)
    expect(
      await remove('secret').then(
        () => 'done',
        error => error,
      ),
    ).toBe(end)
})

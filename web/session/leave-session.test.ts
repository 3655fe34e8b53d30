/*
 * Tests how a session is left when the backend agrees, refuses or fails, and what becomes of
 * unsent drafts. `leaveSession` is judged by its requests and by whether the token remains. The
 * last test ends a session directly and starts the next one, to see who finds the draft.
 */
import { expect, test } from 'vitest'
import { endSession } from '#core/page/end-session.ts'
import { chatTabKeys } from '#core/storage/chat.ts'
import { leaveSession } from './leave-session.ts'
import { startSession } from './start-session.ts'
import { answer, openPage, tokenOf } from './test-page.ts'

const authorizations = (sent: { headers: Headers }[]) =>
  sent.map(({ headers }) => headers.get('Authorization'))

test('whoever has no session any more can leave it', async () => {
  // The token is refused and the cookie alone is accepted, so leaving takes a second request
  // without the header.
  const { sent, signIn } = await openPage((_, init) =>
    new Headers(init.headers).has('Authorization') ? answer({}, 401) : answer({}),
  )
  const token = tokenOf(1, -60)
  signIn(token)
  await leaveSession()
  // The cookie may still stand for the last person.
  expect(authorizations(sent('/api/auth/logout'))).toEqual([`Bearer ${token}`, null])
  expect(localStorage.getItem('jwt')).toBeNull()
})

test('a newcomer is no obstacle to a backend that knows nobody', async () => {
  const { sent } = await openPage(() => answer({ detail: 'Not authenticated' }, 401))
  await leaveSession()
  expect(sent('/api/auth/logout')).toHaveLength(1)
})

test('a session that the backend did not end goes on', async () => {
  const { signIn } = await openPage(() => answer({}, 503))
  signIn(tokenOf(1))
  // A 503 says nothing about the session, so the call fails and the token must stay.
  await expect(leaveSession()).rejects.toThrow()
  expect(localStorage.getItem('jwt')).toBe(tokenOf(1))
})

// A forced end keeps the draft for the same person's return; somebody else's sign-in removes it,
// and leaving by choice does so at once.
test.each([
  ['refused', 1, 'Dear Ben'],
  ['expired', 1, 'Dear Ben'],
  ['refused', 2, null],
  ['wished', 1, null],
] as const)('what was begun when a session was %s, after %i signs in: %s', async (why, next, found) => {
  const { signIn } = await openPage(() => answer({}))
  signIn(tokenOf(1))
  // The key ends in the id of person 1, which tells whose draft it is after the token has gone.
  const drafts = `${chatTabKeys.siteDrafts}1`
  sessionStorage.setItem(drafts, 'Dear Ben')
  endSession(why)
  startSession(tokenOf(next))
  expect(sessionStorage.getItem(drafts)).toBe(found)
})

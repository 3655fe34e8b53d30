/*
 * Follows links as they come back from a provider and checks the navigation, the cover over the
 * screen and what stays in storage. The router is mocked, while the handoff keeps its real state
 * in localStorage. Everything is emptied after each test, so no state carries over.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { router } from '../boot/router.ts'
import { consumeOAuthState, createOAuthState } from './provider-handoff.ts'
import { followProviderLink } from './provider-link.ts'

vi.mock('../boot/router.ts', () => ({ router: { push: vi.fn(), replace: vi.fn() } }))

const covers: boolean[] = []
window.addEventListener('lu:oauth-signing', ({ detail }) => covers.push(detail.active))

afterEach(() => {
  localStorage.clear()
  // Emptied in place, since the listener above keeps pushing to this same array.
  covers.length = 0
  vi.clearAllMocks()
})

const failed = 'Sign in failed. Please try again.'
it.each([
  ['oauth-callback?token=t&state=STATE&code_challenge=other', failed],
  ['oauth-callback?state=STATE', undefined],
  ['oauth-mfa?state=STATE', undefined],
  ['oauth-error?message=invalid_state', 'The sign-in session expired. Please try again.'],
  ['oauth-error?message=Sorry', 'Sorry'],
  ['oauth-error', failed],
])('%s signs nobody in, and nothing covers what it says', async (link, text) => {
  // The state is made even for links without STATE in them, so a sign-in is under way in each
  // case.
  await followProviderLink(`lumora://${link.replace('STATE', createOAuthState())}`)
  const told = vi.mocked(router.push).mock.calls.map(([target]) => target)
  expect(told).toEqual(text ? [{ name: 'login', query: { oauth_error: text } }] : [])
  // The last event has to take the cover away, or the message would stay hidden beneath it.
  expect(covers.at(-1)).toBe(false)
  expect(localStorage).toHaveLength(0)
})

it.each([
  'oauth-callback?token=theirs',
  'oauth-callback?token=theirs&state=other',
  'oauth-mfa?pending_id=theirs',
])('%s, which no sign-in of ours has begun, uses up nothing of the one under way', async link => {
  const state = createOAuthState()
  await followProviderLink(`lumora://${link}`)
  expect(router.push).not.toHaveBeenCalled()
  expect(covers).toEqual([])
  expect(localStorage.getItem('jwt')).toBeNull()
  // Succeeds only if the link left the state alone. It also uses the state up, which leaves
  // nothing under way for the second try.
  expect(consumeOAuthState(state)).toBe(true)

  // With nothing under way, it may be one of ours that comes too late.
  await followProviderLink(`lumora://${link}`)
  expect(router.push).toHaveBeenCalledWith({ name: 'login', query: { oauth_error: failed } })
})

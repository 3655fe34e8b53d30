/*
 * Runs `direct.ts` against a faked page and backend, to pin down when a refused request is
 * repeated and what its caller gets back. The module is imported only after `openPage` has set the
 * page up.
 */
import { expect, test, vi } from 'vitest'
import { isUnclear } from '#core/errors/unclear.ts'
import { answer, openPage, tokenOf } from '#web/session/test-page.ts'

// The last two columns are the status the caller ends up with and how often the request goes out.
// Renewal alone gives 2: one refused, one repeated.
test.each([
  ['renewed once', 'Token has expired', true, 200, 2],
  ['left alone when the session is over', 'Session expired - logged in elsewhere', true, 401, 1],
  ['refused as it was when there is no new one', 'Token has expired', false, 401, 1],
])('a token that has run out is %s', async (_, detail, canRenew, status, sends) => {
  const [old, fresh] = [tokenOf(1, -5), tokenOf(1)]
  const { signIn, sent, toLogin } = await openPage((path, init) => {
    if (path.startsWith('/api/auth/'))
      return canRenew ? answer({ access_token: fresh, refresh_token: 'r2' }) : answer({}, 401)
    // The backend here accepts the fresh token and no other, so a 200 proves that the repeat
    // carried the new one.
    const isGood = new Headers(init.headers).get('Authorization') === `Bearer ${fresh}`
    return isGood ? answer({ fine: true }) : answer({ detail }, 401)
  })
  vi.spyOn(console, 'warn').mockReturnValue()
  const { directRequest } = await import('./direct.ts')
  signIn(old)
  const reply = await directRequest('/api/gifts/buy', { method: 'POST', body: '{"item_id":1}' })
  // In the refused cases the body must still be readable, although `directRequest` has already
  // looked into it for the detail.
  expect([reply.status, await reply.json()]).toEqual([status, status === 200 ? { fine: true } : { detail }])
  const bodies = sent('/api/gifts/buy').map(({ body }) => body)
  // The repeat has to carry the same body as the first attempt.
  expect(bodies).toEqual(Array(sends).fill('{"item_id":1}'))
  expect(toLogin).not.toHaveBeenCalled()
})

test('without a network, nothing is sent that might have arrived', async () => {
  const { signIn, sent } = await openPage(() => answer({}))
  const { direct } = await import('./direct.ts')
  signIn(tokenOf(1))
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  // `Object` turns even an undefined result into something with properties, so an unexpected
  // success fails the comparison instead of throwing.
  const failure = Object(await direct.post('/api/gifts/buy').catch(error => error))
  expect([failure.isOffline, isUnclear(failure), sent('/api/gifts/buy')]).toEqual([true, false, []])
})

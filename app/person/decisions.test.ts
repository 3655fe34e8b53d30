/*
 * Tests how decisions about people are queued, stored and sent, with `ApiUtils.post` as a fake
 * backend and time that moves only when a test advances it. `start` loads a fresh copy of the
 * module, which stands for a restart or a second window, while `localStorage` lives on between
 * copies. `sent` then shows what went out, and in which order.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'

const post = vi.fn()
const sent = () =>
  post.mock.calls.map(
    ([, { target_profile_secure_id, interaction_type }]) => `${interaction_type} ${target_profile_secure_id}`,
  )
/**
 * The user id sits in the middle one of three parts, so changing the number changes who is signed
 * in.
 */
const signIn = (uid: number) => localStorage.setItem('jwt', `x.${btoa(JSON.stringify({ uid }))}.x`)
const signOut = () => {
  localStorage.removeItem('jwt')
  tellSessionEnded()
}
const like = (id: string) => ({ target_profile_secure_id: id, interaction_type: 'like' }) as const
const pass = (id: string) => ({ target_profile_secure_id: id, interaction_type: 'dislike' }) as const

/** As after a start of the app: nothing but the device remembers. */
async function start() {
  // Without the reset, the import would return the module already loaded, with its queue still in
  // memory.
  vi.resetModules()
  return import('./decisions.ts')
}
/**
 * Lets pending promises and timers due now run, without moving the clock.
 */
const soon = () => vi.advanceTimersByTimeAsync(0)

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  post.mockReset().mockResolvedValue({ status: 'liked' })
  vi.stubGlobal('ApiUtils', { post })
  signIn(1)
})
afterEach(() => {
  signOut()
  vi.useRealTimers()
})

it('keeps what could not be sent for its owner, beyond a sign-out and the end of the app', async () => {
  const { decide } = await start()
  post.mockRejectedValue({ status: 500 })
  const onDelay = vi.fn()
  const late = decide(like('ben'), onDelay).catch(() => 'signed out')
  void decide(pass('cleo')).catch(() => {})
  await soon()
  // Only the first goes out: after the failure, "cleo" waits behind "ben" instead of being tried
  // as well.
  expect([onDelay.mock.calls.length, sent()]).toEqual([1, ['like ben']])
  signOut()
  expect(await late).toBe('signed out')

  post.mockReset().mockResolvedValue({ status: 'liked' })
  const next = await start()
  signIn(2)
  next.sendDecisions()
  // To user 2, what user 1 has left is neither news nor sent.
  expect(next.isNews('ben')).toBe(false)
  await soon()
  expect(sent()).toEqual([])
  signOut()
  signIn(1)
  expect(next.isNews('ben')).toBe(true)
  next.sendDecisions()
  await soon()
  // Sorted, because the order in which leftovers go out is not part of this test.
  expect(sent().sort()).toEqual(['dislike cleo', 'like ben'])
  expect(next.isNews('ben')).toBe(false)
  // Once sent, a decision leaves nothing behind on the device.
  expect(Object.keys(localStorage)).toEqual(['jwt'])
})

it('sends the last decision about somebody only, also when it changes on the way', async () => {
  const { decide } = await start()
  let answer = (_: unknown) => {}
  post.mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
  const first = decide(like('ben'))
  await soon()
  void decide(like('ben'))
  const last = decide(pass('ben'))
  answer({ status: 'match' })
  // The first like was overtaken, so its caller gets null and not the match. The second like never
  // goes out, as the pass replaced it while the first was on its way.
  expect([await first, await last]).toEqual([null, { status: 'liked' }])
  expect(sent()).toEqual(['like ben', 'dislike ben'])
})

it('a match is celebrated though the app was closed before the answer', async () => {
  post.mockReturnValue(new Promise(() => {}))
  const { decide } = await start()
  void decide(like('cleo')).catch(() => {})
  signOut()
  post.mockResolvedValue({ status: 'match', target_nickname: 'Cleo' })
  const next = await start()
  signIn(1)
  next.sendDecisions()
  // Imported after `start`, so that it shares its module state with the copy of `decisions.ts`
  // under test.
  const { useMatchCelebration } = await import('../matches/celebration/useMatchCelebration.ts')
  await vi.waitFor(() => expect(useMatchCelebration().matchData.value?.theirName).toBe('Cleo'))
})

it('what is held can be taken back, and stands for whoever has closed the app meanwhile', async () => {
  const { hold, decide, isNews } = await start()
  const before = decide(like('ben'))
  expect(await before).toEqual({ status: 'liked' })
  hold(pass('ben')).takeBack()
  hold(pass('ana')).send()
  hold(pass('cleo'))
  await soon()
  // "cleo" is held: not sent yet, but already news. The pass on "ben" was taken back and leaves no
  // trace.
  expect([sent(), isNews('ben'), isNews('cleo')]).toEqual([['like ben', 'dislike ana'], false, true])
  signOut()
  signIn(1)
  const next = await start()
  next.sendDecisions()
  await soon()
  // The new copy sends the held one too, so holding must have stored it.
  expect(sent()).toEqual(['like ben', 'dislike ana', 'dislike cleo'])
})

it('an answer knows nothing of what arrived after its question', async () => {
  const { decide, isNews } = await start()
  // Hides the helper `sent` within this test.
  const sent = decide(like('ben'))
  await vi.advanceTimersByTimeAsync(0)
  vi.advanceTimersByTime(1)
  let answer = (_: unknown) => {}
  post.mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
  const late = decide(like('dan'))
  vi.advanceTimersByTime(1)
  const asked = Date.now()
  vi.advanceTimersByTime(1)
  answer({ status: 'liked' })
  await Promise.all([sent, late])
  // Counted from the start, "ben" is answered at 0 ms, "dan" is decided at 1, the question is
  // asked at 2, and "dan" is answered at 3. Only "dan" may be missing from the reply.
  expect(['ben', 'dan'].map(id => isNews(id, asked))).toEqual([false, true])
  expect(isNews('dan', Date.now() + 1)).toBe(false)
})

it('one that fails holds up nobody, one that is refused is over, and a pause is kept', async () => {
  const { decide } = await start()
  post.mockRejectedValueOnce({ status: 429, detail: { error: 'rate_limited', remaining_time: 30 } })
  post.mockResolvedValueOnce({ status: 'match' })
  post.mockRejectedValueOnce({ status: 403 })
  const [a, b, c] = [decide(like('a')), decide(like('b')), decide(like('c')).catch(error => error.status)]
  await vi.advanceTimersByTimeAsync(29_000)
  // The 429 holds back everybody, not just "a", for its 30 seconds.
  expect(sent()).toEqual(['like a'])
  await vi.advanceTimersByTimeAsync(1_000)
  expect([await b, await c, await a]).toEqual([{ status: 'match' }, 403, { status: 'liked' }])
  // "a" goes to the back of the queue, so "b" and "c" are not kept waiting by it.
  expect(sent()).toEqual(['like a', 'like b', 'like c', 'like a'])
})

it.each([
  ['locks', true],
  ['nothing but what they both store', false],
])('two windows with %s send each decision once, and the newest of them', async (_, hasLocks) => {
  // This `navigator` has no `locks`, so the two copies can only agree through `localStorage`.
  if (!hasLocks) vi.stubGlobal('navigator', { onLine: true })
  const [one, other] = [await start(), await start()]
  // Browsers tell only other windows of a storage change. Both copies live in one window here, so
  // the event is sent by hand.
  const tell = (key: string) => window.dispatchEvent(new StorageEvent('storage', { key }))
  post.mockRejectedValue(new TypeError('Failed to fetch'))
  const first = one.decide(like('ben'))
  void one.decide(like('cleo'))
  await vi.advanceTimersByTimeAsync(100)
  const last = other.decide(pass('ben'))
  for (const key of Object.keys(localStorage)) tell(key)
  await vi.advanceTimersByTimeAsync(100)

  post.mockReset().mockResolvedValue({ status: 'passed' })
  one.sendDecisions()
  other.sendDecisions()
  await vi.advanceTimersByTimeAsync(5000)
  // The pass from the second copy wins over the like that the first one still had waiting.
  expect(sent().sort()).toEqual(['dislike ben', 'like cleo'])
  // Nobody waits for ever.
  await Promise.all([first, last])
  expect(Object.keys(localStorage)).toEqual(['jwt'])
})

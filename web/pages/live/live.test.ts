/*
 * Tests the live list: first the pure helpers of its cards, then `useSessions` with its polling.
 * Those later tests run on fake timers and a stubbed `ApiUtils.get`, whose promises stay open
 * until the test settles them through `replies`, so answers can come in any order. `open` starts
 * the composable in an effect scope, which `afterEach` stops together with its interval.
 */
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import type { LiveSession } from '#core/records/live.ts'
import { formatDuration, formatLabel, partyPhotosOf, trailerOf } from './card.ts'
import { useSessions } from './useSessions.ts'

const sessionOf = (more: object) => more as LiveSession

// Minutes are never folded into hours here: 7500 seconds read as 125m.
test.each([
  [59, '59s'],
  [60, '1m'],
  [61, '1m 1s'],
  [7500, '125m'],
  [-10, '0s'],
])('%s seconds on air read "%s"', (seconds, text) => {
  const now = Date.parse('2027-01-01T12:00:00Z')
  expect(formatDuration(new Date(now - seconds * 1000).toISOString(), now)).toBe(text)
  expect(formatDuration(undefined, now)).toBe('')
})

test('a card shows what can be trusted only', () => {
  vi.stubGlobal('AppConfig', { API_BASE_URL: 'https://api.test' })
  expect(
    ['multi', 'date', 'audio', 'opera', undefined].map(format => formatLabel({ format } as never)),
  ).toEqual(['MULTI', '1:1', 'AUDIO', 'SOLO', 'SOLO'])
  // Null, plain http and `javascript:` drop out, a leading space is trimmed and `/6` is put behind
  // the API's base. Four addresses remain, and the limit of three cuts off the last.
  const media = ['HTTPS://a/1', null, 'http://a/3', ' https://a/4', 'javascript:5', '/6', 'https://a/7'].map(
    media_url => ({ media_url }),
  )
  const party = { is_party_host: true, party_media_preview: media }
  expect(partyPhotosOf(sessionOf(party))).toEqual(['HTTPS://a/1', 'https://a/4', 'https://api.test/6'])
  expect(partyPhotosOf(sessionOf({ ...party, is_party_host: false }))).toEqual([])
  // Browsers read the backslash as a slash in web addresses, so both spellings name another host,
  // not a path.
  const clip = { trailer_video_url: '//evil.test/clip', video_enabled: true }
  expect(trailerOf(sessionOf(clip))).toBeUndefined()
  expect(trailerOf(sessionOf({ ...clip, trailer_video_url: '/\\evil.test/clip' }))).toBeUndefined()
})

/** Answers in the test's own order. */
let replies: { give: (reply: unknown) => void; fail: (status: number) => void }[]
let toasts: string[]
let scope: EffectScope
let isHidden = false
/**
 * Moving the clock by nothing still lets pending promise callbacks run.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)
async function hide(hidden: boolean) {
  isHidden = hidden
  document.dispatchEvent(new Event('visibilitychange'))
  await settle()
}
const live = (...ids: number[]) => ({ sessions: ids.map(live_session_id => ({ live_session_id })) })

beforeEach(() => {
  vi.useFakeTimers()
  replies = []
  toasts = []
  isHidden = false
  vi.spyOn(document, 'hidden', 'get').mockImplementation(() => isHidden)
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
  vi.stubGlobal('ProfileCache', { ensureAuthenticated: async () => ({}) })
  const get = () =>
    new Promise((give, reject) => {
      // One entry for each request, in the order asked: `replies[1]` belongs to the second.
      replies.push({ give, fail: status => reject(Object.assign(new Error(), { status })) })
    })
  vi.stubGlobal('ApiUtils', { get })
  scope = effectScope()
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})
async function open() {
  const { list, load } = scope.run(useSessions)!
  // Lets `enter` finish, so that the first request is out and `replies[0]` exists.
  await settle()
  return { list, load, ids: () => list.sessions.map(({ live_session_id }) => live_session_id) }
}

it('keeps the list fresh while somebody looks, and what is shown when that fails', async () => {
  const { list, ids } = await open()
  replies[0]!.give(live(1, 2))
  await settle()
  await vi.advanceTimersByTimeAsync(30_000)
  replies[1]!.fail(500)
  await settle()
  expect([list.shown, ids(), toasts]).toEqual(['sessions-grid', [1, 2], ['Could not load live sessions']])
  await hide(true)
  // Three intervals' worth of time, yet no request while the page is hidden.
  await vi.advanceTimersByTimeAsync(90_000)
  expect(replies).toHaveLength(2)
  // Coming back asks at once, without waiting for the interval.
  await hide(false)
  replies[2]!.give({ sessions: [] })
  await settle()
  expect(list.shown).toBe('empty-state')
})

it('asks no more after a rate limit, until somebody comes back', async () => {
  const { list } = await open()
  replies[0]!.fail(429)
  await settle()
  expect(list.shown).toBe('error-state')
  // The first 429 came before the interval existed, and `load` starts it afterwards. The second
  // one stops it, so the next 120 seconds bring nothing.
  await vi.advanceTimersByTimeAsync(30_000)
  replies[1]!.fail(429)
  await vi.advanceTimersByTimeAsync(120_000)
  expect(replies).toHaveLength(2)
  await hide(true)
  await hide(false)
  expect(replies).toHaveLength(3)
})

it('shows the newest answer, whichever comes last', async () => {
  const { list, load, ids } = await open()
  replies[0]!.fail(500)
  await settle()
  await vi.advanceTimersByTimeAsync(30_000)
  // Request 1 from the interval is still open when this sends request 2. The interval keeps
  // running meanwhile and sends request 3 after another 30 seconds.
  void load()
  await settle()
  // The older one: its fault is not the newer one's.
  replies[1]!.fail(500)
  await settle()
  expect(list.shown).toBe('loading-state')
  await vi.advanceTimersByTimeAsync(30_000)
  replies[3]!.give(live(3))
  await settle()
  // Older than the answer already shown, so it is dropped and session 3 stays.
  replies[2]!.give(live(2))
  await settle()
  expect([list.shown, ids()]).toEqual(['sessions-grid', [3]])
})

it('has an error where the first answer is empty, and where nobody knows who asks', async () => {
  const { list } = await open()
  replies[0]!.give(null)
  await settle()
  expect(list.shown).toBe('error-state')
  // Without a profile the page must leave its loading state even though no list is ever requested.
  vi.stubGlobal('ProfileCache', { ensureAuthenticated: async () => null, clearCache: vi.fn() })
  const other = await open()
  expect(other.list.shown).toBe('error-state')
})

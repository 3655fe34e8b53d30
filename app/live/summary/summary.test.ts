/*
 * Checks how a summary finds its format and numbers, which words and tiles it shows, and how its
 * replay is shared. `open` sets the query of the faked route, runs `useSummary` and waits for its
 * requests; `asked` then tells which were made. The route, the browser's history state and
 * `lastCreatedSession` outlive a test, so what one leaves there reaches the next.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import type { LiveSession } from '#core/records/live.ts'
import { useGoLive } from '../start/useGoLive.ts'
import { hostNote, tilesOf } from './texts.ts'
import { useReplayShare } from './useReplayShare.ts'
import { useSummary } from './useSummary.ts'

const route = { params: { id: '7' }, query: {} as Record<string, string> }
// Vitest lifts this call above the imports. `route` is looked up when `useRoute` runs, by which
// time it exists.
vi.mock('vue-router', async original => ({ ...(await original<object>()), useRoute: () => route }))

const { lastCreatedSession } = useGoLive()
const get = vi.fn()
const show = vi.fn()
const asked = () => get.mock.calls.map(([path]) => path.replace('/api/live/sessions', ''))
async function open(query = {}) {
  route.query = query
  const summary = effectScope().run(useSummary)!
  // `useSummary` starts loading by itself and returns no promise for it, so the pending ones are
  // flushed here.
  await flushPromises()
  return summary
}

beforeEach(() => {
  get.mockReset()
  show.mockReset()
  vi.stubGlobal('ApiUtils', { get })
  vi.stubGlobal('ToastUtils', { show })
})

it('knows the format of the stream that was just created, and forgets it then', async () => {
  lastCreatedSession.value = { live_session_id: 7, format: 'audio' } as LiveSession
  get.mockResolvedValue({ hearts_count: 3 })
  const { format, summary } = await open()
  // The format comes from the created session, so one request for the numbers is enough.
  expect([format.value, summary.value?.hearts_count, asked(), lastCreatedSession.value]).toEqual([
    'audio',
    3,
    ['/7/summary'],
    null,
  ])
})

it('takes no other stream of the person for this one', async () => {
  const other = { live_session_id: 8, format: 'audio' } as LiveSession
  lastCreatedSession.value = other
  // The session itself can't be read, so a format can come from the summary or fall back to
  // 'solo'.
  get.mockImplementation(async path => {
    if (path.endsWith('/summary')) return { format: 'multi' }
    throw Object.assign(new Error('gone'), { status: 404 })
  })
  expect((await open()).format.value).toBe('multi')
  get.mockClear()
  // A viewer never asks for the summary. With the session answering 404 too, 'solo' remains.
  expect((await open({ role: 'viewer' })).format.value).toBe('solo')
  // Session 8 stays remembered, as its own summary hasn't been opened yet.
  expect([asked(), lastCreatedSession.value]).toEqual([['/7'], other])
  window.history.replaceState({ format: 'date' }, '')
  expect((await open({ role: 'viewer' })).format.value).toBe('date')
  // Still the one request from before: a format in the history state spares reading the session.
  expect(asked()).toHaveLength(1)
  // Left in place, 'date' would also be the format in the next test, which expects 'solo'.
  window.history.replaceState(null, '')
})

it('can be asked again for numbers that didn’t come', async () => {
  get.mockRejectedValue(new Error('no'))
  const { state, format, load } = await open()
  expect([state.value, format.value]).toEqual(['failed', 'solo'])
  get.mockResolvedValue({ peak_viewers: 4 })
  await load()
  expect(state.value).toBe('loaded')
})

it('tells a score of 0 from none, and a fan without a name from nobody', () => {
  // Takes the value of the second tile, which is the chemistry score for a date.
  const scores = [0, null].map(chemistry_score => tilesOf('date', { chemistry_score })[1]![1])
  expect(scores).toEqual([0, 'Pending'])
  const led = hostNote('solo', [{ nickname: '', profile_secure_id: 'x' }]).text
  expect([led, hostNote('multi', []).text]).toEqual([
    'Your top fan led the night.',
    'Your most active supporters will appear here as gift data grows.',
  ])
})

it.each([
  ['is closed again', new DOMException('', 'AbortError'), []],
  ['fails', new Error('no'), ['Could not open share']],
])('a web view’s own sheet that %s', async (_, error, said) => {
  const sheet = vi.fn().mockRejectedValue(error)
  vi.stubGlobal('navigator', { share: sheet })
  vi.stubGlobal('AppConfig', { WEB_ORIGIN: 'https://lumora.example' })
  const { share, isSharing } = useReplayShare('7', () => 'Great show, Ana')
  // The first call marks itself as busy before it waits for anything, so the second returns
  // without opening another sheet.
  await Promise.all([share(), share()])
  expect(sheet).toHaveBeenCalledExactlyOnceWith({
    title: 'Watch my live replay',
    text: 'Great show, Ana',
    url: 'https://lumora.example/live/7',
  })
  // Closing the sheet is no failure and says nothing. Either way sharing is possible again
  // afterwards.
  expect([show.mock.calls.map(([text]) => text), isSharing.value]).toEqual([said, false])
})

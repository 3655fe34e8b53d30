/*
 * Runs useNearby against a mocked `post` and fake timers, and checks which requests go out and
 * what the screen is told after an answer or a failure. By default a request stays open until
 * `answer` is called, so a test can change the filters or the place while it is under way. The
 * composable lives in an effect scope made anew for each test. A further search is only sent once
 * the pause after the last answer is over, which is why the tests rest between steps.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope, shallowRef } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { NearbyRequest } from '#core/records/parties.ts'
import { type Centre, newPartyFilters } from '../filter/filters.ts'
import { type Nearby, useNearby } from './useNearby.ts'

const post = vi.fn()
const toast = vi.fn()
const filters = shallowRef(newPartyFilters())
const onFound = vi.fn()
let here: Centre | null
let scope: EffectScope
let nearby: Nearby
let answer: (reply: unknown) => void
/** Answers the search under way, and lets the pause after it pass. */
async function answerWith(reply: unknown) {
  // Lets waiting promises run first, so that a request that is just starting has put its own
  // resolver into `answer`.
  await vi.advanceTimersByTimeAsync(0)
  answer(reply)
  await rest()
}
const asked = (): NearbyRequest[] => post.mock.calls.map(([, body]) => body)
/**
 * As long as PAUSE in useNearby: after a shorter wait the next search would only be noted, not
 * sent.
 */
const rest = () => vi.advanceTimersByTimeAsync(500)

beforeEach(() => {
  vi.useFakeTimers()
  here = null
  filters.value = newPartyFilters()
  for (const mock of [toast, onFound]) mock.mockReset()
  // Each call replaces `answer`, so it belongs to the newest request only.
  post.mockReset().mockImplementation(() => new Promise(done => (answer = done)))
  vi.stubGlobal('ApiUtils', { post })
  vi.stubGlobal('ToastUtils', { show: toast })
  tellSessionEnded()
  scope = effectScope()
  nearby = scope.run(() => useNearby({ filters, here: () => here, onFound }))!
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

it('one search at a time; what is asked meanwhile follows once, from the latest place', async () => {
  void nearby.searchNearby()
  void nearby.searchNearby()
  await answerWith({ parties: [] })
  // The second call was noted, but by the end of the pause it would ask the same thing again, so
  // it is dropped.
  expect(asked()).toHaveLength(1)

  void nearby.searchNearby()
  here = { lat: 1, lng: 1 }
  void nearby.searchNearby()
  here = { lat: 2, lng: 2 }
  void nearby.searchNearby()
  // The place is read when the follow-up starts, not when it was asked for: latitude 2 is sent and
  // latitude 1 never is.
  await answerWith([])
  expect(asked().map(({ latitude }) => latitude)).toEqual([undefined, undefined, 2])
})

it('filters that change during a search count, also without a place', async () => {
  void nearby.searchNearby()
  filters.value = { ...filters.value, party_type: 'karaoke' }
  void nearby.searchNearby()
  await answerWith({ parties: [] })
  expect(asked().map(({ party_type }) => party_type)).toEqual([null, 'karaoke'])
})

it('stays in the area that was chosen on the map; everywhere is without a place', async () => {
  here = { lat: 1, lng: 1 }
  const search = async (run: () => unknown) => {
    void run()
    await answerWith({ parties: [] })
  }
  await search(() => nearby.searchAround({ lat: 5, lng: 5 }))
  // Asks the same as the search before it, so onFound stays silent: four searches, three calls.
  await search(nearby.searchNearby)
  filters.value = { ...filters.value, everywhere: true }
  await search(nearby.searchNearby)
  expect(nearby.lastSearchCenter.value).toBeNull()
  filters.value = newPartyFilters()
  nearby.forgetArea()
  await search(nearby.searchNearby)
  expect(asked().map(({ latitude }) => latitude)).toEqual([5, 5, undefined, 1])
  // Not for what was there before.
  expect(onFound).toHaveBeenCalledTimes(3)
})

it('a first failure is no empty list; a later one leaves what there was', async () => {
  // Holds for one request; the next one stays open again unless it gets its own answer.
  const fail = (error: object) => post.mockRejectedValueOnce(error)
  fail({ status: 500 })
  await nearby.searchNearby()
  expect([nearby.hasFailed.value, nearby.isAwaited.value]).toEqual([true, false])
  expect(toast).toHaveBeenCalledWith('Could not load nearby parties', 'error', undefined)
  await rest()

  post.mockResolvedValueOnce({ parties: [{ party_id: 7 }] })
  await nearby.searchNearby()
  await rest()
  here = { lat: 1, lng: 1 }
  fail({ status: 429, detail: { error: 'rate_limited', remaining_time: 20 } })
  await nearby.searchNearby()
  expect(nearby.shown.value.map(({ party_id }) => party_id)).toEqual([7])
  expect([nearby.hasFailed.value, nearby.isOld.value]).toEqual([false, true])
  // Falls into the wait of 20 s that the refusal asked for. It is noted, still unsent after 19 s,
  // and goes out as the fourth request at 20 s.
  void nearby.searchNearby()
  await vi.advanceTimersByTimeAsync(19_000)
  expect(post).toHaveBeenCalledTimes(3)
  await vi.advanceTimersByTimeAsync(1000)
  expect(post).toHaveBeenCalledTimes(4)
})

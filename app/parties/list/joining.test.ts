/*
 * Checks what happens to party cards when somebody asks to join: the status shown, the request
 * sent, the message and the gate. `useJoining` gets two lists holding the same party, and
 * `statuses` reads the first card of each, so a test sees whether both move together. Router,
 * service and toasts are mocks.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope, type Ref, ref, shallowRef } from 'vue'
import type { GatedFeature } from '#core/records/gates.ts'
import type { Party } from '#core/records/parties.ts'
import { useFeatureGates } from '../../trust/useFeatureGates.ts'
import { useJoining } from './useJoining.ts'

/**
 * `vi.mock` is lifted above the imports and constants, so the function it uses has to be lifted
 * with it.
 */
const push = vi.hoisted(() => vi.fn())
vi.mock('vue-router', () => ({ useRouter: () => ({ push }) }))

const post = vi.fn()
const get = vi.fn()
const toast = vi.fn()
const refresh = vi.fn()
const gateFeature = ref<GatedFeature | null>(null)
const party = { party_id: 7, party_title: 'A' } as Party
let lists: Ref<readonly Party[]>[]
let join: (party: Party) => Promise<void>
const statuses = () => lists.map(list => list.value[0]?.user_request_status)

beforeEach(() => {
  for (const mock of [push, post, get, toast, refresh]) mock.mockReset()
  vi.stubGlobal('ApiUtils', { post, get })
  vi.stubGlobal('ToastUtils', { show: toast })
  useFeatureGates().invalidate()
  gateFeature.value = null
  lists = [shallowRef([party]), shallowRef([party])]
  // The composable runs in an effect scope because no component is there to own its effects.
  join = effectScope().run(() => useJoining({ lists, gateFeature, refresh }))!.requestJoin
})

it('shows the request at once on every card, sends it once, and takes the answer', async () => {
  post.mockResolvedValue({ request: { request_id: 1, status: 'waitlist' } })
  // Both calls start before either is awaited, so the second meets a request under way and must
  // not post.
  const sent = [join(party), join(party)]
  expect(statuses()).toEqual(['pending', 'pending'])
  await Promise.all(sent)
  expect(post.mock.calls.map(([path, body]) => [path, body])).toEqual([
    ['/api/party/join-request', { party_id: 7 }],
  ])
  expect(statuses()).toEqual(['waitlist', 'waitlist'])
  expect(toast.mock.calls[0]![0]).toBe('Join request sent!')
  expect(refresh).toHaveBeenCalledOnce()
})

it('a refusal brings the button back, unless a newer list has come', async () => {
  let refuse = (_: unknown) => {}
  post.mockReturnValue(new Promise((_, fail) => (refuse = fail)))
  const sent = join(party)
  // A newer list arrives while the request is open. Its `approved` must survive the refusal, while
  // the untouched first list loses its `pending` again.
  lists[1]!.value = [{ ...party, user_request_status: 'approved' }]
  refuse({ status: 409, detail: 'This party is over.' })
  await sent
  expect(statuses()).toEqual([undefined, 'approved'])
  expect(toast).toHaveBeenCalledWith('This party is over.', 'error', undefined)
})

it('an answer that got lost is no refusal: nothing invites to ask twice', async () => {
  post.mockRejectedValue({ isTimeout: true, message: 'Request timed out.' })
  await join(party)
  expect(statuses()).toEqual(['pending', 'pending'])
  expect(toast.mock.calls[0]![0]).toMatch(/^No answer yet/)
  expect(refresh).toHaveBeenCalledOnce()
})

it('a closed gate is explained, whoever knows of it; an entry gift is paid on the page', async () => {
  post.mockRejectedValue({ status: 403, detail: { error: 'feature_gate_blocked', gate: 'join_party' } })
  await join(party)
  expect([gateFeature.value, toast.mock.calls.length]).toEqual(['join_party', 0])

  // Now the gate is known to be closed beforehand, so nothing is posted: the single post counted
  // at the end is the one refused above.
  get.mockResolvedValue({ gates: { can_join_party: false } })
  await useFeatureGates().refresh(true)
  gateFeature.value = null
  await join(party)
  expect(gateFeature.value).toBe('join_party')
  // A party with an entry gift leads to its page even while the gate is closed.
  await join({ ...party, required_gift_item: { virtual_item_id: 1, emoji: '', name: '', price_cents: 1 } })
  expect(push).toHaveBeenCalledWith('/party/7')
  expect(post).toHaveBeenCalledOnce()
})

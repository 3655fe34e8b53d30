/*
 * Checks the party page's rules through its composables, address helpers and picture grid. The
 * network and the toasts are replaced by globals: `api` answers in place of the service, and
 * `said` collects what the person is told. Most tests set a reply, act, and compare state,
 * requests and messages.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { UNSEEN } from '#core/page/deaf-at-first.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { hasPaidEntry, nextStep } from '#core/parties/entry.ts'
import type { PartyRelation } from '#core/parties/relation.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import type { Party } from '#core/records/parties.ts'
import { joining } from '#ui/parties/under-way.ts'
import { useFeatureGates } from '../../trust/useFeatureGates.ts'
import { directionsAddress, searchAddress, walkingTime } from './directions.ts'
import { useBroadcast } from './host/useBroadcast.ts'
import PartyMediaGrid from './photos/PartyMediaGrid.vue'
import { useJoining } from './useJoining.ts'
import { useParty } from './useParty.ts'

const api = { get: vi.fn(), post: vi.fn(), upload: vi.fn(), delete: vi.fn() }
const said: string[] = []
beforeEach(() => {
  tellSessionEnded()
  said.length = 0
  // A reset also takes away the replies that an earlier test set, so the plain empty one has to be
  // given again.
  for (const ask of Object.values(api)) ask.mockReset().mockResolvedValue({})
  vi.stubGlobal('ApiUtils', api)
  // Only texts shown through `showOnce` are collected; `show` is silent here.
  vi.stubGlobal('ToastUtils', { showOnce: (text: string) => said.push(text), show: () => {} })
})
/**
 * Runs a composable inside a component's setup, where lifecycle hooks may be registered. Mounting
 * calls setup at once, so `made` is filled before it is returned.
 */
function open<T>(use: () => T): T {
  let made!: T
  mount({
    setup() {
      made = use()
      return () => null
    },
  })
  return made
}
/**
 * What `fetch` rejects with when no answer arrives, as opposed to an answer with a failing status.
 */
const LOST = new TypeError('Failed to fetch')

// Each row gives the party, the relation, whether the party is over, and the step expected. The
// host's row is an approved guest as well, and being host wins. An approved guest goes from
// 'going' to 'rate' when the party is over, and a pending one from 'pay' to 'pending' once the
// gift is paid.
test.each<[string, Partial<Party>, PartyRelation | null, boolean, string]>([
  ['its host', { is_host: true, is_approved_guest: true }, 'host', true, 'host'],
  ['a guest before', { is_approved_guest: true }, 'approved', false, 'going'],
  ['a guest after', { is_approved_guest: true }, 'approved', true, 'rate'],
  ['who owes a gift', { required_gift_item: {} as never }, 'pending', false, 'pay'],
  [
    'who has paid',
    { required_gift_item: {} as never, user_entry_gift_paid: true },
    'pending',
    false,
    'pending',
  ],
  ['who waits', {}, 'waitlist', false, 'waitlist'],
  ['who was declined', {}, 'declined', false, 'declined'],
  ['who is invited', {}, 'invited', false, 'join'],
  ['a stranger after', {}, null, true, 'join'],
])('the bar of %s', (_, party, relation, isPast, step) => {
  expect(nextStep(party as Party, relation, isPast)).toBe(step)
})

test('an entry gift counts as paid once the party says so, or once its guest is in', () => {
  expect(hasPaidEntry({ user_request_status: 'pending' })).toBe(false)
  expect(hasPaidEntry({ user_request_status: 'pending', user_entry_gift_paid: true })).toBe(true)
  expect(hasPaidEntry({ user_request_status: 'approved' })).toBe(true)
  // The flag alone isn't enough: without a request, nothing counts as paid.
  expect(hasPaidEntry({ user_request_status: null, user_entry_gift_paid: true })).toBe(false)
})

test('the way to a party, as near as one may know it', () => {
  const at = { latitude: 40.7, longitude: -74.01 }
  expect(directionsAddress(at, 'transit')).toMatch(
    /\/maps\/dir\/\?api=1&destination=40.7,-74.01&travelmode=transit$/,
  )
  expect(searchAddress(at)).toMatch(/\/maps\/search\/\?api=1&query=40.7,-74.01$/)
  // Without coordinates the directions become a search, and the way of travel is dropped. The &
  // must be encoded, or it would end the query after '5 A'.
  expect(directionsAddress({ address: '5 A&B Street' }, 'walking')).toMatch(/query=5%20A%26B%20Street$/)
  expect(searchAddress({ party_title: 'Rock & Roll' })).toMatch(/query=Rock%20%26%20Roll$/)
  expect(searchAddress({})).toMatch(/query=party$/)

  // 0.1 miles at 20 minutes each are 2 minutes, raised to the shortest walk of 6. 1.26 miles make
  // 25.2, rounded to 25.
  expect(walkingTime({ distance_miles: 0.1 })).toBe('~6 minutes')
  expect(walkingTime({ distance_miles: 1.26 })).toBe('~25 minutes')
  // A degree of latitude is 69.1 miles.
  expect(walkingTime(at, { lat: 40.7 + 1 / 69.1, lng: -74.01 })).toBe('~20 minutes')
  // First the guest's place is unknown, then the party's; either way no distance can be worked
  // out.
  expect([walkingTime(at), walkingTime({}, { lat: 1, lng: 1 })]).toEqual(['—', '—'])
})

test('asking to join goes out once, also from another screen; a closed gate is explained', async () => {
  const gate = ref<GatedFeature | null>(null)
  const { join } = useJoining(gate)
  useFeatureGates().invalidate()
  api.post.mockResolvedValue({ request: { status: 'waitlist' } })
  // Both calls start before either is awaited, from two separate uses of `useJoining`. They still
  // share one request, and the status is told once.
  const sent = [join(7, status => status), useJoining().join(7)]
  expect(joining.has(7)).toBe(true)
  await Promise.all(sent)
  expect(api.post.mock.calls.map(([path]) => path)).toEqual(['/api/party/join-request'])
  expect(said).toEqual(['waitlist'])

  // A refusal that names a gate sets `gate` and adds no message, so `said` keeps its single entry.
  api.post.mockRejectedValue({ status: 403, detail: { error: 'feature_gate_blocked', gate: 'join_party' } })
  await join(7)
  expect([gate.value, said.length]).toEqual(['join_party', 1])
  gate.value = null
  api.get.mockResolvedValue({ gates: { can_join_party: false } })
  // Now the gate is known to be closed beforehand, so `join` sets `gate` without sending a
  // request.
  await useFeatureGates().refresh(true)
  api.post.mockClear()
  await join(7)
  expect([gate.value, api.post.mock.calls]).toEqual(['join_party', []])
})

test('an announcement stays where it was written until it is through', async () => {
  // Reading the party succeeds with one broadcast used, while every other post is refused.
  api.post.mockImplementation(async (path: string) => {
    if (path.endsWith('/details')) return { party_id: 7, is_host: true, broadcasts_used: 1 }
    throw { status: 422, detail: 'No links, please' }
  })
  const page = open(() => useParty(7))
  await page.read()
  const { text, left, send } = useBroadcast(page)
  text.value = ' Bring a pencil '
  await send()
  // The refused text keeps even its outer spaces, and 3 - 1 = 2 broadcasts are left.
  expect([text.value, left.value, said]).toEqual([' Bring a pencil ', 2, ['No links, please']])
  // The reply brings the new count, so `left` falls to 1 without `page.read` being called again.
  api.post.mockResolvedValue({ party_id: 7, broadcast: { broadcasts_used: 2, recipient_count: 4 } })
  await send()
  expect([text.value, left.value, said.at(-1)]).toEqual(['', 1, 'Sent to 4 guests'])
})

test('a page keeps its party through a bad day, but not one that was taken away', async () => {
  api.post.mockResolvedValue({ party_id: 7, address: '5 Broome Street' })
  const page = open(() => useParty(7))
  await page.read()
  const seen: unknown[] = []
  // No answer and a 500 say nothing about the party, so it stays; a 404 says that it is gone, so
  // its address goes too.
  for (const failure of [LOST, { status: 500 }, { status: 404 }]) {
    api.post.mockRejectedValue(failure)
    await page.read()
    seen.push([page.state.value, page.party.value?.address])
  }
  expect(seen).toEqual([
    ['ready', '5 Broome Street'],
    ['ready', '5 Broome Street'],
    ['missing', undefined],
  ])
})

test('a double tap takes away one picture, not also the one that moves up', async () => {
  vi.useFakeTimers()
  const media = [1, 2, 3].map(media_id => ({ media_id, media_type: 'image', media_url: `/${media_id}.jpg` }))
  const props = (left: typeof media) => ({
    party: { is_host: true, media: left } as never,
    photos: { waiting: ref([]) } as never,
  })
  const grid = mount(PartyMediaGrid, { props: props(media), attachTo: document.body })
  // Looks up the first button at each tap, since another picture may have moved into its place.
  const tap = () => grid.find('button').element.click()
  vi.advanceTimersByTime(UNSEEN)
  tap()
  // Picture 2 moves to the front. The tap right after this is ignored, and the one after another
  // `UNSEEN` milliseconds counts: three taps, two removals.
  await grid.setProps(props(media.slice(1)))
  tap()
  vi.advanceTimersByTime(UNSEEN)
  tap()
  expect(grid.emitted('remove')).toEqual([[media[0]], [media[1]]])
  grid.unmount()
  vi.useRealTimers()
})

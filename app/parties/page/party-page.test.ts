import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { hasPaidEntry, nextStep } from '#core/parties/entry.ts'
import type { PartyRelation } from '#core/parties/relation.ts'
import type { Party } from '#core/records/parties.ts'
import { directionsAddress, searchAddress, walkingTime } from './directions.ts'
import { useBroadcast } from './host/useBroadcast.ts'
import { useGuest } from './useGuest.ts'
import { useParty } from './useParty.ts'
import { useReading } from './useReading.ts'

const api = { get: vi.fn(), post: vi.fn(), upload: vi.fn(), delete: vi.fn() }
const said: string[] = []
beforeEach(() => {
  said.length = 0
  for (const ask of Object.values(api)) ask.mockReset().mockResolvedValue({})
  vi.stubGlobal('ApiUtils', api)
  vi.stubGlobal('ToastUtils', { showOnce: (text: string) => said.push(text), show: () => {} })
})

const scopes: ReturnType<typeof effectScope>[] = []
const run = <T>(make: () => T): T => {
  const scope = effectScope()
  scopes.push(scope)
  return scope.run(make)!
}
afterEach(() => {
  for (const scope of scopes.splice(0)) scope.stop()
})

const later = <T>() => {
  let resolve = (_: T) => {}
  const promise = new Promise<T>(done => {
    resolve = done
  })
  return { promise, resolve }
}
const LOST = new TypeError('Failed to fetch')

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
  expect(hasPaidEntry({ user_request_status: null, user_entry_gift_paid: true })).toBe(false)
})

test('the way to a party, as near as one may know it', () => {
  const at = { latitude: 40.7, longitude: -74.01 }
  expect(directionsAddress(at, 'transit')).toMatch(
    /\/maps\/dir\/\?api=1&destination=40.7,-74.01&travelmode=transit$/,
  )
  expect(searchAddress(at)).toMatch(/\/maps\/search\/\?api=1&query=40.7,-74.01$/)
  expect(directionsAddress({ address: '5 A&B Street' }, 'walking')).toMatch(/query=5%20A%26B%20Street$/)
  expect(searchAddress({ party_title: 'Rock & Roll' })).toMatch(/query=Rock%20%26%20Roll$/)
  expect(searchAddress({})).toMatch(/query=party$/)

  expect(walkingTime({ distance_miles: 0.1 })).toBe('~6 minutes')
  expect(walkingTime({ distance_miles: 1.26 })).toBe('~25 minutes')
  // A degree of latitude is 69.1 miles.
  expect(walkingTime(at, { lat: 40.7 + 1 / 69.1, lng: -74.01 })).toBe('~20 minutes')
  expect([walkingTime(at), walkingTime({}, { lat: 1, lng: 1 })]).toEqual(['—', '—'])
})

test('a change outlives an answer that was asked for before it', async () => {
  const answers = [later<string>(), later<string>()]
  const ask = vi.fn(() => answers[ask.mock.calls.length - 1]!.promise)
  const { value, read, change } = run(() => useReading(ask))
  const isRead = read()
  change('mine')
  answers[0]!.resolve('old')
  await flushPromises()
  expect(value.value).toBe('mine')
  answers[1]!.resolve('new')
  // Whoever waited for the first answer waits for the last one.
  expect(await isRead).toBe(true)
  expect([value.value, ask.mock.calls.length]).toEqual(['new', 2])
})

/** A page whose party the service describes as `party` says at that moment. */
async function pageOf(party: Partial<Party>) {
  api.post.mockImplementation(async (path: string) =>
    path.endsWith('/details') ? { party: { ...party } } : {},
  )
  const page = run(() => useParty(7))
  await page.load()
  return { page, guest: run(() => useGuest(page)) }
}
const answerTo = (path: string, answer: () => unknown) => {
  const others = api.post.getMockImplementation()!
  api.post.mockImplementation(async (asked: string, ...rest) =>
    asked === path ? answer() : others(asked, ...rest),
  )
}
const asked = (path: string) => api.post.mock.calls.filter(([at]) => at === path).length

test('a gift that was taken with the request is not asked for again', async () => {
  const { page, guest } = await pageOf({
    party_id: 7,
    user_request_status: null,
    required_gift_item: {} as never,
  })
  answerTo('/api/party/join-request', () => ({ request: { gift_sent: true } }))
  await Promise.all([guest.join(), guest.join()])
  expect(asked('/api/party/join-request')).toBe(1)
  expect(nextStep(page.party.value!, page.relation.value, false)).toBe('pending')
  expect(said).toEqual(['Join request sent!'])
})

test('a request whose answer got lost is found in the party', async () => {
  const party: Partial<Party> = { party_id: 7, user_request_status: null }
  const { page, guest } = await pageOf(party)
  answerTo('/api/party/join-request', () => {
    Object.assign(party, { user_request_status: 'waitlist', waitlist_position: 3 })
    throw LOST
  })
  await guest.join()
  expect([page.relation.value, page.party.value?.waitlist_position]).toEqual(['waitlist', 3])
  expect(said).toEqual(['Party is full - you are on the waitlist'])
})

test('whoever leaves is no guest any more, and pays anew to come back', async () => {
  const party: Partial<Party> = {
    party_id: 7,
    is_approved_guest: true,
    user_request_status: 'approved',
    user_entry_gift_paid: true,
    address: '5 Mill Lane',
  }
  const { page, guest } = await pageOf(party)
  answerTo('/api/party/leave/7', () => {
    Object.assign(party, { is_approved_guest: false, user_request_status: null, user_entry_gift_paid: false })
    party.address = null
  })
  await guest.leave()
  await flushPromises()
  expect(page.relation.value).toBeNull()
  expect(page.party.value).toMatchObject({ address: null, user_entry_gift_paid: false })
})

test('a favourite shows at once, and is taken back when it is refused', async () => {
  const { page, guest } = await pageOf({ party_id: 7, is_favorited: false })
  const answer = later<never>()
  answerTo('/api/party/favorite/7', () => answer.promise)
  const saving = guest.toggleFavourite()
  expect(page.party.value?.is_favorited).toBe(true)
  answer.resolve(Promise.reject({ status: 400, detail: 'Too many favorites' }) as never)
  await saving
  expect(page.party.value?.is_favorited).toBe(false)
  expect(said).toEqual(['Too many favorites'])
})

test('an announcement whose answer got lost is not sent again, nor lost when it was refused', async () => {
  const party: Partial<Party> = { party_id: 7, is_host: true, broadcasts_used: 1 }
  const { page } = await pageOf(party)
  const { text, left, send } = run(() => useBroadcast(page))
  text.value = ' Bring a pencil '
  answerTo('/api/party/broadcast', () => {
    throw { status: 422, detail: 'No links, please' }
  })
  await send()
  expect([text.value, left.value]).toEqual([' Bring a pencil ', 2])
  answerTo('/api/party/broadcast', () => {
    party.broadcasts_used = 2
    throw LOST
  })
  await send()
  expect([text.value, left.value]).toEqual(['', 1])
  expect(said).toEqual(['No links, please', 'Sent to your guests'])
})

test('a page keeps its party through a bad day, but not one that was taken away', async () => {
  const { page } = await pageOf({ party_id: 7, address: '5 Broome Street' })
  const seen: unknown[] = []
  for (const failure of [LOST, { status: 500 }, { status: 404 }]) {
    api.post.mockRejectedValue(failure)
    await page.load()
    seen.push([page.state.value, page.party.value?.address])
  }
  expect(seen).toEqual([
    ['ready', '5 Broome Street'],
    ['ready', '5 Broome Street'],
    ['missing', undefined],
  ])
})

/*
 * Plays a guest's side against a mocked service: asking to join, the entry gift, leaving, check-in
 * and directions. Most tests start from `page`, which puts party 1 in the list and opens it, then
 * answers the guest's step and the reading of details separately. That split lets a test lose the
 * answer and still have the party tell what happened. Toasts, requests made and the stored party
 * are compared afterwards.
 */
import { expect, test, vi } from 'vitest'
import { changeParty, nearby, partyOf } from '#core/parties/own-parties.ts'
import { openPartyModal } from '../detail/open.ts'
import { state } from '../state.ts'
import { found, openPage, party, refusal } from '../test-page.ts'
import { doCheckin } from './check-in.ts'
import { getDirections, hasDirections } from './directions.ts'
import { confirmLeaveParty, payEntryGift, requestToJoinParty } from './join.ts'

const lost = new TypeError('Failed to fetch')
const gift = { virtual_item_id: 3, emoji: '☕', name: 'Coffee', price_cents: 300 }

/** `party` is what the service tells of the party after the request. */
const page = (answer: unknown, details: unknown = 500) => {
  // Details are matched first and have their own reply. The guest's steps share `answer`, and any
  // other path gets an empty object.
  const opened = openPage(({ path }) => {
    if (path === '/api/party/details') return details
    return /join-request|pay-entry|leave|checkin/.test(path) ? answer : {}
  })
  found(party(1, { required_gift_item: gift }))
  openPartyModal(party(1, { required_gift_item: gift }))
  return opened
}
const shown = (id = 1) => partyOf(id).value.value!
const inList = () => nearby.value.value!.parties[0]!
/**
 * Read from the list entry and from the party's own record, so that a change reaching only one of
 * them fails the test.
 */
const statuses = () =>
  [inList(), shown()].map(one => [one.join_request_status, one.user_request_status, one.user_entry_gift_paid])

const SENT = 'Join request sent! The host will review your request.'
const UNCLEAR = 'No answer yet, so it may have gone through. Check before you try again.'
// With details at 500, the new status can come only from the answer itself. In 'a lost yes' the
// details say pending, which counts as success; in 'silence' they are lost as well, so nothing
// changes and the toast says that it is unclear.
test.each([
  ['a place', { request: { status: 'pending' } }, 500, 'pending', undefined, SENT],
  ['a gift that went along', { request: { status: 'pending', gift_sent: true } }, 500, 'pending', true, SENT],
  [
    'a full party',
    { request: { status: 'waitlist' } },
    500,
    'waitlist',
    undefined,
    'Party is full. You are on the waitlist.',
  ],
  [
    'an invitation',
    { request: { status: 'approved' } },
    500,
    'approved',
    undefined,
    'You are on the guest list.',
  ],
  ['no words', 500, 500, undefined, undefined, 'Failed to send request'],
  ['a refusal', refusal(409, 'This party is over.'), 500, undefined, undefined, 'This party is over.'],
  ['a lost yes', lost, party(1, { user_request_status: 'pending' }), 'pending', undefined, SENT],
  ['silence', lost, lost, undefined, undefined, UNCLEAR],
])('asking to join: %s', async (_, answer, details, status, isPaid, toast) => {
  const { asked, toasts } = page(answer, details)
  // Two presses at once, of which one may reach the service: a single toast and a single request
  // are expected below.
  await Promise.all([requestToJoinParty(1), requestToJoinParty(1)])
  expect(toasts).toEqual([toast])
  expect(statuses()).toEqual([
    [status, status, isPaid],
    [status, status, isPaid],
  ])
  expect(asked.filter(({ path }) => path.endsWith('join-request'))).toMatchObject([{ body: { party_id: 1 } }])
})

test('a closed gate shows what is missing, and no failure', async () => {
  const { toasts } = page(refusal(403, { error: 'feature_gate_blocked' }))
  const open = vi.fn()
  vi.stubGlobal('GateModal', { open })
  await requestToJoinParty(1)
  // The gate may open after the request has ended, hence the waiting.
  await vi.waitFor(() =>
    expect(open).toHaveBeenCalledWith({ feature: 'join_party', resumeAction: 'join-party' }),
  )
  expect(toasts).toEqual([])
})

test('the entry gift is paid once, whatever becomes of the answer', async () => {
  vi.useFakeTimers()
  let balance = 1000
  let answer: unknown = lost
  const wallet = () => ({ balance_cents: balance, points_balance: 0 })
  const opened = openPage(({ path }) => {
    if (path === '/api/gifts/wallet') return wallet()
    if (path === '/api/party/details')
      return party(7, {
        user_request_status: 'pending',
        user_entry_gift_paid: balance < 1000,
        required_gift_item: gift,
      })
    // Whatever is neither wallet nor details counts as a payment and takes 300, even when its
    // answer is lost or a refusal.
    balance -= 300
    return answer
  })
  const { purse } = await import('#web/gifts/purse.ts')
  await purse.read()
  const asked = party(7, { user_request_status: 'pending', required_gift_item: gift })
  // Paying twice would leave 400 instead of the 700 expected below.
  const paying = [payEntryGift(asked), payEntryGift(asked)]
  // The fake clock moves only when told to, so awaiting `paying` first could hang on a timer.
  await vi.runAllTimersAsync()
  await Promise.all(paying)
  expect([balance, shown(7).user_entry_gift_paid]).toEqual([700, true])
  expect(opened.toasts).toEqual(['Entry gift sent. The host can now approve your request.'])

  answer = refusal(400, 'Add coins first.')
  // The mock takes its 300 from a refused payment too. From 1300 that leaves 1000, which is not
  // below 1000, so the details go on saying unpaid.
  balance = 1300
  changeParty(7, { user_entry_gift_paid: false })
  await purse.read()
  const refused = payEntryGift(asked)
  await vi.runAllTimersAsync()
  await refused
  expect([opened.toasts.at(-1), shown(7).user_entry_gift_paid]).toEqual(['Add coins first.', false])
  vi.useRealTimers()
})

test('nobody pays another entry gift than they have read', async () => {
  const asked = party(8, { join_request_status: 'pending', required_gift_item: gift })
  const dear = { ...gift, name: 'Diamond', price_cents: 15_000 }
  // The guest has read Coffee for 300 cents, but the details now say Diamond for 15,000, so the
  // payment must stop before its request.
  const opened = page({}, { ...asked, required_gift_item: dear })
  await payEntryGift(asked)
  expect(opened.toasts).toEqual(['The host has changed the entry gift to Diamond, $150.00.'])
  expect(opened.asked.some(({ path }) => path.endsWith('pay-entry-gift'))).toBe(false)
  // Now it stands on the button.
  expect(shown(8).required_gift_item).toEqual(dear)
  // Paying with the party as it is now stored matches the details, and this time the request goes
  // out.
  await payEntryGift(shown(8))
  expect(opened.asked.some(({ path }) => path.endsWith('pay-entry-gift'))).toBe(true)
})

test.each([
  ['meant', true, {}, ['You left the party'], null],
  ['called off', false, {}, [], 'approved'],
  ['refused', true, refusal(409, 'Too late.'), ['Too late.'], 'approved'],
  ['unheard of', true, lost, [UNCLEAR], 'approved'],
])('leaving that is %s', async (_, isMeant, answer, toasts, status) => {
  // The details are lost in every case, so a lost answer to leaving cannot be cleared up and the
  // guest stays approved.
  const opened = page(answer, lost)
  const show = vi.fn(() => (isMeant ? Promise.resolve(true) : Promise.reject(false)))
  vi.stubGlobal('DialogUtils', { show })
  changeParty(1, { user_request_status: 'approved', party_title: 'Soup' })
  await confirmLeaveParty(shown())
  // The dialog takes the text before the title, the other way round from `isSure`.
  expect(show.mock.calls[0]).toEqual([
    'Leave "Soup"? Your spot may be given to someone on the waitlist.',
    'Leave Party',
    'warning',
    { showCancel: true, confirmText: 'Leave Party', cancelText: 'Cancel' },
  ])
  expect([opened.toasts, state.openParty === 1]).toEqual([toasts, status !== null])
  expect(inList().user_request_status).toBe(status)
})

const here = { coords: { latitude: 40.7, longitude: -74 } }
// A reply with `success: false` is a failure although it arrived, and its `detail` becomes the
// toast. Codes 1 and 3 are the browser's own errors for a denied permission and a timeout.
test.each([
  ['', here, { success: true, checkin_count: 12 }, 'Checked in! 12 guests checked in'],
  ['too far away', here, { success: false, detail: 'You are 9 miles away.' }, 'You are 9 miles away.'],
  ['refused', here, 500, 'Check-in failed'],
  ['nobody may know where', { code: 1, message: 'denied' }, {}, 'Location access denied'],
  ['nobody knows where', { code: 3, message: 'Timeout expired' }, {}, 'Could not check in'],
])('check-in %s', async (_, position, answer, toast) => {
  const { toasts } = page(answer)
  // Having `coords` or not decides which callback gets the position.
  const getCurrentPosition = (found: PositionCallback, failed: PositionErrorCallback) =>
    'coords' in position ? found(position as never) : failed(position as never)
  // The stub replaces the whole navigator, so `onLine` has to be given too or it would be
  // undefined.
  vi.stubGlobal('navigator', { onLine: true, geolocation: { getCurrentPosition } })
  await doCheckin(shown())
  expect(toasts).toEqual([toast])
  expect(!!shown().user_checked_in).toBe(toast.startsWith('Checked in'))
})

test('the way to a party', () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  const there = party(1, { latitude: 40.7, longitude: -74, address: '9 Cherry Street' })
  // Coordinates alone are not enough: without an address there are no directions.
  expect([hasDirections(there), hasDirections({ ...there, address: null })]).toEqual([true, false])
  // The order matters below: the first call gives the general map link, the second the one for
  // Apple devices.
  for (const userAgent of ['Linux', 'iPhone']) {
    vi.stubGlobal('navigator', { userAgent })
    getDirections(there)
  }
  const [first, second] = open.mock.calls.map(([address]) => new URL(String(address)))
  // `searchParams` undoes the escaping, so the comma and the spaces can be compared as written.
  expect([first!.pathname, Object.fromEntries(first!.searchParams)]).toEqual([
    '/maps/dir/',
    { api: '1', destination: '40.7,-74', destination_place_id: '9 Cherry Street' },
  ])
  expect(Object.fromEntries(second!.searchParams)).toEqual({ daddr: '40.7,-74' })
})

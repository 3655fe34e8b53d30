/*
 * Mounts the short profile, the date sheet and the report sheet with `ApiUtils` and `ToastUtils`
 * stubbed, and checks what reaches the backend, the toast and the host. The helpers look for
 * `.bottom-sheet` in the whole document, not in the mounted wrapper. Time is fake and stands still
 * until a test moves it, so each test waits with `settled` after mounting before it looks for a
 * button and presses it.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { DiscoveryUserCard } from '#core/records/discovery.ts'
import { resetSheets } from '#ui/sheets.ts'
import ReportSheet from '../safety/ReportSheet.vue'
import ProfileDetailSheet from './ProfileDetailSheet.vue'
import ScheduleDateSheet from './ScheduleDateSheet.vue'

const api = { get: vi.fn(), post: vi.fn() }
const said: string[] = []
beforeEach(() => {
  // The odd 30 seconds matter: the date test expects the field's earliest time without them.
  vi.useFakeTimers({ now: new Date('2025-06-02T14:10:30') })
  resetSheets()
  said.length = 0
  vi.stubGlobal('ApiUtils', api)
  vi.stubGlobal('ToastUtils', { show: (text: string) => said.push(text) })
  // The reply for a profile unless a test sets another: this 7 comes back as `receiver_id` of the
  // invitation.
  api.get.mockReset().mockResolvedValue({ user_id: 7 })
  api.post.mockReset().mockResolvedValue({})
})
afterEach(() => {
  // No test unmounts its sheet. Left in the document, it would be the first that `text` and
  // `control` find in the next test.
  document.body.innerHTML = ''
  vi.useRealTimers()
})

const settled = () => vi.advanceTimersByTimeAsync(400)
const controls = () => [...document.querySelectorAll<HTMLButtonElement>('.bottom-sheet button')]
/**
 * The label goes before the text, part of the name is enough, and the first button that fits wins.
 */
const control = (name: string) =>
  controls().find(button => (button.getAttribute('aria-label') || button.textContent).includes(name))
const text = () => document.querySelector('.bottom-sheet')?.textContent ?? ''
/**
 * Where no button has the name, the click throws, so a missing button fails the test at that
 * place.
 */
async function press(name: string) {
  control(name)!.click()
  await flushPromises()
}

// Each row holds what somebody allows, the names of the message and call buttons, and the event
// that the message button emits.
test.each<[string, DiscoveryUserCard, string, string, string]>([
  ['who says nothing', {}, 'Send Message', 'Call', 'message'],
  [
    'who wants a match',
    { allow_direct_message: false, allow_direct_call: false },
    'Match first to message',
    'Match first to call',
    'matchFirst',
  ],
  [
    'who asks a gift',
    { call_gift_min_cents: 500, allow_direct_call: false },
    'Send Message',
    'Gift to Call 🎁',
    'message',
  ],
])('somebody %s can be reached accordingly', async (_, user, message, call, event) => {
  const sheet = mount(ProfileDetailSheet, { props: { user } })
  await settled()
  await press(message)
  expect(sheet.emitted(event)).toEqual([[user]])
  await press('More actions')
  expect(
    controls()
      .filter(button => button.getAttribute('role') === 'menuitem')
      .map(({ textContent }) => textContent),
  ).toEqual([expect.stringContaining(call), expect.stringContaining('Report')])
  await press(call)
  // With `matchFirst`, both buttons emit the same event, so the last emission is the one of the
  // call. The gift row has direct calls closed and still expects `call`: 500 cents open that way.
  expect(sheet.emitted(event === 'matchFirst' ? event : 'call')?.at(-1)).toEqual([user])
  expect(control('More actions')!.getAttribute('aria-expanded')).toBe('false')
})

test('the short profile shows figures as they come, and starts anew with the next person', async () => {
  const ana = {
    nickname: 'Ana',
    gifts_received_count: 1,
    reputation_score: 130,
    is_match: true,
    has_liked: true,
  }
  const sheet = mount(ProfileDetailSheet, { props: { user: ana as DiscoveryUserCard | null } })
  await settled()
  expect(text()).toContain('1 flower')
  expect(text()).toContain('130')
  expect(control('Matched')!.disabled).toBe(true)
  await press('More actions')
  // Ben arrives while Ana's menu is open. It has to close with her, or a tap meant for one person
  // would land on the other.
  await sheet.setProps({ user: { nickname: 'Ben', has_pending_invitation: true }, showScheduleDate: true })
  expect(control('Report')).toBeUndefined()
  await press('More actions')
  expect(control('Already invited')!.disabled).toBe(true)
  // On its way out it still shows who was there.
  await sheet.setProps({ user: null })
  expect(text()).toContain('Ben')
  await settled()
  expect(text()).toBe('')
})

test('a date is asked for once, with a time that suits both, and the host hears of it in order', async () => {
  const heard: string[] = []
  // The slot ends in 30 seconds, but the invitation below carries 18:45:00: the field keeps
  // minutes only.
  const slot = { datetime: new Date('2025-06-03T18:45:30').toISOString(), label: 'Tuesday' }
  // The slash in `a/b` has to arrive as `%2F`. Other paths get the profile, whose `user_id` the
  // invitation needs.
  api.get.mockImplementation(async (path: string) =>
    path === '/api/schedule/mutual-availability/a%2Fb' ? { found: true, slots: [slot] } : { user_id: 7 },
  )
  mount(ScheduleDateSheet, {
    props: {
      user: { profile_secure_id: 'a/b', nickname: 'Ana' },
      onSent: () => heard.push('sent'),
      onClose: () => heard.push('close'),
    },
  })
  await settled()
  const field = (selector: string) => document.querySelector<HTMLInputElement>(`.bottom-sheet ${selector}`)!
  // 14:10:30 and one hour, cut to the minute, gives 15:10.
  expect(field('[type=datetime-local]').min).toBe('2025-06-02T15:10')
  // With nothing filled in, the time is asked for first. Once Tuesday is chosen, the same button
  // asks for the place.
  await press('Send Invite')
  await press('Find Mutual Times')
  await press('Tuesday')
  await press('Send Invite')
  expect(said).toEqual(['Please pick a date and time', 'Please enter a location'])
  // Setting the value alone tells Vue nothing; the `input` event does. The spaces around the name
  // must be gone in the request, where the name also serves as the address.
  field('[type=text]').value = ' Café '
  field('[type=text]').dispatchEvent(new Event('input'))
  // Both clicks happen before Vue can redraw, so a disabled button couldn't stop the second.
  // Still, one request is expected.
  control('Send Invite')!.click()
  await press('Send Invite')
  expect(api.post.mock.calls).toEqual([
    [
      '/api/schedule/invitations',
      {
        receiver_id: 7,
        proposed_datetimes: [new Date('2025-06-03T18:45:00').toISOString()],
        locations: [{ name: 'Café', address: 'Café' }],
        message: null,
      },
      { now: true },
    ],
  ])
  // The invitation is sent, but the host hears nothing until the sheet has had its time to go.
  expect(heard).toEqual([])
  await settled()
  expect(heard).toEqual(['sent', 'close'])
})

test('somebody who was invited already is not asked again', async () => {
  mount(ScheduleDateSheet, { props: { user: { nickname: 'Ana', has_pending_invitation: true } } })
  await settled()
  expect(text()).toContain('You already have a pending invitation to Ana.')
  expect([control('Send Invite'), control('Find Mutual Times')]).toEqual([undefined, undefined])
})

// 100 characters are still shown, 101 are not, and neither is a detail that isn't text.
test.each([
  ['x'.repeat(100), 'x'.repeat(100)],
  ['x'.repeat(101), 'Failed to submit report'],
  [{ error: 'other' }, 'Failed to submit report'],
])('a refused report says why, if that is short, and can be sent again', async (detail, line) => {
  const sheet = mount(ReportSheet, { props: { userId: '5', profileSecureId: 'abc' } })
  await settled()
  // What has just appeared takes no tap.
  vi.advanceTimersByTime(500)
  await press('No-Show')
  // Refuses one request only; the second press gets the empty reply from `beforeEach`.
  api.post.mockRejectedValueOnce(Object.assign(new Error('Request failed'), { detail, rawDetail: detail }))
  await press('Submit Report')
  expect(said).toEqual([line])
  await press('Submit Report')
  const report = { report_type: 'NoShow', description: null, evidence_urls: null, reported_user_id: 5 }
  expect(api.post.mock.lastCall).toEqual(['/api/trust/report', report, { now: true }])
  await settled()
  // The keys stand in the order of first emission, so this checks that `submitted` comes before
  // `close`.
  expect(Object.keys(sheet.emitted())).toEqual(['submitted', 'close'])
})

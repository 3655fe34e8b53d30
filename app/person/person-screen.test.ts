/*
 * Tests the call, the roses and the date invitation of a profile against fake calls, backend,
 * socket and toasts. The call cases run `usePersonCall` alone in an effect scope and collect what
 * came of it; the others mount a sheet and press its real buttons.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { UNSEEN } from '#core/page/deaf-at-first.ts'
import type { PublicProfile } from '#core/records/people.ts'
import AskOutSheet from './AskOutSheet.vue'
import RoseSheet from './RoseSheet.vue'
import { usePersonCall } from './usePersonCall.ts'

const initiateCall = vi.fn()
const callState = ref('idle')
// Vitest moves this above the imports. It works because `callState` and `initiateCall` are read
// only when `useCall` is called, not when the mock is made.
vi.mock('../calls/useCall.ts', () => ({ useCall: () => ({ callState, initiateCall }) }))

const post = vi.fn()
/** What the service asks for before a call. */
let wanted: string | null
/**
 * Texts of all toasts, emptied in place before each test since the stub pushes into this same
 * array.
 */
const said: string[] = []
beforeEach(() => {
  document.body.innerHTML = ''
  said.length = 0
  callState.value = 'idle'
  wanted = 'gift_required'
  initiateCall.mockReset()
  post.mockReset().mockResolvedValue({})
  vi.stubGlobal('ApiUtils', { post, get: async () => ({ reason: wanted }) })
  vi.stubGlobal('GlobalSocketManager', { socket: { connected: true } })
  vi.stubGlobal('ToastUtils', { show: (text: string) => said.push(text) })
})

/**
 * Gives undefined when no button has the words, in spite of the `!`.
 */
const control = (words: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent?.includes(words))!

// `wanted` stays "gift_required" for these cases. An outcome other than "call", "gate" or "gift"
// is the text of a toast.
test.each([
  ['who takes calls is called', { allow_direct_call: true }, 'idle', 'call'],
  ['during another call, nobody is', { allow_direct_call: true }, 'connected', 'You are already in a call'],
  ['nor is a gift taken for it', { call_gift_min_cents: 500 }, 'connected', 'You are already in a call'],
  ['who wants a match first says so', { allow_direct_call: false }, 'idle', 'gate'],
  ['who says nothing wants a match first', {}, 'idle', 'gate'],
  ['a gift opens the way past a closed door', { call_gift_min_cents: 500 }, 'idle', 'gift'],
])('%s', async (_, ways, state, outcome) => {
  callState.value = state
  const person = { user_id: 7, nick_name: 'Cleo', ...ways } as PublicProfile
  const { call, isGateOpen, isGiftOpen } = effectScope().run(() => usePersonCall(() => person, 'c1'))!
  await call('audio')
  const happened = [
    ...said,
    ...(isGateOpen.value ? ['gate'] : []),
    ...(isGiftOpen.value ? ['gift'] : []),
    ...initiateCall.mock.calls.map(() => 'call'),
  ]
  // Exactly one thing may happen, so a toast together with an open sheet fails too.
  expect(happened).toEqual([outcome])
  if (outcome === 'call')
    expect(initiateCall).toHaveBeenCalledWith(7, 'audio', { name: 'Cleo', avatar: '', profileSecureId: 'c1' })
})

// The person asks for a gift in all of these, yet the gift sheet must stay closed: the backend's
// reason or the lost connection decides.
test.each([
  ['a gift that was paid for a call that never came about still counts', null, true, 'call'],
  ['a gift opens nothing for whoever wants a match', 'match_required', true, 'gate'],
  [
    'no gift is asked for while nobody can be called',
    'gift_required',
    false,
    'Not connected. Please wait...',
  ],
])('%s', async (_, reason, connected, outcome) => {
  wanted = reason
  vi.stubGlobal('GlobalSocketManager', { socket: { connected } })
  const person = { user_id: 7, call_gift_min_cents: 500 } as PublicProfile
  const { call, isGateOpen, isGiftOpen } = effectScope().run(() => usePersonCall(() => person, 'c1'))!
  await call('audio')
  const happened = [
    ...said,
    ...(isGateOpen.value ? ['gate'] : []),
    ...initiateCall.mock.calls.map(() => 'call'),
  ]
  expect([happened, isGiftOpen.value]).toEqual([[outcome], false])
})

test('roses are paid once, however often their button is pressed, and the choice stays for the next time', async () => {
  // Only `setTimeout` stands still, so promises and `flushPromises` go on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const sheet = mount(RoseSheet, {
    props: { visible: true, recipientSecureId: 'c1' },
    attachTo: document.body,
  })
  control('10').click()
  await flushPromises()
  expect(document.body.textContent).toContain('1 free!')
  const send = control('Send Bouquet (90 coins)')
  // A tap that comes as soon as it appears was meant for what was there before.
  send.click()
  await flushPromises()
  expect(post).not.toHaveBeenCalled()
  vi.advanceTimersByTime(UNSEEN)
  // Both clicks come before the first payment is answered, and the count further down allows one
  // request.
  send.click()
  send.click()
  await flushPromises()
  // The sheet only asks to be closed; the test plays the parent and sets the prop itself.
  expect(sheet.emitted('update:visible')).toEqual([[false]])
  await sheet.setProps({ visible: false })
  // Sliding out, it is still there for a quick finger.
  send.disabled = false
  // A disabled button ignores `click()`, so the attribute was cleared by hand: one payment has to
  // hold even without it.
  send.click()
  await flushPromises()
  expect(post).toHaveBeenCalledTimes(1)
  expect(said).toEqual(['Bouquet sent!'])
  await sheet.setProps({ visible: true })
  // The price on the button shows that the ten roses are still chosen after reopening.
  expect(control('Send Bouquet (90 coins)')).toBeDefined()
  vi.useRealTimers()
})

test('the late answer to an invitation leaves the next one alone', async () => {
  let answer = (_: unknown) => {}
  post.mockReturnValue(new Promise(resolve => (answer = resolve)))
  const person = { user_id: 7, nick_name: 'Cleo' } as PublicProfile
  const sheet = mount(AskOutSheet, { props: { person, modelValue: false } })
  await sheet.setProps({ modelValue: true })
  const fill = (selector: string, value: string) => {
    const field = document.querySelector<HTMLInputElement>(selector)!
    field.value = value
    // Setting `value` from a script fires no event, so the form would not notice the text.
    field.dispatchEvent(new Event('input'))
  }
  fill('[type=datetime-local]', '2035-06-02T19:30')
  fill('[type=text]', 'Café')
  control('Send Invitation').click()
  await flushPromises()
  await sheet.setProps({ modelValue: false })
  await sheet.setProps({ modelValue: true })
  // The first invitation is answered only now, when the sheet has been closed and opened again.
  answer({})
  await flushPromises()
  expect(said).toEqual(['Date invitation sent to Cleo'])
  // The toast still comes, but a request to close would have shut the newly opened sheet.
  expect(sheet.emitted('update:modelValue')).toBeUndefined()

  // A gate leads away from the profile, and back to the same words.
  const rawDetail = { error: 'feature_gate_blocked', gate: 'schedule_date' }
  post.mockRejectedValue({ status: 403, rawDetail })
  fill('[type=datetime-local]', '2035-06-02T19:30')
  fill('[type=text]', 'Pier')
  control('Send Invitation').click()
  await flushPromises()
  // The sheet is gone altogether, so the words have to be kept outside the component.
  sheet.unmount()
  const again = mount(AskOutSheet, { props: { person, modelValue: false } })
  // Mounted closed, the new sheet asks by itself to be opened because a wish is held for this
  // person.
  expect(again.emitted('update:modelValue')).toEqual([[true]])
  await again.setProps({ modelValue: true })
  expect(document.querySelector<HTMLInputElement>('[type=text]')!.value).toBe('Pier')
})

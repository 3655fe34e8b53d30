/*
 * Checks the verdict modal together with the state behind it, from `show` until the verdict is
 * null again. The tests mount the modal through `shown`, press its buttons or move the fake clock,
 * then read the text, the shared verdict or the mocked router and toast. The verdict lives at
 * module level and outlasts a test, so each begins by ending the session, which dismisses it.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { VerificationResult } from '#core/records/verification.ts'
import { useVerificationResult } from './useVerificationResult.ts'
import VerificationResultModal from './VerificationResultModal.vue'

const push = vi.fn()
const currentRoute = ref({ meta: { navLevel: 'tab' } })
// Vitest hoists this above the imports. It works because `push` and `currentRoute` are read only
// when `useRouter` is called, not when the factory runs.
vi.mock('vue-router', () => ({ useRouter: () => ({ push, currentRoute }) }))
const post = vi.fn()
const toast = vi.fn()
beforeEach(() => {
  vi.useFakeTimers()
  tellSessionEnded()
  push.mockReset()
  toast.mockReset()
  vi.stubGlobal('ApiUtils', { post })
  vi.stubGlobal('ToastUtils', { show: toast })
})
afterEach(() => void vi.useRealTimers())

const { show, verificationResult } = useVerificationResult()
async function shown(verdict: Partial<VerificationResult>, screenReaderActive = ref(false)) {
  const modal = mount(VerificationResultModal, {
    global: { provide: { screenReaderActive }, stubs: { teleport: true } },
  })
  show({ result: 'rejected', type: 'gov_id', ...verdict })
  await nextTick()
  return modal
}

// A given `retryable` wins over the words of the reason: 'too blurry' with false offers just 'Try
// Again'. Without it the reason is searched in lower case, so 'Document EXPIRED' counts, and a
// missing reason finds nothing.
it.each([
  [{ rejection_reason: 'Document EXPIRED' }, 'Retake ID Photo'],
  [{ rejection_reason: 'too blurry', retryable: false }, 'Try Again'],
  [{ rejection_reason: 'Name differs', retryable: true }, 'Retake ID Photo'],
  [{}, 'Try Again'],
  [{ result: 'approved' }, 'View Trust Center'],
])('%j offers "%s"', async (verdict, button) => {
  const modal = await shown(verdict)
  expect(modal.get('.foot button').text()).toContain(button)
  modal.unmount()
})

it('tells of points and tier only when they changed', async () => {
  const score = { old_score: 52, new_score: 67, tier: 'established' } as const
  const modal = await shown({ result: 'approved', ...score, delta: 15, tier_crossed: true })
  expect(modal.text()).toMatch(/52 →\s*67\s*\+15 points\s*You've reached Established tier/)
  // With `delta` 0 and no tier crossed both parts are null; the exact match proves that nothing of
  // 52, 67 or the tier remains.
  show({ result: 'approved', type: 'liveness', ...score, delta: 0, tier_crossed: false })
  await nextTick()
  expect(modal.get('.content').text()).toBe('✓Liveness Verified!Your verification is confirmed.')
  modal.unmount()
})

it('waits, with its full time, until somebody has come through the first steps', async () => {
  currentRoute.value = { meta: { navLevel: 'onboarding' } }
  const modal = await shown({ result: 'approved' })
  // Far beyond the eight seconds that a visible verdict lasts: its time must not run while it is
  // held back.
  await vi.advanceTimersByTimeAsync(20_000)
  expect(modal.text()).toBe('')
  currentRoute.value = { meta: { navLevel: 'tab' } }
  await nextTick()
  expect(modal.text()).toContain('Identity Verified!')
  modal.unmount()
})

it('goes after eight seconds; a newer one has its full time', async () => {
  const modal = await shown({})
  vi.advanceTimersByTime(7900)
  show({ result: 'approved', type: 'liveness' })
  await nextTick()
  // Now 15.8 seconds after the first verdict but 7.9 after the second. A timer left over from the
  // first would have cleared it 100 ms into the second.
  vi.advanceTimersByTime(7900)
  expect(verificationResult.value).not.toBeNull()
  vi.advanceTimersByTime(100)
  expect(verificationResult.value).toBeNull()
  modal.unmount()
})

it('stays for as long as somebody listens to it', async () => {
  const modal = await shown({}, ref(true))
  vi.advanceTimersByTime(60_000)
  expect(verificationResult.value).not.toBeNull()
  modal.unmount()
})

it('waits for the reset, and leads to the photo only if nobody closed it', async () => {
  let answer = () => {}
  post.mockImplementation(() => new Promise<void>(resolve => (answer = resolve)))
  for (const closed of [false, true]) {
    const modal = await shown({ retryable: true })
    await modal.get('.foot button').trigger('click')
    expect(modal.get('.foot button').text()).toContain('Resetting')
    // A minute, so that the usual eight seconds would long have closed the modal if the pending
    // reset didn't hold it.
    vi.advanceTimersByTime(60_000)
    if (closed) await modal.get('[aria-label=Dismiss]').trigger('click')
    answer()
    await vi.advanceTimersByTimeAsync(0)
    expect(verificationResult.value).toBeNull()
    modal.unmount()
  }
  // One call for two rounds: the round that was closed by hand adds none.
  expect(push.mock.calls).toEqual([['/verify/identity']])
})

it('tells nobody else of a reset that was refused after the sign-out', async () => {
  let refuse = (_: unknown) => {}
  post.mockImplementation(() => new Promise((_, reject) => (refuse = reject)))
  const modal = await shown({ retryable: true })
  await modal.get('.foot button').trigger('click')
  // Signing out dismisses the verdict while the request is still open, so the 429 comes when
  // nobody is left to tell.
  tellSessionEnded()
  refuse({ status: 429 })
  await vi.advanceTimersByTimeAsync(0)
  expect(toast).not.toHaveBeenCalled()
  modal.unmount()
})

// A 429 is told in the backend's words if `rawDetail` carries a message, and in a fixed sentence
// otherwise; a 500 closes the modal without a toast.
it.each([
  [{ status: 429, rawDetail: { message: 'Third one today.' } }, ['Third one today.']],
  [{ status: 429, rawDetail: 'Too many' }, ['Retry limit reached. Please try again tomorrow.']],
  [{ status: 500 }, []],
])('a reset refused with %j closes it and says %j', async (error, said) => {
  post.mockRejectedValue(error)
  const modal = await shown({ retryable: true })
  await modal.get('.foot button').trigger('click')
  await vi.advanceTimersByTimeAsync(0)
  expect(verificationResult.value).toBeNull()
  expect(toast.mock.calls.map(call => call[0])).toEqual(said)
  modal.unmount()
})

/*
 * Drives the shared feature gates with replies that each test releases by hand, so it can choose
 * which answer arrives first. The gates live as long as the module, so ending the session before
 * each test is what gives it an empty start. Fake timers also hold the clock by which an answer's
 * age is measured.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { refusedGate, useFeatureGates } from './useFeatureGates.ts'

const gates = useFeatureGates()
const get = vi.fn()
/** Answers the questions in any order. */
const answers: ((reply: unknown) => void)[] = []
const status = (can_like: boolean, missing: string[] = []) => ({
  gates: { can_like },
  requirements: { like: { missing: missing.map(key => ({ key, label: `Label of ${key}`, action: 'x' })) } },
})

beforeEach(() => {
  // Also raises the generation, so a question left open by an earlier test can't write its answer
  // into this one.
  tellSessionEnded()
  answers.length = 0
  get.mockReset().mockImplementation(() => new Promise(resolve => answers.push(resolve)))
  vi.stubGlobal('ApiUtils', { get })
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

/**
 * Waits for the resolver because the request may reach `get` some ticks after `refresh` is called.
 */
async function load(reply: unknown) {
  const asked = gates.refresh(true)
  await vi.waitFor(() => expect(answers).not.toHaveLength(0))
  answers.pop()!(reply)
  await asked
}

it('is closed until it is known, and keeps what it knows when the backend fails', async () => {
  expect([gates.canLike.value, gates.loaded.value, gates.profileCompletenessPct.value]).toEqual([
    false,
    false,
    0,
  ])
  // Without an answer nothing is known to be missing, so each usual row counts as done. Only
  // `loaded` tells this from a finished checklist.
  expect(gates.allRequirementsFor('like').every(row => row.completed)).toBe(true)
  await load(status(true))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  get.mockRejectedValueOnce(new Error('offline'))
  await gates.refresh(true)
  expect([gates.canLike.value, gates.canGoLive.value, gates.loaded.value, gates.loading.value]).toEqual([
    true,
    false,
    true,
    false,
  ])
})

it('asks again after thirty seconds, and never twice at once unless it must', async () => {
  await load(status(true))
  // An answer is fresh for less than 30,000 ms: at 29,999 nothing is asked, one more millisecond
  // makes it stale.
  vi.advanceTimersByTime(29_999)
  await gates.refresh()
  expect(get).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(1)
  // The first call asks, the second finds it loading and returns, the forced third asks
  // regardless: two questions in all.
  void gates.refresh()
  void gates.refresh()
  void gates.refresh(true)
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  // Only the answer to the latest question counts, whichever comes first.
  answers[0]!(status(false))
  await vi.advanceTimersByTimeAsync(0)
  // The older answer is dropped, and `loading` stays on for the one still open.
  expect([gates.canLike.value, gates.loading.value]).toEqual([true, true])
  answers[1]!(status(false))
  await vi.advanceTimersByTimeAsync(0)
  expect([gates.canLike.value, gates.loading.value]).toEqual([false, false])
})

it('gives the next person nothing of the one before', async () => {
  const asked = gates.refresh()
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  tellSessionEnded()
  expect(gates.loading.value).toBe(false)
  answers[0]!(status(true))
  await asked
  expect(gates.loaded.value).toBe(false)
})

it('lists first what only the backend asks for, in the app’s own words where it has some', async () => {
  // The phone and age keys aren't among the usual ones for `like`, so they lead in the backend's
  // order; the email key keeps its usual place.
  await load(status(false, ['age_verified', 'phone_verified', 'email_verified']))
  expect(gates.allRequirementsFor('like').map(row => [row.label, row.action, row.completed])).toEqual([
    ['Confirm your age (18+)', 'profile', false],
    ['Label of phone_verified', null, false],
    ['Email verified', 'verify-email', false],
    ['Profile photo', 'profile', true],
    ['Profile 30% complete', 'profile', true],
  ])
  expect(gates.allRequirementsFor('toString')).toEqual([])
})

it('forgets that a feature was open when the backend refuses it, but not what a closed one lacks', async () => {
  await load(status(true))
  // A plain text as detail carries no gate error, so this 403 leaves the gates as they were.
  expect(refusedGate({ status: 403, rawDetail: 'Blocked' }, 'like')).toBeNull()
  expect(gates.canLike.value).toBe(true)
  const refused = (gate?: string) =>
    refusedGate({ status: 403, rawDetail: { error: 'feature_gate_blocked', gate } }, 'like')
  // `message` was closed already, so its refusal is no news and the status stays. Without a named
  // gate the action `like` is taken, which was open, so the status is thrown away.
  expect([refused('message'), gates.loaded.value]).toEqual(['message', true])
  expect([refused(), gates.loaded.value]).toEqual(['like', false])
})

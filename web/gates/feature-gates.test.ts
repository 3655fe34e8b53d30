/*
 * Tests the feature gates against a faked backend and clock: what is open by default, how long an
 * answer serves, and what a failure or the end of a session does to it. The last test adds the
 * modal, which listens for each status that is read.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { FeatureGatesModule } from '#core/globals/gates.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'

/**
 * The label repeats the key, so a test that reads labels from here would prove nothing about the
 * site's own wording.
 */
const missing = (...keys: string[]) => ({ missing: keys.map(key => ({ key, label: key, action: '' })) })
const status = {
  gates: { can_like: false, can_message: null },
  requirements: { like: missing('need_1_photo', 'shoe_size') },
  profile_completeness: { total_pct: 40 },
}
const backend = vi.fn(async () => new Response(JSON.stringify(status)))
let gates: FeatureGatesModule

beforeEach(async () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'debug').mockReturnValue()
  // The module keeps its status and running request between calls; only a fresh import gives each
  // test an empty one.
  vi.resetModules()
  backend.mockClear()
  vi.stubGlobal('fetch', backend)
  localStorage.setItem('jwt', 'token')
  await import('./feature-gates.ts')
  gates = window.FeatureGates!
})
/**
 * Moves the clock alone; timers that are due don't run.
 */
const wait = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)

test('everything is open until a status says otherwise; without a session nobody is asked', async () => {
  localStorage.clear()
  await gates.ensureLoaded()
  expect(backend).not.toHaveBeenCalled()
  expect([gates.canDo('like'), gates.allRequirementsFor('like'), gates.profileCompletenessPct]).toEqual([
    true,
    [],
    0,
  ])
})

test('a loaded status closes gates and fills the checklist in its own order', async () => {
  await gates.ensureLoaded()
  // Only an explicit false closes a gate: can_message is null and can_go_live is absent, and both
  // count as open.
  expect([gates.canDo('like'), gates.canDo('message'), gates.canDo('go_live')]).toEqual([false, true, true])
  expect(gates.allRequirementsFor('like').map(({ key, completed }) => [key, completed])).toEqual([
    ['email_verified', true],
    ['need_1_photo', false],
    ['profile_30_pct', true],
  ])
  // The raw list keeps 'shoe_size', which the checklist above leaves out because it isn't among
  // the feature's own requirements.
  expect(gates.missingFor('like')).toHaveLength(2)
  expect(gates.allRequirementsFor('toString' as 'like')).toEqual([])
  expect(gates.profileCompletenessPct).toBe(40)
})

test('one request serves five minutes; a failed one keeps the old answers and is tried again', async () => {
  // The forced call joins the request that the first one started.
  await Promise.all([gates.ensureLoaded(), gates.ensureLoaded(true)])
  wait(4)
  await gates.ensureLoaded()
  expect(backend).toHaveBeenCalledTimes(1)
  // Four and two minutes make six, past the limit of five.
  wait(2)
  backend.mockResolvedValueOnce(new Response('', { status: 500 }))
  await gates.ensureLoaded()
  expect(gates.canDo('like')).toBe(false)
  backend.mockRejectedValueOnce(new Error('no network'))
  await gates.ensureLoaded()
  await gates.ensureLoaded()
  // The first load, the status 500, the lost network and the retry after it.
  expect(backend).toHaveBeenCalledTimes(4)
})

test('whoever signs in next is asked for anew, also while the last answer is on its way', async () => {
  let answer!: (reply: Response) => void
  backend.mockReturnValueOnce(
    new Promise(resolve => {
      answer = resolve
    }),
  )
  const first = gates.ensureLoaded()
  tellSessionEnded()
  const second = gates.ensureLoaded()
  // The late answer says 90 but belongs to the ended session, so the 40 of the second request has
  // to stand.
  answer(new Response(JSON.stringify({ ...status, profile_completeness: { total_pct: 90 } })))
  await Promise.all([first, second])
  expect([backend.mock.calls.length, gates.profileCompletenessPct]).toEqual([2, 40])
  tellSessionEnded()
  expect(gates.canDo('like')).toBe(true)
})

test('the modal goes when its gate opens, on whichever device the check was passed', async () => {
  // With this link in place the modal finds its sheet and adds none.
  document.head.innerHTML = '<link href="/css/gate-modal.css">'
  await import('./gate-modal.ts')
  await gates.ensureLoaded()
  window.GateModal!.open({ feature: 'like' })
  // This status still has can_like false, so the dialog must survive the event.
  await gates.refresh()
  expect(document.querySelector('[role=dialog]')).toBeTruthy()
  backend.mockResolvedValueOnce(new Response(JSON.stringify({ gates: { can_like: true } })))
  await gates.refresh()
  expect(document.querySelector('[role=dialog]')).toBeNull()
})

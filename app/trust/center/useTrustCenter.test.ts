/*
 * Takes the trust centre through three reloads against a stubbed `ApiUtils`: a failure, a full
 * answer and a partial one. The state outlives each reload, so the order of the steps matters.
 */
import { expect, test, vi } from 'vitest'
import { useTrustCenter } from './useTrustCenter.ts'

test('nobody is told a score before one is known, and a failure takes nothing away', async () => {
  const get = vi.fn().mockRejectedValue(new Error('offline'))
  vi.stubGlobal('ApiUtils', { get })
  vi.spyOn(console, 'warn').mockReturnValue()
  const { own, steps, history, failure, reload } = useTrustCenter()
  await reload()
  expect([own.value, !!failure.value]).toEqual([null, true])

  // Keyed by what follows `/api/trust/`; a path without an entry is answered with undefined.
  const replies: Record<string, unknown> = {
    'score/me': { score: 84, badges: { phone: true, gov_id_pending: true } },
    history: { history: [{ reason: 'noshow' }] },
  }
  get.mockImplementation(async (path: string) => replies[path.replace('/api/trust/', '')])
  await reload()
  expect([own.value?.score, steps.value.phone.verified, steps.value.gov_id.pending]).toEqual([84, true, true])
  expect([history.value?.length, failure.value]).toEqual([1, undefined])

  // The status has the last word on the steps.
  replies['verification-status'] = { email_verified: true }
  // An empty score leaves the earlier 84 in place, while the status, silent about the phone,
  // overrules its badge.
  replies['score/me'] = null
  await reload()
  expect([own.value?.score, steps.value.phone.verified, steps.value.email.verified]).toEqual([
    84,
    false,
    true,
  ])
})

/*
 * Posts the feedback on a party, and reads from the `/status` path below the same address whether
 * it was submitted; an empty reply counts as no.
 */
import type { PartyFeedback } from '#core/records/feedback.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../../session/useApi.ts'

const api = useApi()
const address = (party: unknown) => `/api/feedback/party/${segment(party)}`

export const sendFeedback = (party: unknown, feedback: PartyFeedback) => api.post(address(party), feedback)
export async function hasRated(party: unknown): Promise<boolean> {
  const reply = await api.get<{ submitted?: boolean } | null>(`${address(party)}/status`)
  return !!reply?.submitted
}

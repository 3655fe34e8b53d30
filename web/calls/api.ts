import type { CallPreflight } from '#core/records/calls.ts'
import { segment } from '#core/text/segment.ts'
import { jsonOf } from '#web/http/api-error.ts'
import { directRequest, PATIENCE } from '#web/http/direct.ts'

/** Whether somebody may be called now, and what they ask for first. */
export async function readPreflight(profileSecureId: string) {
  const signal = AbortSignal.timeout(PATIENCE)
  const address = `/api/calls/preflight/${segment(profileSecureId)}`
  return jsonOf<CallPreflight>(await directRequest(address, { signal }), '')
}

import { segment } from '#core/text/segment.ts'
import { directRequest } from '#web/http/direct.ts'

/** Whether somebody may be called now. */
export const fetchPreflight = (profileSecureId: string) =>
  directRequest(`/api/calls/preflight/${segment(profileSecureId)}`)

import type { CallPreflight } from '#core/records/calls.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../session/useApi.ts'

/** Whether somebody may be called now, and what they ask for first. */
export const readPreflight = (profileSecureId: string) =>
  useApi().get<CallPreflight>(`/api/calls/preflight/${segment(profileSecureId)}`)

import type { ApiErrorShape } from '../globals/session.ts'

/** Why a reminder of a challenge was refused: the other one got one a short while ago. */
export function isTooSoon(error: unknown): boolean {
  const { status, rawDetail, detail } = Object(error) as Partial<ApiErrorShape>
  const { reason } = Object(rawDetail ?? detail) as { reason?: unknown }
  return status === 429 || reason === 'nudge_cooldown'
}

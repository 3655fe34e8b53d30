import type { ApiErrorShape } from '../globals/session.ts'

const detailOf = (source: unknown): unknown => {
  const { rawDetail, detail } = (source ?? {}) as ApiErrorShape
  return rawDetail ?? detail
}

/** The wait that the backend asks for when it has had too many requests; null for every other failure. */
export function parseRateLimit(
  status: unknown,
  source: unknown,
): { retryAfterSeconds: number | null } | null {
  if (status !== 429) return null
  const detail = (detailOf(source) ?? source) as { error?: unknown; remaining_time?: unknown } | null
  if (detail?.error !== 'rate_limited') return null
  const wait = detail.remaining_time
  return { retryAfterSeconds: Number.isFinite(wait) && (wait as number) > 0 ? (wait as number) : null }
}

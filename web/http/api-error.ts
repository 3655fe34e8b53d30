import { shortText } from '#core/errors/short-text.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'

/** What `ApiUtils` raises for the failures that it recognises itself. */
export class ApiError extends Error implements ApiErrorShape {
  declare status?: number
  declare detail?: unknown
  declare rawDetail?: unknown
  declare isTimeout?: boolean
  declare isOffline?: boolean

  constructor(message: string, more: Omit<ApiErrorShape, 'name' | 'message'> = {}) {
    super(message)
    Object.assign(this, more)
  }
}

export const signInNeeded = () => new ApiError('Authentication required')

/** A text of the reply that can be shown as it stands. Lists and records never become the message. */
export function safeMessage(body: unknown, fallback: string): string {
  const { detail, message } = (body ?? {}) as Record<string, unknown>
  return shortText(detail, shortText(message, fallback))
}

/** The JSON of a good reply; a refusal becomes an error. */
export async function jsonOf<T>(reply: Response, fallback: string): Promise<T> {
  if (reply.ok) return reply.json()
  const body: unknown = await reply.json().catch(() => ({ detail: fallback }))
  const detail = (body as { detail?: unknown } | null)?.detail
  throw new ApiError(safeMessage(body, fallback), { status: reply.status, detail, rawDetail: detail })
}

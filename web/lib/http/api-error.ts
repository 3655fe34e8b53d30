import type { ApiErrorShape } from '#core/globals/session.ts'

/** Longest text of a reply that becomes an error's message, in UTF-16 units. */
const MESSAGE_LIMIT = 100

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
  const isShort = (text: unknown) => typeof text === 'string' && text && text.length <= MESSAGE_LIMIT
  return String([detail, message].find(isShort) ?? fallback)
}

/** The JSON of a good reply; a refusal becomes an error. */
export async function jsonOf<T>(reply: Response, fallback: string): Promise<T> {
  if (reply.ok) return reply.json()
  const body: unknown = await reply.json().catch(() => ({ detail: fallback }))
  const detail = (body as { detail?: unknown } | null)?.detail
  throw new ApiError(safeMessage(body, fallback), { status: reply.status, detail, rawDetail: detail })
}

import { ApiError, jsonOf } from '#web/http/api-error.ts'
import { directRequest, PATIENCE } from '#web/http/direct.ts'

/** Milliseconds for photos and videos to get there. */
const UPLOAD = 600_000

/**
 * Every request of the page. A refusal becomes an error with its `status` and `detail`, a missing answer one that
 * `isTimeout`, and what could not even be sent one that `isOffline`. What a refused session means is the caller's to say.
 */
export async function ask<Reply = unknown>(
  method: 'GET' | 'POST' | 'PUT' | 'DELETE',
  path: string,
  body?: unknown,
): Promise<Reply> {
  const isForm = body instanceof FormData
  const signal = AbortSignal.timeout(isForm ? UPLOAD : PATIENCE)
  if (!navigator.onLine) throw new ApiError('', { isOffline: true })
  try {
    const reply = await directRequest(path, {
      method,
      signal,
      // A form writes its own type, with the boundary between its parts.
      headers: isForm ? {} : { 'Content-Type': 'application/json' },
      body: isForm ? body : JSON.stringify(body),
    })
    // What was taken away may leave nothing to say.
    if (reply.ok && method === 'DELETE') return await reply.json().catch(() => null)
    return await jsonOf<Reply>(reply, 'Request failed')
  } catch (error) {
    throw signal.aborted && !(error instanceof ApiError)
      ? new ApiError('Request timed out', { isTimeout: true })
      : error
  }
}

import { within } from '#core/time/within.ts'

/** What a call ends with that got no answer in time, or that its caller gave up. */
export class TimedOut extends Error {}

/**
 * Some phones' web views ignore an abort: the call then ends by itself this many milliseconds after its limit, and
 * a late answer is dropped.
 */
const GRACE = 500

/** Fetches, waiting at most `limit` milliseconds for the head of the answer. */
export async function fetchWithin(
  limit: number,
  address: string,
  { signal, ...init }: RequestInit,
): Promise<Response> {
  const controller = new AbortController()
  const abort = () => controller.abort()
  if (signal?.aborted) abort()
  signal?.addEventListener('abort', abort)
  const timer = setTimeout(abort, limit)
  let deadline: ReturnType<typeof setTimeout> | undefined
  try {
    return await Promise.race([
      fetch(address, { ...init, signal: controller.signal }),
      new Promise<never>((_, reject) => {
        deadline = setTimeout(() => reject(new TimedOut()), limit + GRACE)
      }),
    ])
  } catch (error) {
    throw controller.signal.aborted ? new TimedOut() : error
  } finally {
    clearTimeout(timer)
    clearTimeout(deadline)
    signal?.removeEventListener('abort', abort)
  }
}

/** The JSON of an answer. It may get stuck behind its head. */
export async function jsonWithin<Body>(limit: number, reply: Response): Promise<Body> {
  const body = await within<Body>(limit, reply.json())
  if (body === undefined) throw new TimedOut()
  return body
}

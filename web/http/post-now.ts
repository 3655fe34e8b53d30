import { within } from '#core/time/within.ts'
import { ApiError, jsonOf } from './api-error.ts'
import { directPost, PATIENCE } from './direct.ts'

/** Writes something now or not at all: nobody pays later for what they have given up. */
export async function postNow<Reply>(path: string, body: object, patience = PATIENCE): Promise<Reply> {
  // Nothing has been sent then, and nobody has to ask whether it arrived.
  if (!navigator.onLine) throw new ApiError('', { isOffline: true })
  const reply = await within(
    patience,
    directPost(path, body).then(answer => jsonOf<Reply>(answer, '')),
  )
  if (reply === undefined) throw new ApiError('', { isTimeout: true })
  return reply
}

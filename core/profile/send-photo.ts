import { isUnclear } from '../errors/unclear.ts'

/** Bytes of the largest picture that the service takes. */
export const LARGEST_PICTURE = 5 * 1024 * 1024

/**
 * Sends photos, each once. Where the answer gets lost, the number of photos that the service has tells whether this one
 * has arrived: also when the same one is sent again.
 */
export function photoSender(upload: (photo: File) => Promise<unknown>, count: () => Promise<number>) {
  let unanswered: { photo: File; before: number } | undefined
  const hasArrived = async () => !!unanswered && (await count()) > unanswered.before

  return async function send(photo: File): Promise<void> {
    if (unanswered?.photo !== photo) unanswered = { photo, before: await count() }
    else if (await hasArrived()) return
    try {
      await upload(photo)
    } catch (error) {
      if (!isUnclear(error) || !(await hasArrived().catch(() => false))) throw error
    }
  }
}

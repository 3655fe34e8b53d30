import { isUnclear } from '#core/errors/unclear.ts'

/** A photo on its way to the service. */
export interface Outgoing {
  file: File
  /** Which ones were there when it was sent without an answer. */
  before?: number[] | undefined
}

/** Sends a photo, and no second copy of it when the answer got lost: `list` tells which ones are there. */
export async function sendOnce(photo: Outgoing, list: () => Promise<number[]>, send: () => Promise<unknown>) {
  const isThere = async (before: number[]) => (await list()).some(id => !before.includes(id))
  if (photo.before && (await isThere(photo.before))) return
  const before = photo.before ?? (await list())
  photo.before = before
  try {
    await send()
  } catch (failure) {
    // What was refused isn't there.
    if (!isUnclear(failure)) photo.before = undefined
    else if (await isThere(before).catch(() => false)) return
    throw failure
  }
}

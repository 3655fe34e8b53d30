/** Something that plays by itself, one thing after another. All times are ms of the page's clock. */
export interface Timed {
  next?: { at: number; run: (now: number) => void }
}

/** Takes the place of whatever was to come. */
export function after(timed: Timed, now: number, ms: number, run: (now: number) => void) {
  timed.next = { at: now + ms, run }
}

/** Lets happen what is due. */
export function advance(timed: Timed, now: number) {
  const { next } = timed
  if (!next || next.at > now) return
  timed.next = undefined
  next.run(now)
}

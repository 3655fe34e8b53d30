/**
 * Lists who was banned, why and for how long, and tells by nickname whether somebody is still out.
 * Ages are whole days counted back from the start, so no entry runs out while the backend is up.
 */
interface Sample {
  nickname: string
  reason: string
  /** Since when. */
  days: number
  /** How long; without it, for good. */
  hours?: number
  lifted?: { days: number; reason: string }
}

/** Whom administrators have kept out in the last weeks, the newest first. */
export const keptOut: Sample[] = [
  { nickname: 'javier', days: 1, hours: 72, reason: 'Sells concert tickets in every second message.' },
  { nickname: 'wanjiru', days: 3, hours: 336, reason: 'Asked three people for money for the same flight.' },
  { nickname: 'sasha', days: 9, reason: 'The photos and the words of two accounts that were banned before.' },
  {
    nickname: 'sylvie',
    days: 30,
    hours: 336,
    reason: 'The photos seem to be somebody else’s.',
    lifted: { days: 27, reason: 'Compared with the identity check: it is her.' },
  },
  { nickname: 'micah', days: 33, hours: 72, reason: 'Went on selling tickets after a warning.' },
  { nickname: 'farah', days: 41, hours: 24, reason: 'Insults after a no.' },
]

/**
 * A ban holds while its age in hours is below its length: 'javier' is out with 24 of 72, 'micah'
 * is back with 792 of 72. Without `hours` the limit is infinite, and a lifted ban never counts.
 */
export const isOutNow = (nickname: string) =>
  keptOut.some(
    ({ nickname: name, days, hours = Number.POSITIVE_INFINITY, lifted }) =>
      name === nickname && !lifted && days * 24 < hours,
  )

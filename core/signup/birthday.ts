/** Youngest age that may join. */
export const ADULT = 18
/** Nobody older is believed. */
const GREATEST_AGE = 120

export interface Birthday {
  year: number
  /** 1 to 12. */
  month: number
  day: number
}
/** Each part is empty until it is chosen. */
export type TypedBirthday = { [Part in keyof Birthday]: number | '' }

export const isWhole = (typed: TypedBirthday): typed is Birthday =>
  !!typed.year && !!typed.month && !!typed.day

/** Whole years on the day of `now`. A 29 February counts as 1 March in years that have none. */
export function ageOf({ year, month, day }: Birthday, now = new Date()): number {
  const thisYear = new Date(now.getFullYear(), month - 1, day)
  return now.getFullYear() - year - (now < thisYear ? 1 : 0)
}

/** Number of days to choose from. As long as no year is known, February has its longest form. */
export const daysIn = (month: number | '', year: number | ''): number =>
  month ? new Date(year || 2000, month, 0).getDate() : 31

/** Years in which somebody who may join can be born, the latest first. */
export const birthYears = (now = new Date()): number[] =>
  Array.from({ length: 83 }, (_, i) => now.getFullYear() - ADULT - i)

const twoDigits = (n: number) => String(n).padStart(2, '0')
/** "1990-04-07" */
export const birthdayText = ({ year, month, day }: Birthday): string =>
  `${year}-${twoDigits(month)}-${twoDigits(day)}`

export function readBirthday(text: string | null | undefined): Birthday | null {
  const parts = text?.split('-').map(Number) ?? []
  const [year, month, day] = parts
  return parts.length === 3 && year && month && day ? { year, month, day } : null
}

/** Somebody's age if they may join, else null. */
export function joiningAge(typed: TypedBirthday, now = new Date()): number | null {
  const age = isWhole(typed) ? ageOf(typed, now) : 0
  return age >= ADULT && age <= GREATEST_AGE ? age : null
}

/** The birthday that a registration left behind; nothing when it is no date, or none of somebody who may join. */
export function keptBirthday(text: string | null | undefined, now = new Date()): Birthday | null {
  const birthday = readBirthday(text)
  const isDate =
    birthday &&
    Object.values(birthday).every(part => Number.isInteger(part) && part > 0) &&
    birthday.month <= 12 &&
    birthday.day <= daysIn(birthday.month, birthday.year)
  return isDate && joiningAge(birthday, now) !== null ? birthday : null
}

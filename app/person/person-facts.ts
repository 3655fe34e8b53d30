/*
 * Turns the raw fields of a profile into texts and labelled rows, and drops what was not answered.
 */
import type { PublicProfile } from '#core/records/people.ts'

const CM_PER_INCH = 2.54
/** What somebody chose instead of an answer. */
const NO_ANSWER = 'Prefer not to say'

/** `170 centimeters (5'7")`. Rounded first, then divided: nobody is 5'12". */
export function heightText(cm: number | null | undefined): string {
  if (!cm || cm <= 0) return ''
  // For 170, 66.9 becomes 67 inches: 5 times 12, and 7 over.
  const inches = Math.round(cm / CM_PER_INCH)
  return `${Math.round(cm)} centimeters (${Math.floor(inches / 12)}'${inches % 12}")`
}

/** The details that somebody gives, by what they are called. */
export function detailsOf(person: Partial<PublicProfile>): [label: string, value: string][] {
  const { want_kids } = person
  // `want_kids` becomes a word here because a bare `false` would be dropped by the filter below.
  const rows: [string, string | null | undefined][] = [
    ['Gender', person.gender],
    ['Career', person.career],
    ['Height', heightText(person.height)],
    ['Body type', person.body_type],
    ['Education', person.education_level],
    ['Relationship', person.relationship_status],
    ['Smoking', person.smoking],
    ['Drinking', person.drinking],
    ['Religion', person.religion],
    ['Language', person.language],
    ['Ethnicity', person.ethnicity],
    ['Has kids', person.has_kids],
    ['Wants kids', typeof want_kids === 'boolean' ? (want_kids ? 'Yes' : 'No') : null],
  ]
  // Drops null, empty texts and declined answers; a missing height arrives as an empty text.
  return rows.filter((row): row is [string, string] => !!row[1] && row[1] !== NO_ANSWER)
}

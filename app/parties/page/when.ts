/**
 * Builds formatters that write a moment in the device's own language and time zone, so the
 * examples below hold for American English; a missing moment gives an empty text.
 */
const write =
  (parts: Intl.DateTimeFormatOptions) =>
  (moment: Date | undefined): string =>
    moment?.toLocaleString([], parts) ?? ''

/** Sat, Mar 15, 9:00 PM */
export const dayAndHour = write({
  weekday: 'short',
  month: 'short',
  day: 'numeric',
  hour: 'numeric',
  minute: '2-digit',
})
/** 9:00 PM */
export const hourOf = write({ hour: 'numeric', minute: '2-digit' })
/** Saturday, March 15, 2025 */
export const dayInFull = write({ weekday: 'long', month: 'long', day: 'numeric', year: 'numeric' })
/** Mar */
export const monthOf = write({ month: 'short' })

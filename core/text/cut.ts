/** The beginning of a text that is too long. Characters count as a browser counts them: no emoji ends as half of one. */
export const cut = (text: string, most: number): string =>
  text.length > most ? text.slice(0, most).replace(/[\uD800-\uDBFF]$/, '') : text

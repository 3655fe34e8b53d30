/**
 * Where to go back to, when an address asks for it: a path of this origin, or the fallback. Browsers take a
 * backslash for a slash, so `/\` leads away as `//` does.
 */
export const returnPath = (wanted: unknown, fallback: string): string =>
  typeof wanted === 'string' && /^\/(?![/\\])/.test(wanted) ? wanted : fallback

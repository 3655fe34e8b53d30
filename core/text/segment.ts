/**
 * An id as one segment of a path, whatever it holds. Browsers resolve dots even when they are encoded; nobody has
 * such an id, so the backend may as well look for "-".
 */
export const segment = (id: unknown): string =>
  /^\.{0,2}$/.test(String(id)) ? '-' : encodeURIComponent(String(id))

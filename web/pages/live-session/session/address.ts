/** The session that an address names, and the key of a private link. What isn't one counts as missing. */
export function readAddress(query: string): { id?: string; key?: string } {
  const params = new URLSearchParams(query)
  const read = (name: string, shape: RegExp) => params.get(name)?.match(shape)?.[0]
  // The server's ids are longer than a number here is exact: they stay text.
  return { id: read('id', /^[0-9]{1,19}$/), key: read('k', /^[A-Za-z0-9_-]{1,256}$/) }
}

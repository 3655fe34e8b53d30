/** Addresses of the servers that tell callers where they can be reached from outside. */
declare const __STUN_SERVERS__: string[]

/** Where calls learn how the two sides can reach each other; with the relay, if there is one. */
export function iceServers(): RTCIceServer[] {
  const servers: RTCIceServer[] = __STUN_SERVERS__.map(urls => ({ urls }))
  const { TURN_URL, TURN_USERNAME = '', TURN_CREDENTIAL = '' } = window.AppConfig ?? {}
  // One relay can have several addresses: one for each way to it.
  const urls = TURN_URL?.split(/[\s,]+/).filter(Boolean)
  if (urls?.length) servers.push({ urls, username: TURN_USERNAME, credential: TURN_CREDENTIAL })
  return servers
}

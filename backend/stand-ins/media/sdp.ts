import type { RTCRtpTransceiver } from 'werift'
import type { Source } from './member.ts'

/**
 * Pictures are offered in three sizes, the smallest first. The middle one is enough here, and the others are not even
 * made when nobody takes them.
 */
export const oneSize = (offer: string): string =>
  offer.replace(/(?:a=rid:\S+ send\r\n)+a=simulcast:send (\S+)/g, (_, sizes: string) => {
    const [smallest, middle = smallest] = sizes.split(';')
    return `a=rid:${middle} send\r\na=simulcast:send ${middle}`
  })

/**
 * Browsers hide a machine's address behind a name of their own. Looking it up can take ten seconds; they reach this
 * backend without.
 */
const HIDDEN = '.local '
export const isHidden = (candidate: string) => candidate.includes(HIDDEN)
export const withoutHidden = (sdp: string): string =>
  sdp
    .split('\r\n')
    .filter(line => !(line.startsWith('a=candidate') && isHidden(line)))
    .join('\r\n')

/** Tells the client whose track each line carries. */
export function withOwners(offer: string, owners: Map<RTCRtpTransceiver, Source>): string {
  let sdp = offer
  for (const [{ mid }, { owner, sid }] of owners)
    sdp = sdp.replace(`a=mid:${mid}\r\n`, line => `${line}a=msid:${owner}|${sid} ${sid}\r\n`)
  return sdp
}

import { RTP_EXTENSION_URI } from 'werift'

/** Decibels below the loudest: what is louder than this counts as speaking. */
const LOUD = 45
/** Milliseconds. Pauses between words are shorter. */
const PAUSE = 800
/** Milliseconds. Whoever has come meanwhile learns it from the next time. */
const AGAIN = 1000

/** Browsers tell with each packet how loud it is. */
export function isLoud(extensions: Record<string, unknown> | undefined): boolean {
  const { level } = Object(extensions?.[RTP_EXTENSION_URI.audioLevelIndication]) as { level?: number }
  return level !== undefined && level < LOUD
}

/** Knows from packet to packet whether somebody speaks, and tells when that changes, and from time to time. */
export class Speech {
  private loudAt = 0
  private speaks = false
  private toldAt = 0

  constructor(private readonly tell: (speaks: boolean) => void) {}

  hear(isLoud: boolean) {
    if (isLoud) this.loudAt = Date.now()
    const speaks = Date.now() - this.loudAt < PAUSE
    if (speaks === this.speaks && !(speaks && Date.now() - this.toldAt > AGAIN)) return
    this.speaks = speaks
    this.toldAt = Date.now()
    this.tell(speaks)
  }
}

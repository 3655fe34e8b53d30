import type { CallRecord } from './record.ts'

type Quality = CallRecord['connectionQuality']
interface Measured {
  /** Milliseconds there and back, if known. */
  roundTrip?: number
  /** Lost packets in percent. */
  loss: number
}

export function rate({ roundTrip, loss }: Measured, before: Quality): Quality {
  if (roundTrip === undefined) return loss > 5 ? 'poor' : loss > 2 ? 'fair' : before
  if (roundTrip < 150 && loss < 2) return 'good'
  return roundTrip < 400 && loss < 5 ? 'fair' : 'poor'
}

/** Only the picture's packets count: the sound of a voice call survives many losses. */
export function measure(reports: Iterable<Record<string, unknown>>): Measured {
  let roundTrip: number | undefined
  let lost = 0
  let received = 0
  for (const report of reports) {
    const { type, state, kind, currentRoundTripTime } = report
    if (type === 'candidate-pair' && state === 'succeeded' && typeof currentRoundTripTime === 'number')
      roundTrip = currentRoundTripTime * 1000
    if (type === 'inbound-rtp' && kind === 'video') {
      lost += Number(report.packetsLost ?? 0)
      received += Number(report.packetsReceived ?? 0)
    }
  }
  return { roundTrip, loss: lost + received ? (100 * lost) / (lost + received) : 0 }
}

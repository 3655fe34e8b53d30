import type { PastCall } from '../service/call-history.ts'
import type { World } from '../world.ts'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** Who called (0 is Ana), whom, how, and how it went; how long ago, and how many seconds they talked. */
type Sample = [
  ana: 'calls' | 'is called',
  other: string,
  type: PastCall['type'],
  status: string,
  ago: number,
  duration?: number,
]
const samples: Sample[] = [
  ['is called', 'cleo', 'video', 'missed', 3 * HOUR + 12 * MINUTE],
  ['is called', 'jonas', 'audio', 'rejected', 6 * HOUR],
  ['calls', 'ben', 'video', 'completed', DAY + 90 * MINUTE, 65],
  ['calls', 'mia', 'audio', 'missed', 2 * DAY + 3 * HOUR],
  ['is called', 'ben', 'audio', 'completed', 6 * DAY - 22 * MINUTE, 24 * 60 + 8],
]

/** The calls that Ana has behind her before anybody signs in here. */
export function sampleCalls(world: World): PastCall[] {
  const ana = world.find({ nickname: 'ana' })
  return samples.flatMap(([way, nickname, type, status, ago, duration = 0]) => {
    const other = world.find({ nickname })
    if (!ana || !other) return []
    const [caller, callee] = way === 'calls' ? [ana, other] : [other, ana]
    return { caller, callee, type, status, at: world.now() - ago, duration }
  })
}

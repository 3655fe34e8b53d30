import type { World } from '../world.ts'

const HOUR = 3600_000
const DAY = 24 * HOUR

interface Sample {
  from: number
  to: number
  /** In the catalog. */
  name: string
  message: string | null
  at: number
  opened_at?: number
}
type Line = [from: string, to: string, ago: number, name: string, message: string | null, opened?: true]

/** Gifts from before anybody signed in here. Two of them wait for Ana. */
const gifts: Line[] = [
  ['cleo', 'ana', 61 * DAY, 'Champagne', 'Thirty children can read now. You drew the posters.', true],
  ['ben', 'ana', 8 * DAY, 'Bouquet', null, true],
  ['ana', 'theo', 4 * DAY - HOUR / 2, 'Coffee', 'For the queue', true],
  ['cleo', 'ana', 3 * DAY - HOUR, 'Coffee', 'From a nice lady who has met a horse'],
  ['ana', 'mia', 2 * DAY + 2 * HOUR, 'Flower', null],
  ['ben', 'ana', DAY + 1.8 * HOUR, 'Rose', 'For the one who believed me about the cat'],
]

export function sampleGifts(world: World): Sample[] {
  const id = (nickname: string) => world.find({ nickname })?.user_id
  return gifts.flatMap(([sender, receiver, ago, name, message, opened]) => {
    const [from, to, at] = [id(sender), id(receiver), world.now() - ago]
    return from && to ? { from, to, name, message, at, opened_at: opened && at + HOUR } : []
  })
}

/** What Ana bought for later, and how many days ago. */
export const bought: [name: string, days: number][] = [
  ['Coffee', 12],
  ['Coffee', 12],
  ['Rose', 6],
  ['Rose', 6],
  ['Rose', 6],
]
/** The points that Ana turned into money. */
export const cashedOut: [points: number, days: number][] = [
  [1500, 40],
  [1000, 7],
]
/** The cents that Ana put into her wallet. */
export const toppedUp: [cents: number, days: number][] = [[5000, 20]]

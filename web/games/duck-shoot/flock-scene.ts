import type { DrawScores } from '#core/globals/games.ts'
import { clamp } from '../kit/numbers.ts'
import { glow } from '../kit/paint.ts'
import { type BirdPictures, birdPictures, stampBird } from './bird-picture.ts'
import type { DuckType } from './tables.ts'

/** One bird for so many points. */
const POINTS = 1000
const MOST = 30
/** Birds in an arm of the V; further ones fly in Vs of their own behind it. */
const ARM = 4

/** Places behind the leader, one V after the other: how far back, and how far to the side. */
function* places() {
  for (let wedge = 0; ; wedge++)
    for (let rank = wedge ? 0 : 1; rank <= ARM; rank++)
      for (const side of rank ? [-1, 1] : [1]) yield { back: rank + 2 * wedge, aside: side * rank }
}
const kindOf = (n: number): DuckType => (n % 9 === 4 ? 'golden' : n % 4 === 3 ? 'teal' : 'mallard')

let pictures: BirdPictures | undefined

/** The score is a flock in a V, led by whoever brought it together. */
export const drawFlock: DrawScores = (surface, width, height, scores) => {
  pictures ??= birdPictures(2)
  const birds = pictures
  const isDuel = scores.length > 1
  const most = Math.max(...scores)
  return scores.map((score, n) => {
    const leads = !isDuel || score === most
    const room = isDuel ? height / 2 : height
    const size = Math.min(220, 0.46 * room, 0.3 * width) * (leads ? 1 : 0.84)
    const x = width / 2 + 0.22 * Math.min(width, 2.6 * height)
    const above = room * (isDuel ? 0.4 : 0.5)
    const y = n * room + above
    glow(surface, x, y, Math.min(1.3 * size, y), '#fff3b0', 0.7)
    const back = clamp((x - 0.5 * size - 20) / ARM, 24, 0.4 * size)
    // The outermost bird has room for its wings.
    const step = { back, aside: Math.min(0.29 * size, (above - 0.45 * back) / ARM) }
    const flock = places()
    for (let bird = 0; bird < clamp(Math.round(score / POINTS), 0, MOST); bird++) {
      const { back, aside } = flock.next().value!
      surface.save()
      surface.translate(x - 0.5 * size - step.back * (back - 0.6), y + step.aside * aside)
      stampBird(surface, birds, { type: kindOf(bird), flapPhase: 1.9 * bird }, 0.3 * step.back)
      surface.restore()
    }
    const high = 0.38 * size
    return { x, y, size, figure: isDuel ? { x, y: y + 0.5 * size + 0.6 * high, size: high } : undefined }
  })
}

/*
 * Plays a hunt by itself behind the game's name in the lobby, and draws the small bird pictures
 * for the rules. On each placement the layout is worked out, the hunt is resized and the still
 * scenery and words are painted; each frame then steps the hunt and moves the sight. The hunt
 * counts in its own units: screen pixels are divided by `factor` on the way in and multiplied by
 * it when drawn.
 */
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { ease } from '../kit/numbers.ts'
import { picture } from '../kit/paint.ts'
import { stampBird } from './bird-picture.ts'
import { draw, drawSight, type View } from './draw.ts'
import { beginHunt, type Hunt, makeHunt, resetHunt, resizeHunt } from './hunt.ts'
import { initClouds } from './marks.ts'
import { hunts, type Sight } from './marksman.ts'
import { drawScenery } from './scenery.ts'
import { factorFor } from './size.ts'
import { type Stamps, stamp, stampsFor } from './stamps.ts'
import { DUCK_TYPES } from './tables.ts'
import { DUCK, drawWord, letterAt, SHOOT, wordWidth } from './title.ts'
import { update } from './update.ts'

const EYEBROW = 24
/** Where the words' ground begins to cover the picture. */
const HAZE = 30
/** The O is at home for so long between two hunts, in seconds, and brings down so many. */
const REST = 2.6
const BAG = 2

/**
 * `wordWidth` is per unit of letter height, so `high` is the smallest of what the width allows,
 * what two lines allow and 150. With 400 free pixels of height and nothing beside them, `room` is
 * 400 - 30 - 24 = 346, so the lines allow about 132.
 */
function layout({ width, height, free }: Stage) {
  const onDesk = free.width < width
  const foot = onDesk ? height : free.y + free.height
  const room = (onDesk ? 0.56 * free.height : free.height - HAZE) - EYEBROW
  const high = Math.min((0.84 * free.width) / wordWidth(SHOOT), room / 2.62, 150)
  const top = free.y + EYEBROW + 0.16 * high + (onDesk ? 0.08 * free.height : (room - 2.62 * high) / 2)
  const left = (word: string) => free.x + (free.width - wordWidth(word) * high) / 2
  const second = top + 1.34 * high
  return {
    high,
    top,
    left,
    second,
    foot,
    // Small birds: the name stands before a deep sky.
    factor: 0.62 * factorFor(width, height),
    home: { x: left(SHOOT) + letterAt(SHOOT, 3) * high, y: second + high / 2 },
  }
}

/** The second O of the name is a sight: it leaves its word, hunts, and comes back. */
export function playLobby() {
  const view: View = { day: 0, peerColor: '', fireflies: [] }
  const hunt: Hunt = makeHunt()
  const sight: Sight = { x: 0, y: 0 }
  let plan: ReturnType<typeof layout>
  let stamps: Stamps
  let clock = 0
  let rested = 0
  let bag = 0

  lobbyScene({
    place(surface, stage) {
      // Only the first placement starts a hunt; later ones resize the running one, so its birds
      // stay.
      const isNew = !plan
      plan = layout(stage)
      const { factor, foot, home } = plan
      stamps = stampsFor(surface.getTransform().a * factor)
      // The foot lies at 96% of the scene's height, here and in `drawScenery` below: a foot at 480
      // makes a scene of 500. Both must use the same share, or birds and ground drift apart.
      resizeHunt(hunt, stage.width / factor, foot / 0.96 / factor)
      hunt.top = (stage.free.y + 14) / factor
      Object.assign(sight, { x: home.x / factor, y: home.y / factor })
      if (isNew) {
        initClouds(hunt)
        // No players, and a length that does not run out while the page is open.
        resetHunt(hunt, [], Number.MAX_SAFE_INTEGER)
        beginHunt(hunt)
      }
      // None drifts over the name.
      for (const cloud of hunt.clouds) cloud.y = Math.min(cloud.y, plan.top / factor - 24 * cloud.s)
      drawScenery(surface, stage.width, foot / 0.96, 'noon')
      drawWord(surface, DUCK, plan.left(DUCK), plan.top, plan.high)
      drawWord(surface, SHOOT, plan.left(SHOOT), plan.second, plan.high)
    },
    playsIn: ({ width }) => ({ x: 0, y: 0, width, height: plan.foot }),
    play(surface, { free }, ms) {
      // A long pause counts as 50 ms at most, so the birds do not leap when frames come late.
      const dt = Math.min(0.05, ms / 1000)
      clock += ms
      const { factor, home, high } = plan
      update(hunt, dt)
      rested += dt
      if (rested > REST && bag < BAG) {
        // `bag` counts shots, as `hunts` returns true when it fires. The view ends at the free
        // area's right edge, so birds beyond it are left alone.
        if (hunts(hunt, sight, dt, clock, (free.x + free.width) / factor)) bag++
      } else {
        // Runs once after the second shot: the rest starts anew and `bag` is emptied, so later
        // frames let `rested` grow to 2.6 again.
        if (bag) rested = 0
        bag = 0
        sight.x = ease(sight.x, home.x / factor, 6 * dt)
        sight.y = ease(sight.y, home.y / factor, 6 * dt)
      }
      surface.save()
      surface.scale(factor, factor)
      draw(surface, stamps, hunt, view)
      surface.restore()
      // Drawn after the restore, in screen pixels, so its size follows the letters and not the
      // birds.
      drawSight(surface, sight.x * factor, sight.y * factor, 0.4 * high)
    },
  })
}

/** The birds that the rules speak of. */
export function drawRules() {
  const stamps = stampsFor(2)
  for (const type of ['mallard', 'golden', 'lovebird'] as const) {
    const shown = picture(92, 56, surface => {
      surface.translate(40, 31)
      stampBird(surface, stamps.birds, { type, flapPhase: 0 }, 0.78 * DUCK_TYPES.mallard.size)
      if (type === 'lovebird') stamp(surface, stamps.heart, 38, -15, 0.8)
      if (type === 'mallard') drawSight(surface, 4, -2, 11)
    })
    // The page must hold an element with this `data-of` for each of the three types, or this
    // throws.
    document.querySelector(`[data-of="${type}"]`)!.append(shown)
  }
}

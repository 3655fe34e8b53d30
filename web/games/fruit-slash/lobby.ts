import { byId } from '../kit/dom.ts'
import { fixedSteps } from '../kit/frame-loop.ts'
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { picture } from '../kit/paint.ts'
import { slicer } from './bot.ts'
import { render } from './draw.ts'
import { drawLagoon, sunOf } from './lagoon.ts'
import { makeRun, resetRun, resizeRun } from './run.ts'
import { drawSlice } from './slice.ts'
import { type Stamps, stampsFor } from './stamps.ts'
import { drawFruit, drawSlash, EDGE, wordWidth } from './title.ts'
import { STEP, update } from './update.ts'

const EYEBROW = 26
/** Of one line of the title to the next, in letter heights. */
const LINE = 1.4
/** It never gets harder than this, in seconds of play. */
const EARLY = 24
/** So far into the play it begins. */
const AHEAD = 2.6
const JOLT_MS = 700

function layout({ width, height, free }: Stage) {
  const onDesk = free.width < width
  const foot = onDesk ? height : free.y + free.height
  const room = (onDesk ? 0.5 * free.height : free.height - 34) - EYEBROW
  const high = Math.min(
    (0.86 * free.width) / (wordWidth('SLASH') + 2 * EDGE),
    room / (LINE + 1 + 2 * EDGE),
    140,
  )
  const top =
    free.y + EYEBROW + EDGE * high + (onDesk ? 0.06 * free.height : 0.3 * Math.max(0, room - 2.8 * high))
  const left = (word: string) => free.x + (free.width - wordWidth(word) * high) / 2
  return {
    high,
    top,
    left,
    foot,
    second: top + LINE * high,
    middle: free.x + free.width / 2,
    // Up to here things fly: the smaller the picture that moves, the cheaper.
    sky: Math.max(0, free.y - 36),
  }
}

/** Fruit leaps around the game's name, and somebody slices it. */
export function playLobby() {
  const run = makeRun({ sliced: jolt })
  resetRun(run, 'rush')
  run.phase = 'playing'
  const swipe = slicer(run)
  let plan: ReturnType<typeof layout>
  let stamps: Stamps
  let now = 0
  let halves: HTMLCanvasElement[] = []
  /** At every cut the halves of the name jump apart. */
  function jolt() {
    if (halves[0]?.getAnimations().length) return
    for (const [n, half] of halves.entries()) {
      const apart = n ? '5px 4px' : '-5px -4px'
      half.animate([{ easing: 'ease-out' }, { translate: apart, offset: 0.15 }, {}], JOLT_MS)
    }
  }
  function step() {
    now += 1000 * STEP
    run.elapsed = Math.min(run.elapsed, EARLY)
    run.timeLeft = 60
    run.shake = run.flash = 0
    swipe(STEP, now)
    update(run, STEP, now)
  }
  const steps = fixedSteps(step, 1000 * STEP)

  lobbyScene({
    place(surface, stage, layer) {
      plan = layout(stage)
      const { high, top, second, left, foot, middle, sky } = plan
      const word = wordWidth('SLASH') * high
      const scale = surface.getTransform().a
      // The horizon lies where the words begin, on a desk above the window's foot.
      const deep = foot < stage.height ? foot / 0.84 : stage.height
      const sun = sunOf(stage.width, deep, middle)
      drawLagoon(surface, stage.width, deep, false, middle)
      surface.save()
      surface.translate(sun.x, sun.y)
      surface.scale(sun.r, sun.r)
      drawSlice(surface)
      surface.restore()
      drawFruit(surface, left('FRUIT'), top, high)
      byId('lobbyEyebrow').style.top = `${top - EDGE * high - EYEBROW - stage.free.y}px`

      // Two small pictures that slide by themselves.
      const box = {
        x: left('SLASH') - EDGE * high,
        y: second - 0.3 * high,
        wide: word + 2 * EDGE * high,
        tall: 1.7 * high,
      }
      halves = [true, false].map(above => {
        const half = picture(box.wide, box.tall, part =>
          drawSlash(part, EDGE * high, 0.3 * high, high, above),
        )
        half.className = above ? 'half above' : 'half below'
        Object.assign(half.style, { left: `${box.x}px`, top: `${box.y}px`, width: `${box.wide}px` })
        return half
      })
      layer.append(...halves)
      resizeRun(run, stage.free.x + stage.free.width, foot - sky)
      stamps = stampsFor(scale, 1)
      // Where nothing moves, some fruit is in the air all the same.
      if (!now) while (run.elapsed < AHEAD) step()
    },
    playsIn: ({ free }) => ({ x: 0, y: plan.sky, width: free.x + free.width, height: plan.foot - plan.sky }),
    play(surface, _, ms) {
      steps(ms)
      surface.save()
      surface.translate(0, plan.sky)
      render(surface, stamps, run, now)
      surface.restore()
    },
  })
}

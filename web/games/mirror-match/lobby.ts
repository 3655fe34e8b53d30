import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { clamp } from '../kit/numbers.ts'
import { glow, gradient, picture, type Surface } from '../kit/paint.ts'
import { initSparkles } from './ambient.ts'
import { drawCurtain, PLAYER_COLOURS } from './booth.ts'
import { bulbPairs, drawBulb, drawMirrorFrame, type Frame, litPairs } from './bulbs.ts'
import { GOLD } from './challenge-face.ts'
import { CHALLENGES } from './challenges.ts'
import { calm, drawFace, nearer, type Pose, pose } from './face.ts'
import { drawTitle, faceInTitle, titleRatio } from './title.ts'

/** One round of the lobby, in milliseconds: a new challenge, both try it, the flash, the lamps tell how alike they were. */
const ROUND = 4600
const AT = { first: 350, second: 800, flash: 2000, lamps: 2150, full: 2950 }
/** A smaller mirror has no room for two faces. */
const LOWEST = 84

/** Title and mirror for a window. Where both don't fit, the first screen has the title only. */
function layout({ width, height, free }: Stage, isFirst: boolean) {
  const onDesk = free.width < width
  const room = (onDesk ? 0.9 * height : free.y + free.height) - free.y
  const widest = Math.min(0.86 * free.width, 600)
  /** What is left for the mirror below a title that takes that share of the room. */
  const below = (share: number) => {
    const wide = Math.min(widest, (share * room) / titleRatio)
    const top = free.y + (onDesk ? 0.06 * room : 4) + wide * titleRatio + (wide && 12)
    return { wide, top, high: Math.min(free.y + room - top - 12, 420) }
  }
  const hasTitle = isFirst || onDesk
  const both = below(hasTitle ? 0.46 : 0)
  const { wide, top, high } = both.high < LOWEST && hasTitle ? below(0.86) : both
  const title = { x: free.x + (free.width - wide) / 2, y: top - wide * titleRatio - 12, width: wide }
  const across = Math.min(free.width - 32, 1.75 * high)
  const band = clamp(0.085 * high, 12, 26)
  const mirror: Frame = {
    x: free.x + (free.width - across) / 2,
    y: top,
    width: across,
    height: high,
    corner: 0.16 * high + band,
    band,
  }
  return { title, mirror: high < LOWEST ? undefined : mirror }
}

/** The glass, still without anybody in it. */
function drawGlass(surface: Surface, { x, y, width, height, corner, band }: Frame) {
  surface.save()
  surface.beginPath()
  surface.roundRect(x + band, y + band, width - 2 * band, height - 2 * band, corner - band)
  surface.clip()
  surface.fillStyle = gradient(
    surface,
    [x, y, x + width, y + height],
    [0, '#4b4a86'],
    [0.5, '#2a2a5c'],
    [1, '#191a3d'],
  )
  surface.fillRect(x, y, width, height)
  PLAYER_COLOURS.forEach((colour, side) => {
    glow(surface, x + (0.25 + 0.5 * side) * width, y + 0.6 * height, 0.6 * height, colour, 0.34)
  })
  surface.fillStyle = 'rgba(255, 255, 255, 0.07)'
  for (const [from, wide] of [
    [0.1, 0.09],
    [0.23, 0.03],
    [0.66, 0.05],
  ] as const) {
    surface.beginPath()
    surface.moveTo(x + from * width, y + height)
    surface.lineTo(x + (from + wide) * width, y + height)
    surface.lineTo(x + (from + wide) * width + 0.5 * height, y)
    surface.lineTo(x + from * width + 0.5 * height, y)
    surface.fill()
  }
  surface.fillStyle = 'rgba(255, 255, 255, 0.35)'
  surface.fillRect(x + width / 2 - 0.75, y, 1.5, height)
  surface.restore()
}

/** Hats and hands reach so many head radii from its middle. */
const REACH = 1.5

/** A head that is drawn anew only while its face changes. */
function headOf(colour: string) {
  let drawn: HTMLCanvasElement | undefined
  let [last, size]: [Pose | undefined, number] = [undefined, 0]
  return (surface: Surface, radius: number, face: Pose) => {
    if (face !== last || radius !== size) {
      drawn = undefined
      ;[last, size] = [face, radius]
      return drawFace(surface, radius, colour, face)
    }
    const side = 2 * REACH * radius
    drawn ??= picture(side, side, own => {
      own.translate(side / 2, side / 2)
      drawFace(own, radius, colour, face)
    })
    surface.drawImage(drawn, -side / 2, -side / 2, side, side)
  }
}

/**
 * The game plays itself: the face in the title sets a challenge, two faces in the mirror try it, and the lamps around
 * them light up as far as they are alike.
 */
export function playLobby(withTitle: () => boolean) {
  let place: ReturnType<typeof layout>
  let pairs: ReturnType<typeof bulbPairs> = []
  let time = 0
  let challenge = pose(CHALLENGES[4]!.pose)
  let copy = challenge
  let likeness = 0.96
  const sparkles = initSparkles()
  const heads = [GOLD, ...PLAYER_COLOURS].map(headOf)
  const shown: [Pose, Pose, Pose] = [calm, calm, calm]

  function nextRound() {
    time -= ROUND
    const pick = () => pose(CHALLENGES[Math.floor(CHALLENGES.length * Math.random())]!.pose)
    challenge = pick()
    // Now and then somebody gets it quite wrong.
    copy = Math.random() < 0.7 ? challenge : pick()
    likeness = copy === challenge ? 0.86 + 0.14 * Math.random() : 0.2 + 0.3 * Math.random()
  }
  function step(ms: number) {
    time += ms
    if (time > ROUND) nextRound()
    const share = 1 - 0.986 ** ms
    const aims = [challenge, time > AT.first ? challenge : shown[1], time > AT.second ? copy : shown[2]]
    aims.forEach((aim, n) => {
      shown[n] = nearer(shown[n]!, aim, share)
    })
  }

  lobbyScene({
    place(surface, stage, layer) {
      layer.append(sparkles)
      place = layout(stage, withTitle())
      const { title, mirror } = place
      drawCurtain(surface, stage.width, stage.height, 0.4)
      surface.save()
      surface.globalCompositeOperation = 'lighter'
      glow(
        surface,
        title.x + title.width / 2,
        title.y + 0.2 * title.width,
        0.7 * title.width,
        '#ff9a4d',
        0.3,
        0.6,
      )
      surface.restore()
      if (title.width) drawTitle(surface, title.x, title.y, title.width)
      pairs = mirror ? bulbPairs(mirror) : []
      if (!mirror) return
      drawGlass(surface, mirror)
      drawMirrorFrame(surface, mirror, 0)
    },
    play(surface, _, ms) {
      if (ms) step(ms)
      else if (!time) {
        // Where nothing moves, one sees what it is about.
        shown.fill(challenge)
        time = AT.full
      }
      const { title, mirror } = place
      if (title.width) {
        const { x, y, radius } = faceInTitle(title.x, title.y, title.width)
        surface.save()
        surface.translate(x, y)
        heads[0]!(surface, radius, shown[0])
        surface.restore()
      }
      if (!mirror) return
      const { x, y, width, height, band, corner } = mirror
      const radius = Math.min(0.3 * (height - 2 * band), 0.2 * (width - 2 * band))
      for (const side of [0, 1]) {
        surface.save()
        surface.translate(x + width * (side ? 0.72 : 0.28), y + 0.51 * height)
        // A mirror turns left and right round.
        if (side) surface.scale(-1, 1)
        heads[side + 1]!(surface, radius, shown[side + 1]!)
        surface.restore()
      }
      const since = time - AT.flash
      if (since > 0 && since < 300) {
        surface.fillStyle = `rgba(255, 255, 255, ${0.8 * (1 - since / 300)})`
        surface.beginPath()
        surface.roundRect(x + band, y + band, width - 2 * band, height - 2 * band, corner - band)
        surface.fill()
      }
      const share = likeness * clamp((time - AT.lamps) / (AT.full - AT.lamps), 0, 1)
      const on = litPairs(pairs.length, time > AT.lamps ? share : 0)
      for (const pair of pairs.slice(0, on)) for (const bulb of pair) drawBulb(surface, bulb, band, true)
    },
  })
}

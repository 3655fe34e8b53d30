/*
 * Draws the bots and the duel's opponent as translucent cars with a tag above each. For either
 * kind, place asks the projected stretch where the car stands and gives nothing when it is hidden
 * or too small, so project must have filled the stretch for this frame. Cars and tags are painted
 * on first need and kept; a loaded typeface or a new face throws the affected tags away, and the
 * next frame that shows them paints them anew.
 */
import { clamp } from '../../kit/numbers.ts'
import { picture, type Surface } from '../../kit/paint.ts'
import type { Bot } from '../bots.ts'
import { leadOf } from '../ghost.ts'
import type { Race } from '../race.ts'
import { drawCar, trafficPicture } from './cars.ts'
import { FOG, type Stretch, segmentsAhead, shareOfSegment, spotOn } from './project.ts'
import { FONT } from './screen-effects.ts'
import { CAR_W } from './things.ts'

/** Height of a tag's words in its picture. */
const WORDS = 26
const TAG = { width: 220, height: 110 }

/** A name over a car, below the face of whoever drives it. */
const tagOf = (name: string, colour: string, photo?: HTMLImageElement) =>
  picture(
    TAG.width,
    TAG.height,
    surface => {
      const middle = TAG.width / 2
      if (photo) {
        const r = 36
        // The largest square that fits, from the top edge and centred across: a photo of 400 by
        // 300 gives 300 by 300, starting at x 50.
        const side = Math.min(photo.naturalWidth, photo.naturalHeight)
        // The clip has to be lifted again before the ring and the name, or both would be cut off
        // at the circle.
        surface.save()
        surface.beginPath()
        surface.arc(middle, r + 3, r, 0, 7)
        surface.clip()
        surface.drawImage(photo, (photo.naturalWidth - side) / 2, 0, side, side, middle - r, 3, 2 * r, 2 * r)
        surface.restore()
        surface.strokeStyle = '#fff'
        surface.lineWidth = 5
        surface.beginPath()
        surface.arc(middle, r + 3, r, 0, 7)
        surface.stroke()
      }
      surface.font = `800 ${WORDS}px ${FONT}`
      surface.textAlign = 'center'
      surface.fillStyle = colour
      surface.fillText(name, middle, TAG.height - 6)
    },
    1,
  )

/** Cars that one sees through: bots, and the opponent of a duel. */
export function rivals() {
  // Keyed by name alone: a bot that comes with a known name gets the look already made, whatever
  // its colour.
  const looks = new Map<string, { car: HTMLCanvasElement; tag: HTMLCanvasElement }>()
  const lookOf = ({ name, color }: Bot) => {
    const known = looks.get(name)
    if (known) return known
    const made = { car: trafficPicture(color, 'rgba(255, 255, 255, 0.3)'), tag: tagOf(name, color) }
    looks.set(name, made)
    return made
  }
  const ghostCar = trafficPicture('#ec1380', 'rgba(255, 255, 255, 0.35)')
  let face: HTMLImageElement | undefined
  let ghostTag: HTMLCanvasElement | undefined
  // Names may have been drawn before their typeface was there.
  void document.fonts.ready.then(() => {
    looks.clear()
    ghostTag = undefined
  })

  const place = (stretch: Stretch, { track }: Race, z: number, off: number) => {
    const n = segmentsAhead(stretch, track, z)
    const spot = n !== undefined && spotOn(stretch, n, shareOfSegment(track, z), off)
    // Cars less than 1.2 pixels in half-width are left out.
    if (!spot || CAR_W * spot.w < 1.2) return
    return { ...spot, half: CAR_W * spot.w, fog: FOG[n]! }
  }
  const drawTag = (surface: Surface, tag: HTMLCanvasElement, size: number, half: number) => {
    const scale = size / WORDS
    // The line the words stand on, 0.897 of the half-width above the wheels. The roof of the
    // picture ends at about 0.79, so the name clears it.
    const foot = -1.15 * 0.78 * half
    surface.drawImage(
      tag,
      (-TAG.width / 2) * scale,
      foot - (TAG.height - 6) * scale,
      TAG.width * scale,
      TAG.height * scale,
    )
  }

  return {
    drawBots(surface: Surface, stretch: Stretch, race: Race, now: number) {
      for (const bot of race.bots) {
        const spot = place(stretch, race, bot.pos, bot.x)
        if (!spot) continue
        const { half, fog, x, y, w } = spot
        const { car, tag } = lookOf(bot)
        // Mist thins a car out but never below a fifth, so that distant rivals can still be made
        // out.
        const seen = Math.max(0.2, fog)
        surface.save()
        surface.translate(x + Math.sin(bot.stun * 28) * 0.08 * w, y)
        surface.globalAlpha = 0.7 * seen
        // Drawn before the rotation, so the name stays upright while the car spins. The words
        // don't get smaller than 8 pixels.
        drawTag(surface, tag, Math.max(8, 0.45 * half), half)
        // A stunned bot flickers between 0.3 and 0.6, changing every 100 ms.
        surface.globalAlpha = seen * (bot.stun <= 0 ? 0.55 : Math.floor(now / 100) % 2 ? 0.3 : 0.6)
        surface.rotate(Math.sin((1 - bot.spin) * 14) * 0.4 * bot.spin)
        drawCar(surface, car, 0, 0, half)
        surface.restore()
      }
    },
    drawGhost(surface: Surface, stretch: Stretch, race: Race) {
      const spot = race.ghost && place(stretch, race, race.ghost.z, race.ghost.x)
      if (!spot) return
      const { half, fog, x, y } = spot
      surface.save()
      surface.translate(x, y)
      // Side by side, a face would hide the own car.
      surface.globalAlpha = 0.85 * Math.max(0.25, fog) * clamp((leadOf(race)! - 4) / 12, 0, 1)
      ghostTag ??= tagOf('RIVAL', '#fff', face)
      drawTag(surface, ghostTag, Math.max(9, 0.5 * half), half)
      // Set anew, because the lead dims just the tag: it is gone at a lead of 4 or less, at half
      // strength at 10 and full from 16 on.
      surface.globalAlpha = 0.6 * Math.max(0.2, fog)
      drawCar(surface, ghostCar, 0, 0, half)
      surface.restore()
    },
    // The photo must have loaded by the time the ghost is next drawn: its natural size sets the
    // crop, and the tag made then is kept.
    showFace(photo: HTMLImageElement) {
      face = photo
      ghostTag = undefined
    },
  }
}

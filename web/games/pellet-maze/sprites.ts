import { glow, picture } from '../kit/paint.ts'
import {
  drawDisc,
  drawEyes,
  drawGhostBody,
  drawLamp,
  drawPower,
  FLASHING,
  FRIGHTENED,
  type GhostColours,
  PELLET,
  PLAYER_SKINS,
} from './figures.ts'
import { GHOST_DEFS } from './ghosts.ts'
import { DIRECTIONS } from './move.ts'

const FRAMES = 8
const TURN = 2 * Math.PI
const LOOKS = [{ dr: 0, dc: 0 }, ...DIRECTIONS]
/** A picture has room for the light around its figure. */
export const ROOM = 2

/** Half of the mouth in radians, from nearly closed to wide open. */
const bite = (frame: number) => (0.1 + (0.22 * frame) / (FRAMES - 1)) * Math.PI

/** Pictures that are drawn when they are first needed: all at once would hold up a slow phone. */
function film(draw: (frame: number) => HTMLCanvasElement) {
  const made: HTMLCanvasElement[] = []
  return (frame: number) => {
    made[frame] ??= draw(frame)
    return made[frame]
  }
}

/** Everything that moves through the maze, for one size of its tiles. */
export function makeSprites(tile: number, scale: number) {
  const size = ROOM * tile
  const middle = size / 2
  const radius = 0.44 * tile
  const make = (draw: Parameters<typeof picture>[2]) => picture(size, size, draw, scale)
  const body = (colours: GhostColours) =>
    film(frame =>
      make(surface => {
        glow(surface, middle, middle, middle, colours[0], 0.34)
        drawGhostBody(surface, middle, middle, radius, colours, (frame * TURN) / FRAMES)
      }),
    )
  const eyes = (pupil?: string) =>
    film(look => make(surface => drawEyes(surface, middle, middle, radius, LOOKS[look]!, pupil)))
  return {
    ghosts: GHOST_DEFS.map(({ color, color2 }) => body([color2, color])),
    frightened: body(FRIGHTENED),
    flashing: body(FLASHING),
    eyes: eyes(),
    frightenedEyes: eyes(FRIGHTENED[1]),
    players: PLAYER_SKINS.map(skin =>
      film(frame =>
        make(surface => {
          glow(surface, middle, middle, middle, skin.rim, 0.5)
          drawDisc(surface, middle, middle, 0.46 * tile, skin, bite(frame))
        }),
      ),
    ),
    pellet: make(surface => drawLamp(surface, middle, middle, Math.max(0.1 * tile, 1.7), PELLET)),
    power: make(surface => drawPower(surface, middle, middle, 0.24 * tile)),
  }
}
export type Sprites = ReturnType<typeof makeSprites>

/** The picture of a swing between 0 and 1, or of a turning phase in radians. */
export const frameOf = (swing: number) => Math.round(swing * (FRAMES - 1))
export const phaseFrame = (radians: number) =>
  ((Math.floor((radians / TURN) * FRAMES) % FRAMES) + FRAMES) % FRAMES
export const lookFrame = ({ dr, dc }: { dr: number; dc: number }) =>
  Math.max(
    0,
    LOOKS.findIndex(look => look.dr === dr && look.dc === dc),
  )

/*
 * Draws ghosts and players from ready-made sprites, centred on the place that `at` gives for a
 * spot. Each figure's place and size also go to `mark`; the board copies the still maze over the
 * boxes in `view.marks` before it draws the next frame.
 */
import type { Surface } from '../kit/paint.ts'
import { PLAYER_SKINS } from './figures.ts'
import { type Game, localPlayer } from './game.ts'
import type { Ghost } from './ghosts.ts'
import type { Spot } from './maze.ts'
import { isStopped } from './move.ts'
import type { Player } from './player.ts'
import { frameOf, lookFrame, phaseFrame, ROOM, type Sprites } from './sprites.ts'
import { stampText } from './texts.ts'
import { at, mark, type View } from './walls.ts'

/** Ghosts blink for so many seconds before they hunt again. */
const FRIGHT_FLASH = 2

/**
 * The caller's factor sets the pace: `10 * simTime` changes ten times a second.
 */
const isEven = (count: number) => Math.floor(count) % 2 === 0

const figure = ({ tile, grown = 1 }: View) => ROOM * tile * grown

export function stamp(surface: Surface, view: View, what: CanvasImageSource, spot: Spot, share = 1) {
  const { x, y } = at(view, spot)
  const size = figure(view) * share
  surface.drawImage(what, x - size / 2, y - size / 2, size, size)
  mark(view, x, y, size)
}

export function drawGhost(
  surface: Surface,
  view: View,
  sprites: Sprites,
  ghost: Pick<Ghost, 'r' | 'c' | 'dr' | 'dc' | 'state'>,
  kind: number,
  { fright, simTime }: Pick<Game, 'fright' | 'simTime'>,
) {
  // Ghosts in other states keep their usual look while the fright lasts.
  const isFrightened = fright > 0 && ghost.state === 'out'
  if (ghost.state !== 'eyes') {
    // With 1.9 seconds left the count is 9.5, odd, so the plain frightened body shows; with 1.7 it
    // is 8.5, even, and the body flashes.
    const isFlashing = isFrightened && fright < FRIGHT_FLASH && isEven(5 * fright)
    const bodies = isFlashing ? sprites.flashing : isFrightened ? sprites.frightened : sprites.ghosts[kind]!
    stamp(surface, view, bodies(phaseFrame(10 * simTime + ghost.c)), ghost)
  }
  const eyes = isFrightened ? sprites.frightenedEyes : sprites.eyes
  stamp(surface, view, eyes(lookFrame(ghost)), ghost)
}

export function drawDisc(
  surface: Surface,
  view: View,
  sprites: Sprites,
  player: Pick<Player, 'r' | 'c' | 'dr' | 'dc' | 'mouth' | 'idx'>,
) {
  const { x, y } = at(view, player)
  const size = figure(view)
  mark(view, x, y, size)
  surface.save()
  surface.translate(x, y)
  // A step down, 1 and 0, gives a quarter turn clockwise. A stopped player is drawn unturned.
  if (!isStopped(player)) surface.rotate(Math.atan2(player.dr, player.dc))
  // Brings the sine from -1 to 1 into the range 0 to 1.
  const chewing = sprites.players[player.idx]!(frameOf(0.5 + 0.5 * Math.sin(2 * player.mouth)))
  surface.drawImage(chewing, -size / 2, -size / 2, size, size)
  surface.restore()
}

/** The disc spins and shrinks to nothing. */
function drawDying(surface: Surface, view: View, player: Player, seconds: number) {
  // After 0.55 seconds half is left. Dying lasts 1.3 seconds, longer than the 1.1 here, and `arc`
  // throws on a negative radius, hence the floor of 0.
  const left = Math.max(0, 1 - seconds / 1.1)
  const { x, y } = at(view, player)
  mark(view, x, y, view.tile)
  surface.fillStyle = PLAYER_SKINS[player.idx]!.rim
  surface.beginPath()
  surface.moveTo(x, y)
  surface.arc(x, y, 0.46 * view.tile * left, 6 * seconds, 6 * seconds + 2 * Math.PI * left)
  surface.fill()
}

export function drawPlayer(surface: Surface, view: View, sprites: Sprites, game: Game, player: Player) {
  if (!player.alive) return
  const isOwn = player === localPlayer(game)
  if (isOwn && game.mode === 'dying') return drawDying(surface, view, player, game.modeTimer)
  if (player.respawnT > 0 && isEven(10 * game.simTime)) return
  drawDisc(surface, view, sprites, player)
  if (isOwn || !player.name) return
  const { x, y } = at(view, player)
  const size = Math.max(12, Math.round(0.42 * view.tile))
  surface.globalAlpha = 0.85
  // The lower bound keeps names in the top rows from sliding out of the picture.
  stampText(surface, view, player.name, '#ffffff', size, x, Math.max(0.6 * size, y - 0.8 * view.tile))
  // The surface is shared, so whatever is drawn next would be translucent without this.
  surface.globalAlpha = 1
}

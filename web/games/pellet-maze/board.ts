import { fillRoom } from '../kit/board-size.ts'
import { sizeCanvas } from '../kit/canvas.ts'
import { byId } from '../kit/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { type Box, gradient, picture, type Surface } from '../kit/paint.ts'
import { whenIdle } from '../kit/when-idle.ts'
import { drawGhost, drawPlayer, stamp } from './actors.ts'
import type { Game } from './game.ts'
import { juice } from './juice.ts'
import { buildGrid, COLS, DOOR, type Grid, ROWS, type Spot, TREAT_TILE, tiles } from './maze.ts'
import { makeSprites, type Sprites } from './sprites.ts'
import { treatPicture } from './treat-pictures.ts'
import { TREATS } from './treats.ts'
import { at, drawDoor, drawTubes, type Glass, PINK, type View, wallPaths } from './walls.ts'

const LEAST_TILE = 8
/** Half of every outer wall lies beyond the picture, so who takes the tunnel is gone before coming back. */
const [WIDE, HIGH] = [COLS - 1, ROWS - 1]
const LIT: Glass = { light: '#ffc933', bright: '#fffaf0', core: '#6b1546' }

const powerSpots = buildGrid().flatMap((row, r) =>
  row.flatMap((code, c) => (code === tiles.power ? [{ r, c }] : [])),
)

function drawMaze(surface: Surface, view: View, glass: Glass) {
  drawTubes(surface, wallPaths(buildGrid(), view), view.tile, glass)
  drawDoor(surface, view, DOOR)
}

function drawFloor(surface: Surface, width: number, height: number) {
  surface.fillStyle = gradient(surface, [0, 0, 0, height], [0, '#120511'], [1, '#1a0a2b'])
  surface.fillRect(0, 0, width, height)
}

/** The maze on the page: a still picture of walls and pellets, and what moves over it. */
export function board(game: Game) {
  const root = byId('maze')
  const [canvas, lit] = [byId<HTMLCanvasElement>('mazeCanvas'), byId<HTMLCanvasElement>('mazeLit')]
  // Nothing behind an opaque surface has to be drawn.
  const surface = canvas.getContext('2d', { alpha: false })!
  const fine = Math.min(2, devicePixelRatio || 1)
  const treats = TREATS.map(({ name }) => treatPicture(name))
  const fun = juice()
  const later = whenIdle(draw)
  /** Tile of the room; the lobby stands before the maze, which is drawn when there is time or need. */
  let wanted = 0
  let view: View = { tile: 0, x: 0, y: 0 }
  let sprites: Sprites
  /** Floor and walls; the same with the pellets of `shown`. */
  let [empty, still] = [canvas, canvas]
  let shown: Grid = []

  const size = () => ({ width: WIDE * view.tile + 2 * view.x, height: HIGH * view.tile + 2 * view.y })

  function lay(tile: number) {
    const margin = Math.round(0.1 * tile)
    view = { tile, x: margin, y: margin }
    const { width, height } = size()
    Object.assign(root.style, { width: `${width}px`, height: `${height}px` })
    document.documentElement.style.setProperty('--maze-width', `${width}px`)
    sizeCanvas(canvas, width, height, fine)
    sizeCanvas(lit, width, height, fine)
    drawMaze(lit.getContext('2d')!, view, LIT)
    sprites = makeSprites(tile, fine)
    empty = picture(width, height, surface => {
      drawFloor(surface, width, height)
      drawMaze(surface, view, PINK)
    })
    shown = []
  }

  /** Copies a part of a picture that is as large as the maze to the same place. */
  function copy(onto: Surface, from: HTMLCanvasElement, { x, y, width, height }: Box) {
    // Whole pixels, or the edges of the copies would show.
    const [left, top] = [Math.floor(x * fine), Math.floor(y * fine)]
    const [wide, high] = [Math.ceil(width * fine) + 1, Math.ceil(height * fine) + 1]
    onto.drawImage(from, left, top, wide, high, left / fine, top / fine, wide / fine, high / fine)
  }

  const isPellet = (code?: number) => code === tiles.pellet
  /** Takes away what was eaten; a refilled maze is drawn anew. */
  function showFood() {
    const { width, height } = size()
    const isRefilled = game.grid.some((row, r) =>
      row.some((code, c) => isPellet(code) && !isPellet(shown[r]?.[c])),
    )
    if (isRefilled) {
      still = picture(width, height, surface => {
        surface.drawImage(empty, 0, 0, width, height)
        game.grid.forEach((row, r) => {
          row.forEach((code, c) => {
            if (isPellet(code)) stamp(surface, view, sprites.pellet, { r, c })
          })
        })
      })
      shown = game.grid.map(row => [...row])
      view.marks = [{ x: 0, y: 0, width, height }]
      return
    }
    shown.forEach((row, r) => {
      row.forEach((code, c) => {
        if (!isPellet(code) || isPellet(game.grid[r]![c])) return
        row[c] = tiles.floor
        const { x, y } = at(view, { r, c })
        const box = { x: x - view.tile / 2, y: y - view.tile / 2, width: view.tile, height: view.tile }
        copy(still.getContext('2d')!, empty, box)
        view.marks?.push(box)
      })
    })
  }

  function drawTreat() {
    if (!game.treat) return
    const { kind, t } = game.treat
    // It shrinks and grows before it goes.
    const small = t < 2 && Math.floor(5 * t) % 2 === 1
    stamp(surface, view, treats[TREATS.indexOf(kind)]!, TREAT_TILE, small ? 0.56 : 0.7)
  }

  function draw() {
    if (view.tile !== wanted) lay(wanted)
    showFood()
    for (const box of view.marks ?? []) copy(surface, still, box)
    view.marks = []
    const pulse = 0.8 + 0.25 * Math.sin(5 * game.simTime)
    for (const spot of powerSpots)
      if (game.grid[spot.r]![spot.c] === tiles.power) stamp(surface, view, sprites.power, spot, pulse)
    drawTreat()
    for (const [kind, ghost] of game.ghosts.entries()) drawGhost(surface, view, sprites, ghost, kind, game)
    for (const player of game.players) drawPlayer(surface, view, sprites, game, player)
    fun.draw(surface, view)
  }

  fillRoom(byId('mazeRoom'), { width: WIDE + 0.2, height: HIGH + 0.2, unit: 1 }, tile => {
    wanted = Math.max(LEAST_TILE, tile)
    later()
  })

  return {
    fun,
    draw,
    /** Page pixels of a place in the maze. */
    onPage({ r, c }: Spot) {
      const { left, top } = root.getBoundingClientRect()
      return { x: left + view.x + c * view.tile, y: top + view.y + r * view.tile }
    },
    /** The walls flare up so many times. */
    flare(times = 1) {
      if (isCalm()) return
      const frames = [{ opacity: 0 }, { opacity: 1, offset: 0.2 }, { opacity: 0 }]
      lit.animate(frames, { duration: 420, iterations: times })
    },
    shake() {
      if (isCalm()) return
      const jolts = Array.from({ length: 12 }, () => ({
        translate: `${7 * Math.random() - 3.5}px ${7 * Math.random() - 3.5}px`,
      }))
      root.animate([{}, ...jolts, {}], 400)
    },
  }
}
export type Board = ReturnType<typeof board>

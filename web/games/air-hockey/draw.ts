/*
 * Paints the game's state onto one canvas, in table units: table, flash, scores, trail, discs, ice
 * dust and banner, each over the one before. `fit` stores the two factors and passes to `redraw`,
 * which sizes the canvas, makes the pictures anew and ends in `render`. Before the first factor
 * has come there are no pictures, and both return at once. `render` changes the game in one point:
 * it takes away a flash that has run out.
 */
import { sizeCanvas } from '../kit/canvas.ts'
import { fade, type Surface } from '../kit/paint.ts'
import { colours } from './colours.ts'
import type { Frost } from './frost.ts'
import type { Game } from './game.ts'
import { FONT, makeDiscs, makeTable, type Sprite } from './pictures.ts'
import { HALF_Y, type Place, PUCK_R, TABLE_H, TABLE_W } from './table.ts'

/**
 * Has to match the length of a flash in game.ts: with a smaller number here the light would start
 * above its full strength.
 */
const FLASH_MS = 450
const MIDDLE = TABLE_W / 2
const YELLOW = '#facc15'

const WAITING = { connection: 'RECONNECTING…', opponent: 'WAITING FOR OPPONENT…' }
/** Nobody moves the puck until it is there. */
export type WaitsFor = keyof typeof WAITING

const write = (surface: Surface, text: string, y: number, size: number, colour: string) => {
  surface.font = `900 ${size}px ${FONT}`
  surface.fillStyle = colour
  surface.fillText(text, MIDDLE, y)
}

function drawTrail(surface: Surface, trail: Place[]) {
  surface.fillStyle = '#fff'
  trail.forEach(({ x, y }, i) => {
    // Older places are fainter and smaller. Of ten, the first has an opacity of 0.018 and 0.4 of
    // the puck's radius, the last 0.18 and 0.85. The angle of 7 is more than a full turn, which
    // closes the circle.
    surface.globalAlpha = ((i + 1) / trail.length) * 0.18
    surface.beginPath()
    surface.arc(x, y, PUCK_R * (0.4 + (0.5 * i) / trail.length), 0, 7)
    surface.fill()
  })
  surface.globalAlpha = 1
}

/** The table and what moves on it, as large as the page has room for. */
export function tableView(canvas: HTMLCanvasElement, game: Game, frost: Frost) {
  const surface = canvas.getContext('2d')!
  // A factor of 0 means that no size is known yet; `table` and `discs` are unset for as long.
  let [factor, scale] = [0, 1]
  let table: HTMLCanvasElement
  let discs: ReturnType<typeof makeDiscs>

  const drawSprite = ({ image, size }: Sprite, { x, y }: Place) =>
    surface.drawImage(image, x - size / 2, y - size / 2, size, size)

  function drawBanner(waitsFor?: WaitsFor) {
    const { own, rival } = colours
    if (waitsFor) write(surface, WAITING[waitsFor], 650, 30, YELLOW)
    else if (game.banner === 'ready') write(surface, 'GET READY', 650, 30, YELLOW)
    else if (game.banner === 'host') write(surface, 'GOAL!', 650, 30, own)
    else if (game.banner) write(surface, 'RIVAL SCORES', 650, 30, rival)
  }

  /** Draws one moment. */
  function render(waitsFor?: WaitsFor) {
    if (!factor) return
    const { own, rival } = colours
    surface.drawImage(table, 0, 0, TABLE_W, TABLE_H)
    if (game.flash) {
      // Runs from 1 down to 0: with 225 of the 450 ms left it is 0.5, which gives an opacity of
      // 0.08.
      const left = (game.flash.until - game.now) / FLASH_MS
      const isOwn = game.flash.side === 'host'
      // In the colour of who scored.
      surface.fillStyle = fade(isOwn ? rival : own, 0.16 * Math.max(0, left))
      surface.fillRect(0, isOwn ? HALF_Y : 0, TABLE_W, HALF_Y)
      if (left <= 0) game.flash = undefined
    }
    surface.textAlign = 'center'
    write(surface, String(game.scoreRival), 420, 100, fade(rival, 0.16))
    write(surface, String(game.scoreHost), 555, 100, fade(own, 0.18))
    drawTrail(surface, game.trail)
    drawSprite(discs.puck, game.puck)
    drawSprite(discs.rival, game.rivalPaddle)
    drawSprite(discs.own, game.hostPaddle)
    frost.draw(surface)
    drawBanner(waitsFor)
  }

  function redraw() {
    if (!factor) return
    sizeCanvas(canvas, TABLE_W * factor, TABLE_H * factor, scale)
    surface.scale(factor, factor)
    table = makeTable(factor * scale)
    discs = makeDiscs(factor * scale)
    render()
  }

  return {
    render,
    redraw,
    // An argument left out keeps its value, so each of the two can change alone.
    fit(nextFactor = factor, nextScale = scale) {
      ;[factor, scale] = [nextFactor, nextScale]
      redraw()
    },
    get scale() {
      return scale
    },
    /** Where a page's point lies on the table, and the other way round. */
    screenToTable(x: number, y: number): Place {
      const box = canvas.getBoundingClientRect()
      return { x: ((x - box.left) / box.width) * TABLE_W, y: ((y - box.top) / box.height) * TABLE_H }
    },
    onPage({ x, y }: Place): Place {
      const box = canvas.getBoundingClientRect()
      return { x: box.left + (x / TABLE_W) * box.width, y: box.top + (y / TABLE_H) * box.height }
    },
  }
}

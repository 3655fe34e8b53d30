import { element } from '#web/frame/dom.ts'
import { setText } from '../kit/dom.ts'
import { type Cells, nextId, SIZE, type Tile } from './board.ts'
import type { Player } from './players.ts'

/** As long as a tile glides: see `.tile` in the style sheet. */
const GLIDE_MS = 120

export const tileClass = (value: number) => (value > 2048 ? 't-super' : `t-${value}`)

/** Puts a tile into its cell. */
export const put = (tile: HTMLElement, x: number, y: number) => {
  tile.style.setProperty('--x', String(x))
  tile.style.setProperty('--y', String(y))
}

/** A board in words. */
const describe = (cells: Cells) =>
  cells.map(row => row.map(tile => tile?.value ?? 'empty').join(' ')).join(', ')

/**
 * A board of page elements. A tile keeps its element while it lives, so that a move only changes places. Screen readers
 * read the own one; the others are told by their figures.
 */
export function boardView(isOwn: boolean) {
  const layer = element('div', 'tiles')
  if (isOwn) layer.role = 'img'
  else layer.ariaHidden = 'true'
  const banner = element('p', 'banner')
  banner.role = 'status'
  const holes = Array.from({ length: SIZE * SIZE }, () => element('i'))
  const root = element('div', 'board', ...holes, layer, banner)
  const shown = new Map<number, HTMLElement>()

  /** On the own board the two tiles of a merge glide together under the new one. */
  function melt(tile: Tile, x: number, y: number) {
    for (const id of tile.madeOf ?? []) {
      const old = shown.get(id ?? 0)
      if (!old) continue
      shown.delete(id!)
      put(old, x, y)
      setTimeout(() => old.remove(), GLIDE_MS)
    }
    tile.madeOf = undefined
  }

  function drawTile(tile: Tile, x: number, y: number) {
    tile.id ??= nextId()
    if (isOwn) melt(tile, x, y)
    const look = `tile ${tileClass(tile.value)}`
    let drawn = shown.get(tile.id)
    if (drawn) drawn.className = look
    else {
      const pop = tile.mergedThisTurn ? ' merged' : tile.appear ? ' appear' : ''
      drawn = element('b', look + pop, String(tile.value))
      shown.set(tile.id, drawn)
      layer.append(drawn)
    }
    tile.appear = false
    put(drawn, x, y)
    return tile.id
  }

  return {
    root,
    draw({ cells, gameOver, won }: Player['state']) {
      const living = new Set(
        cells.flatMap((row, y) => row.flatMap((tile, x) => (tile ? [drawTile(tile, x, y)] : []))),
      )
      for (const [id, tile] of shown) {
        if (living.has(id)) continue
        shown.delete(id)
        tile.remove()
      }
      if (isOwn) layer.ariaLabel = describe(cells)
      setText(banner, gameOver ? 'Game Over' : won ? 'You Win!' : '')
      banner.classList.toggle('won', won && !gameOver)
    },
  }
}

export interface BoardSize {
  /** Page pixels at factor 1. */
  width: number
  height: number
  /** The length that takes whole pixels at every factor: a cell of the board. */
  unit: number
}

/** How often a board fits its room; a cell of it has whole pixels, so that its edges are sharp. */
export function boardFactor({ width, height, unit }: BoardSize, roomWidth: number, roomHeight: number) {
  const factor = Math.min(roomWidth / width, roomHeight / height)
  return Math.max(1, Math.floor(factor * unit)) / unit
}

/**
 * Keeps a board as large as its room: an element that the style sheet stretches over what is free. `apply` runs with
 * the factor for all sizes given in page pixels, at once and whenever it changes. Styles find it in `--factor`.
 */
export function fillRoom(room: HTMLElement, size: BoardSize, apply: (factor: number) => void) {
  let now = 0
  const fill = () => {
    const factor = boardFactor(size, room.clientWidth, room.clientHeight)
    if (factor === now || !room.clientWidth) return
    now = factor
    document.documentElement.style.setProperty('--factor', String(factor))
    apply(factor)
  }
  new ResizeObserver(fill).observe(room)
  fill()
}

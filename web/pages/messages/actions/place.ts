/** Pixels: the floating picker, its least distance to the window's edges, and where it stands to its message. */
const WIDTH = 280
const HEIGHT = 56
const EDGE = 8
const OVERLAP = 12
const GAP = 6

/** On the message's own side, over its upper edge, or below it where there is no room. */
export function placeOfPicker(
  { left, right, top, bottom }: Pick<DOMRect, 'left' | 'right' | 'top' | 'bottom'>,
  isOwn: boolean,
  windowWidth: number,
) {
  const wanted = isOwn ? right - WIDTH : left
  const above = top - HEIGHT + OVERLAP
  return {
    left: Math.max(EDGE, Math.min(wanted, windowWidth - WIDTH - EDGE)),
    top: above >= EDGE ? above : bottom + GAP,
  }
}

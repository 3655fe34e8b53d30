/** Pixels that a card rises under the mouse. */
const LIFT = 8

/** The card leans towards the mouse: at its edges 4 degrees sideways and 2 up or down. */
export function tilt(box: Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>, x: number, y: number): string {
  const across = (x - box.left - box.width / 2) / (box.width / 2 || 1)
  const down = (y - box.top - box.height / 2) / (box.height / 2 || 1)
  return `perspective(1000px) translateY(${-LIFT}px) rotateY(${across * 4}deg) rotateX(${down * -2}deg)`
}

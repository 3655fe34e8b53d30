const reduced = matchMedia('(prefers-reduced-motion: reduce)')

/** The person wants less motion: no beams, flights, shakes or leaps, and a lobby that stands still. */
export const isCalm = () => reduced.matches

const SPRING = 'cubic-bezier(0.34, 1.56, 0.64, 1)'

/** A figure leaps up for a great moment and springs back. A leap that is under way isn't begun anew. */
export function leap(figure: Element) {
  if (isCalm() || figure.getAnimations().length) return
  const high = { scale: '1.5', rotate: '-4deg' }
  figure.animate([{ easing: 'ease-out' }, { ...high, offset: 120 / 420, easing: SPRING }, {}], 420)
}

/** A face hops when something lands on it. */
export function hop(face: Element) {
  if (isCalm()) return
  face.animate([{ easing: 'ease-out' }, { translate: '0 -6px', easing: SPRING }, {}], 300)
}

/*
 * Builds the circles that stand for people. An empty address goes straight to the initials, and a
 * photo that fails to load gives its place to them, so a circle shows one or the other.
 */
import { element } from '#web/frame/dom.ts'
import { photoAddress } from '#web/person/avatar-address.ts'

/** A circle with somebody's photo, else their initials. */
export function face(initials: string, url = ''): HTMLElement {
  const circle = element('span', 'game-face')
  fillFace(circle, initials, url)
  return circle
}
export function fillFace(circle: HTMLElement, initials: string, url = '') {
  if (!url) return circle.replaceChildren(initials)
  const image = element('img')
  image.alt = ''
  image.src = photoAddress(url)!
  image.addEventListener('error', () => circle.replaceChildren(initials), { once: true })
  circle.replaceChildren(image)
}

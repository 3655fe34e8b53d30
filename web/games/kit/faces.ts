import { element } from '#web/frame/dom.ts'
import { photoAddress } from '#web/person/avatar-address.ts'

/** A circle with somebody's photo, else their first letter. */
export function face(letter: string, url = ''): HTMLElement {
  const circle = element('span', 'game-face')
  fillFace(circle, letter, url)
  return circle
}
export function fillFace(circle: HTMLElement, letter: string, url = '') {
  if (!url) return circle.replaceChildren(letter)
  const image = element('img')
  image.alt = ''
  image.src = photoAddress(url)!
  image.addEventListener('error', () => circle.replaceChildren(letter), { once: true })
  circle.replaceChildren(image)
}

export const initial = (name: string) => ([...name][0] ?? '').toUpperCase()

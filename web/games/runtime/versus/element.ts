import { element } from '#web/frame/dom.ts'

export function button(label: string, press: () => void, quiet = false): HTMLButtonElement {
  const made = element('button', quiet ? 'mp-button quiet' : 'mp-button', label)
  made.type = 'button'
  made.addEventListener('click', press)
  return made
}

/** A circle with the person's photo, else their first letter. */
export function avatar(letter: string, url = ''): HTMLElement {
  const circle = element('span', 'mp-avatar')
  fillAvatar(circle, letter, url)
  return circle
}
export function fillAvatar(circle: HTMLElement, letter: string, url = '') {
  if (!url) return circle.replaceChildren(letter)
  const image = element('img')
  image.alt = ''
  image.src = url
  image.addEventListener('error', () => circle.replaceChildren(letter), { once: true })
  circle.replaceChildren(image)
}

export const initial = (name: string) => ([...name][0] ?? '').toUpperCase()

import type { ZerevizLocation } from '#core/globals/games.ts'
import { element, icon } from '#web/frame/dom.ts'
import spy from '../catalog/icons/zereviz.svg?raw'

const drawings = import.meta.glob<string>('./places/*.svg', { query: '?raw', import: 'default', eager: true })

/** A drawing stands for its emoji, which stays as its text. */
function drawn(look: string, drawing: string, emoji: string): HTMLElement {
  const made = element('span', look)
  made.ariaHidden = 'true'
  made.innerHTML = drawing
  made.append(element('span', 'unseen', emoji))
  return made
}

/** A place as a stamp shows it. */
export const placePicture = ({ id, emoji }: Pick<ZerevizLocation, 'id' | 'emoji'>) =>
  drawn('place-picture', drawings[`./places/${id}.svg`] ?? '', emoji)

/** An icon in the place of an emoji. */
export const drawnEmoji = (name: string, emoji: string) => [icon(name), element('span', 'unseen', emoji)]

export const spyPicture = () => drawn('spy-picture', spy, '🕵️')

/** A picture above its name, on paper with a torn edge. */
export const stampContent = (location: ZerevizLocation) => [
  placePicture(location),
  element('span', 'stamp-name', location.name),
]

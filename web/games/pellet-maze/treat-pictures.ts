import chocolate from '#ui/gifts/pictures/chocolate.svg?raw'
import diamond from '#ui/gifts/pictures/diamond.svg?raw'
import heart from '#ui/gifts/pictures/heart.svg?raw'
import rose from '#ui/gifts/pictures/rose.svg?raw'
import { element } from '#web/frame/dom.ts'
import ring from './pictures/ring.svg?raw'
import type { TreatName } from './treats.ts'

const drawings: Record<TreatName, string> = { rose, heart, chocolate, ring, diamond }

/** A drawing of its own for each place: as an image its colours can't be taken by another copy. */
export function treatPicture(name: TreatName): HTMLImageElement {
  const image = element('img')
  image.alt = ''
  // Without a size of its own some browsers draw nothing on a canvas.
  const sized = drawings[name].replace('<svg ', '<svg width="64" height="64" ')
  image.src = `data:image/svg+xml,${encodeURIComponent(sized)}`
  return image
}

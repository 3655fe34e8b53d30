import type { WhodunitSuspect } from '#core/globals/whodunit.ts'
import { element } from '#web/frame/dom.ts'

const files = import.meta.glob<string>('./pictures/*.svg', { query: '?raw', import: 'default', eager: true })

/** Of a portrait: the face alone, for small places. */
const CLOSE = 'viewBox="140 140 320 320"'

const addresses = new Map<string, string>()
function addressOf(name: string, close: boolean): string {
  const key = `${name}${close}`
  const known = addresses.get(key)
  if (known) return known
  // Without a size of its own some browsers draw nothing on a canvas.
  const drawing = files[`./pictures/${name}.svg`]!.replace('<svg ', '<svg width="320" height="320" ')
  const cut = close ? drawing.replace(/viewBox="[^"]+"/, CLOSE) : drawing
  const address = `data:image/svg+xml,${encodeURIComponent(cut)}`
  addresses.set(key, address)
  return address
}

/** The drawing of a clue, by its id. */
export function picture(name: string, { alt = '', close = false } = {}): HTMLImageElement {
  const image = element('img')
  image.alt = alt
  image.src = addressOf(name, close)
  return image
}

/** A portrait in front of the suspect's own wall. The emoji stays as the picture's text. */
export function portrait({ id, emoji }: Pick<WhodunitSuspect, 'id' | 'emoji'>, close = false) {
  const image = picture(id, { alt: emoji, close })
  image.className = `portrait ${id}`
  return image
}

import { within } from '#core/time/within.ts'

/** Milliseconds that a new view waits for its styles, so that it isn't seen without them. */
const STYLES_WAIT = 400
const SHEETS = 'head link[rel~="stylesheet"]'

export const addressesOf = (page: Document, elements: string, attribute: string) =>
  [...page.querySelectorAll(elements)].flatMap(element => element.getAttribute(attribute) || [])

/** The sheets of the page that shows now. Those of earlier pages are linked still. */
let shown = addressesOf(document, SHEETS, 'href')

/**
 * Links what another page has besides the sheets of this one, as the last. Each page's sheet draws the common controls
 * anew before it changes them: on the way back to a page, its own must stand behind all others again.
 */
export async function addSheets(page: Document) {
  const wanted = addressesOf(page, SHEETS, 'href')
  const loads = wanted.filter(href => !shown.includes(href)).map(linkAsLast)
  shown = wanted
  if (loads.length) await within(STYLES_WAIT, Promise.all(loads))
}

function linkAsLast(href: string): Promise<void> {
  const earlier = [...document.querySelectorAll(SHEETS)].filter(link => link.getAttribute('href') === href)
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href })
  document.head.append(link)
  return new Promise(done => {
    link.onload = () => {
      for (const each of earlier) each.remove()
      done()
    }
    link.onerror = () => {
      if (earlier.length) link.remove()
      done()
    }
  })
}

import { within } from '#core/time/within.ts'

/** Milliseconds that a new view waits for its styles, so that it isn't seen without them. */
const STYLES_WAIT = 400

export const addressesOf = (page: Document, elements: string, attribute: string) =>
  [...page.querySelectorAll(elements)].flatMap(element => element.getAttribute(attribute) || [])

/** Links what another page has besides the sheets of this one. */
export async function addSheets(page: Document) {
  const sheets = 'head link[rel~="stylesheet"]'
  const present = new Set(addressesOf(document, sheets, 'href'))
  const loads = addressesOf(page, sheets, 'href')
    .filter(href => !present.has(href))
    .map(href => {
      const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href })
      const settled = new Promise(done => {
        link.onload = link.onerror = done
      })
      document.head.append(link)
      return settled
    })
  if (loads.length) await within(STYLES_WAIT, Promise.all(loads))
}

/*
 * Fetches the map library, the widget and the stylesheet when first asked, and shares one promise
 * among the callers.
 */
import type {} from '#core/globals/map.ts'

const SHEET = '/css/map.css'

const add = <K extends 'script' | 'link'>(tag: K, values: Partial<HTMLElementTagNameMap[K]>) =>
  new Promise<void>((resolve, reject) => {
    const part = Object.assign(document.createElement(tag), values)
    part.onload = () => resolve()
    part.onerror = () => {
      // The next map that is opened tries again.
      part.remove()
      reject(new Error('The map did not load'))
    }
    document.head.append(part)
  })

/**
 * One after the other, since the widget's script needs the library when it runs. What is already
 * there isn't fetched again.
 */
async function loadScripts() {
  if (!('L' in window)) await add('script', { src: '/js/shared/vendor/leaflet.js' })
  if (!window.MapWidget) await add('script', { src: '/js/shared/components/map.js' })
}
async function load() {
  const hasSheet = document.querySelector(`link[href="${SHEET}"]`)
  await Promise.all([loadScripts(), hasSheet || add('link', { rel: 'stylesheet', href: SHEET })])
  return window.MapWidget!
}

let loading: ReturnType<typeof load> | undefined

/** The map widget. It is fetched when a page first needs one. */
export function loadMap(): ReturnType<typeof load> {
  loading ??= load().catch(error => {
    // A failed promise isn't kept, so the next call starts over, while callers of this one still
    // get the error.
    loading = undefined
    throw error
  })
  return loading
}

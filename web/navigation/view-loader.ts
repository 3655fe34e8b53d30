import { askFirst } from '../modal/ask-first.ts'
import { absolute, siteOrigin } from './address.ts'
import { addressesOf, addSheets } from './sheets.ts'
import { runScripts } from './view-scripts.ts'

/**
 * What goes on while the page around it changes: a running call in its hosts, the word on a lost network, and a match
 * that waits for an answer.
 */
const KEPT = '#incoming-call-container, #video-call-pip-portal, #lu-offline-banner, #lu-qm-prompt'

/** Where the view that the page shows now belongs. */
export const shownAt = { path: location.pathname, fragment: location.hash }
/** Paths of all views that this page has shown: steps back and forward lead to them. */
export const shownBefore = new Set([location.pathname])

let asked = 0
let turn: Promise<unknown> = Promise.resolve()

/** As the browser asks before a full load. */
const mayLeave = async () =>
  dispatchEvent(new Event('lu:view-leaving', { cancelable: true })) ||
  askFirst('Changes that you made here are not saved.', 'Leave This Page?', {
    confirmText: 'Leave',
    cancelText: 'Stay',
  })

/**
 * Puts another page's content in place of this one's. Swaps take turns, and one that was overtaken is dropped:
 * the page asked for last is the one that stays.
 */
export async function loadView(path: string, options?: { pushState?: boolean }): Promise<void> {
  if (!(await mayLeave())) {
    // A step back has changed the address already.
    if (options?.pushState === false) history.pushState({ path: shownAt.path }, '', shownAt.path)
    return
  }
  const mine = ++asked
  const address = path.startsWith('/') ? path : `/${path}`
  const page = await fetchPage(address)
  const shown = turn.then(async () => {
    if (mine !== asked) return false
    const header = document.getElementById('app-header-container')?.innerHTML ?? ''
    await addSheets(page)
    window._loadViewLoadedSrcs ??= new Set(addressesOf(document, 'script[src]', 'src'))
    replaceContent(page)
    // Before the scripts run, so that the header doesn't blink; they may have written into it afterwards.
    putHeader(header)
    await runScripts(newScripts(), window._loadViewLoadedSrcs)
    if (options?.pushState !== false && mine === asked) {
      history.pushState({ path: address }, '', address)
      scrollTo(0, 0)
    }
    Object.assign(shownAt, { path: location.pathname, fragment: location.hash })
    shownBefore.add(location.pathname)
    if (page.title) document.title = page.title
    return putHeader(header)
  })
  turn = shown.catch(() => {})
  if (await shown) await startHeader()
}

async function fetchPage(path: string): Promise<Document> {
  // A redirect would hide that the page is another one than was asked for.
  const ask = () => fetch(absolute(path), { redirect: 'manual' })
  let reply = await ask()
  const target = reply.status > 300 && reply.status < 309 ? reply.headers.get('Location') : null
  if (target && /^https?:\/\/localhost/.test(target) && !target.startsWith(siteOrigin())) reply = await ask()
  if (!reply.ok) throw new Error(`loadView fetch ${reply.status}`)
  return new DOMParser().parseFromString(await reply.text(), 'text/html')
}

function replaceContent(page: Document) {
  const fresh = [...page.body.children]
    .filter(element => !element.matches(KEPT))
    .map(element => document.importNode(element, true))
  for (const element of fresh) for (const host of element.querySelectorAll(KEPT)) host.remove()
  // The kept hosts stay where they are: moved, a video in them would stop.
  for (const element of [...document.body.children]) if (!element.matches(KEPT)) element.remove()
  document.body.append(...fresh)
  // The old page's timers and listeners go with its markup.
  window._luPage?.unmount()
  window._luPage = undefined
}

const newScripts = () => [...document.body.querySelectorAll('script')].filter(script => !script.closest(KEPT))

/** Puts the old header's markup into the new page; false where one of them has none. */
function putHeader(markup: string): boolean {
  const host = document.getElementById('app-header-container')
  if (!host || !markup) return false
  if (host.innerHTML !== markup) host.innerHTML = markup
  return true
}

async function startHeader() {
  try {
    await window.HeaderComponent?.init?.()
  } catch (error) {
    console.error('[Navigation] HeaderComponent.init() after loadView failed:', error)
  }
}

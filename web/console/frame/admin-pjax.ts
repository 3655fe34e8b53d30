import { addSheets } from '#web/navigation/sheets.ts'

/** Milliseconds that the next page has to arrive, before the browser fetches it by itself and says how that goes. */
const FETCH_LIMIT = 10_000

/** Scripts that run with every visit of their page. All others run once for the whole console. */
const isOfPage = (src: string) => src.includes('/js/admin') && !src.includes('/shared/')

const scriptsOf = (page: Document) =>
  [...page.querySelectorAll('body script[src]')].map(script => script.getAttribute('src')!)

let shown: { unmount(): void } | undefined
let isMoving = false
/** A step back or forward that came while another page was on its way: the address bar is there already. */
let missed: string | undefined

function load(src: string): Promise<void> {
  const script = document.createElement('script')
  // By another address, or the browser would not run it a second time.
  script.src = isOfPage(src) ? `${src}${src.includes('?') ? '&' : '?'}_pjax=${Date.now()}` : src
  return new Promise((resolve, reject) => {
    script.onload = () => resolve()
    script.onerror = () => reject(new Error(`script load failed: ${src}`))
    document.body.append(script)
  })
}

async function fetchPage(address: string): Promise<Document> {
  const reply = await fetch(address, {
    credentials: 'same-origin',
    signal: AbortSignal.timeout(FETCH_LIMIT),
  })
  if (!reply.ok) throw new Error(`HTTP ${reply.status}`)
  return new DOMParser().parseFromString(await reply.text(), 'text/html')
}

function endPage() {
  try {
    shown?.unmount()
  } catch (error) {
    console.warn('[AdminPJAX] The page ended badly:', error)
  }
  shown = undefined
  for (const script of document.querySelectorAll('script')) if (isOfPage(script.src)) script.remove()
}

async function move(address: string, place: HTMLElement, isStep: boolean) {
  const page = await fetchPage(address)
  const fresh = page.getElementById('app')
  if (!fresh) throw new Error('no #app in response')
  await addSheets(page)
  endPage()
  for (const script of fresh.querySelectorAll('script')) script.remove()
  place.replaceChildren(...[...fresh.childNodes].map(node => document.importNode(node, true)))
  if (page.title) document.title = page.title
  // Before the scripts run: they read the address.
  if (!isStep) {
    history.pushState(stateOf(address), '', address)
    missed = undefined
    scrollTo(0, 0)
  }
  const present = new Set(scriptsOf(document))
  for (const src of scriptsOf(page)) if (isOfPage(src) || !present.has(src)) await load(src)
  // Focus went with the link: a screen reader goes on at the new page's title.
  place.querySelector<HTMLElement>('h1')?.focus()
}

/** `within`: the site's own navigation has nothing to do with these steps. */
const stateOf = (url: string) => ({ pjax: true, url, within: true })

async function go(address: string, isStep: boolean) {
  if (isMoving) {
    if (isStep) missed = address
    return
  }
  const place = document.getElementById('app')
  if (!place) {
    location.href = address
    return
  }
  isMoving = true
  missed = undefined
  place.style.transition = 'opacity 0.12s ease'
  place.style.opacity = '0.55'
  try {
    await move(address, place, isStep)
  } catch (error) {
    console.warn(`[AdminPJAX] fallback to hard navigation: ${(error as Error).message}`)
    location.href = address
    return
  } finally {
    place.style.opacity = '1'
    isMoving = false
  }
  if (missed && missed !== address) await go(missed, true)
}

/** Takes over a plain click on a link of the console's menu. */
function onClick(event: MouseEvent) {
  const { target, button, metaKey, ctrlKey, shiftKey, altKey } = event
  const link = target instanceof Element && target.closest<HTMLAnchorElement>('a.admin-nav-item')
  // The browser opens a new tab or window.
  if (!link || button || metaKey || ctrlKey || shiftKey || altKey) return
  const { origin, pathname, search, href } = link
  if (origin !== location.origin || (pathname === location.pathname && !search)) return
  event.preventDefault()
  void go(href, false)
}

history.replaceState(stateOf(location.href), '')
document.addEventListener('click', onClick)
addEventListener('popstate', ({ state }) => {
  if (state?.pjax === true && state.url) void go(state.url, true)
})
// The browser may bring back a page from its memory that had ended before it left.
addEventListener('pageshow', ({ persisted }) => {
  if (persisted && !shown) location.reload()
})
window.AdminPJAX = {
  register(app) {
    shown = app
  },
  navigate: address => go(address, false),
}

import { deafAtFirst } from '#core/page/deaf-at-first.ts'
import { makeInert } from '#core/page/inert.ts'
import { keepTabInside } from '#core/page/keep-tab-inside.ts'
import { onEscape, openLayer } from '#core/page/open-layers.ts'
import { openersNow } from '#core/page/opener.ts'
import { element } from '#web/frame/dom.ts'

/** What can lie over a call screen, or hold one. */
const REACHABLE =
  'script, #lu-toast-container, #cookie-consent-banner, #incoming-call-container, [role="alertdialog"]'

/** Where call screens lie. It stays while views change around it. */
function place(): HTMLElement {
  const found = document.getElementById('incoming-call-container')
  if (found) return found
  const made = element('div')
  made.id = 'incoming-call-container'
  document.body.append(made)
  return made
}

export function addSheet() {
  if (document.querySelector('link[href*="/css/incoming-call"]')) return
  const link = { id: 'incoming-call-css', rel: 'stylesheet', href: '/css/incoming-call.css' }
  document.head.append(Object.assign(document.createElement('link'), link))
}

/** Puts a screen where it can be shown, with its styles. */
export function prepare(screen: HTMLElement) {
  addSheet()
  const host = place()
  if (screen.parentElement !== host) host.append(screen)
}

/**
 * Keeps fingers, keys and screen readers on a screen that covers the window. None of its buttons gets the focus: whoever
 * is typing must not press one, nor whoever tapped what was there before. `close` follows Escape and the way back.
 * Returns what gives the page back.
 */
export function cover(screen: HTMLElement, close: () => void): () => void {
  const openers = openersNow(screen)
  const beside = [...document.body.children, ...(screen.parentElement?.children ?? [])]
  const behind = beside.filter(part => !part.contains(screen) && !part.matches(REACHABLE)).map(makeInert)
  const leave = openLayer(close, Number(screen.style.zIndex))
  deafAtFirst(screen)
  const onKey = (event: KeyboardEvent) => {
    onEscape(event)
    keepTabInside(screen, event)
  }
  screen.addEventListener('keydown', onKey)
  screen.focus({ preventScroll: true })
  return () => {
    leave()
    for (const free of behind) free()
    screen.removeEventListener('keydown', onKey)
    // A call that was taken leads back to what was used before it rang.
    openers.find(opener => opener.isConnected && !opener.closest('[hidden]'))?.focus({ preventScroll: true })
  }
}

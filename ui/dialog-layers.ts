import { makeInert } from '#core/page/inert.ts'
import { beginAt, goOnBeside, type Place, placesOf } from '#core/page/keep-place.ts'
import { openersNow } from '#core/page/opener.ts'

export interface Dialog {
  element: HTMLElement
  /** What had the focus before, and what had it before that. */
  openers: HTMLElement[]
  /** Where the first of them was: what is done in the dialog may take it away. */
  places: Place[]
  free: () => void
}
const nothing = () => {}

/** Those that are open. */
let open: Dialog[] = []
let freeBehind: (() => void)[] = []
let freeShared: (() => void)[] = []
/** What lies behind all dialogs: the app's screens, or the parts of a page of the site. */
function behind() {
  const screens = document.querySelectorAll('.screens')
  if (screens.length) return [...screens]
  return [...document.querySelectorAll('main, header, footer')].filter(
    part => !part.closest('.lu-modal, [role="dialog"]'),
  )
}
/** The modals that the app shares with the site. */
const shared = () => [...document.querySelectorAll<HTMLElement>('.lu-modal:not([hidden])')]

export function levelOf(element: Element) {
  let level = 0
  for (let node: Element | null = element; node; node = node.parentElement)
    level = Math.max(level, Number(getComputedStyle(node).zIndex) || 0)
  return level
}

/**
 * Leaves only the dialog that lies on top within reach, also of screen readers that pay no heed to `aria-modal`. What
 * arrives during a call opens under it.
 */
function arrange(): Dialog | undefined {
  const top = open.reduce<Dialog | undefined>((above, next) => {
    const higher = above ? levelOf(next.element) - levelOf(above.element) : 1
    // At the same height, the browser draws the later one in the page on top.
    const isLater =
      above && above.element.compareDocumentPosition(next.element) & Node.DOCUMENT_POSITION_FOLLOWING
    return higher > 0 || (!higher && isLater) ? next : above
  }, undefined)
  const before = freeBehind
  freeBehind = top ? behind().map(makeInert) : []
  for (const free of before) free()
  const sharedBefore = freeShared
  freeShared = top
    ? shared()
        .filter(modal => levelOf(modal) < levelOf(top.element))
        .map(makeInert)
    : []
  for (const free of sharedBefore) free()
  for (const dialog of open) {
    const { free, element } = dialog
    // A part of a dialog can be one itself.
    dialog.free = top && !element.contains(top.element) ? makeInert(element) : nothing
    free()
  }
  return top
}

/** Opens a layer. It takes the focus when it lies on top. */
export function enter(element: HTMLElement): Dialog {
  const openers = openersNow(element)
  const dialog: Dialog = { element, openers, places: placesOf(openers[0]), free: nothing }
  open.push(dialog)
  if (arrange() === dialog && !element.contains(document.activeElement))
    element.focus({ preventScroll: true })
  return dialog
}

const isReachable = (element?: HTMLElement | null) => element?.isConnected && !element.closest('[inert]')

/** Closes a layer, and gives the focus back to what was used before. */
export function leave(dialog: Dialog) {
  const { activeElement } = document
  const hadFocus = activeElement === document.body || dialog.element.contains(activeElement)
  open = open.filter(other => other !== dialog)
  dialog.free()
  const top = arrange()?.element
  if (!hadFocus) return
  const modal = shared().filter(isReachable).at(-1)?.querySelector<HTMLElement>('[role="dialog"]')
  const front = modal ?? top
  const opener = dialog.openers.find(element => isReachable(element) && (!front || front.contains(element)))
  const next = opener ?? front ?? frontScreen()
  if (!next) goOnBeside(dialog.places)
  // What the dialog has set going may keep its opener from being pressed again, and so from the focus.
  else if (next.matches(':disabled')) beginAt(next.parentElement!)
  else next.focus({ preventScroll: true })
}
// One that opens late may lie under a dialog.
window.addEventListener('lu:modal-opened', () => {
  const top = arrange()?.element
  if (top && !isReachable(document.activeElement as HTMLElement)) top.focus({ preventScroll: true })
})
const frontScreen = () =>
  [...document.querySelectorAll<HTMLElement>('.screen-layer > .view')].filter(isReachable).at(-1)

import { makeInert } from '#core/page/inert.ts'

export interface Dialog {
  element: HTMLElement
  /** What had the focus before. */
  opener: HTMLElement | null
  free: () => void
}
const nothing = () => {}

/** Those that are open. */
let open: Dialog[] = []
let freeScreens = nothing
let freeShared: (() => void)[] = []
/** The modals that the app shares with the site. */
const shared = () => [...document.querySelectorAll<HTMLElement>('.lu-modal:not([hidden])')]

function levelOf(element: Element) {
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
  const screens = top && document.querySelector('.screens')
  const before = freeScreens
  freeScreens = screens ? makeInert(screens) : nothing
  before()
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
  const opener = document.activeElement as HTMLElement | null
  const dialog: Dialog = { element, opener, free: nothing }
  open.push(dialog)
  if (arrange() === dialog && !element.contains(opener)) element.focus({ preventScroll: true })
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
  const { opener } = dialog
  const modal = shared().filter(isReachable).at(-1)?.querySelector<HTMLElement>('[role="dialog"]')
  const front = modal ?? top
  if (isReachable(opener) && (!front || front.contains(opener))) opener!.focus({ preventScroll: true })
  else (front ?? frontScreen())?.focus({ preventScroll: true })
}
// One that opens late may lie under a dialog.
window.addEventListener('lu:modal-opened', () => {
  const top = arrange()?.element
  if (top && !isReachable(document.activeElement as HTMLElement)) top.focus({ preventScroll: true })
})
const frontScreen = () =>
  [...document.querySelectorAll<HTMLElement>('.screen-layer > .view')].filter(isReachable).at(-1)

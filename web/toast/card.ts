/*
 * Builds the parts of a toast: its card, the shared styles and the element that holds the cards.
 * The caller gets the card with its close button and progress bar, and has to attach it and wire
 * up its behaviour. Styles and holder are looked up by id, so repeated calls reuse them.
 */
import type { ToastType } from '#core/globals/interface.ts'
import { plain } from '#core/text/plain.ts'
import { element, icon } from '#web/frame/dom.ts'
import styles from './toast.css?inline'

const icons: Record<ToastType, string> = {
  success: 'check_circle',
  error: 'error',
  warning: 'warning',
  info: 'info',
}
/**
 * Checks own keys, so an inherited name such as `constructor` becomes `info` like any unknown
 * type.
 */
export const typeOf = (type: string): ToastType => (Object.hasOwn(icons, type) ? (type as ToastType) : 'info')

export function buildCard(message: string, type: ToastType, duration: number) {
  const close = element('button', 'lu-toast-close', icon('close'))
  close.type = 'button'
  close.setAttribute('aria-label', 'Dismiss notification')
  const progress = element('div', 'lu-toast-progress')
  // The pages' rule for reduced motion cuts every animation short; this one tells the time that is left.
  progress.style.setProperty('animation-duration', 'var(--lu-toast-duration)', 'important')
  const card = element(
    'div',
    'lu-toast',
    icon(icons[type], 'filled lu-toast-icon'),
    element('div', 'lu-toast-message', plain(message)),
    close,
    progress,
  )
  card.dataset.type = type
  // Screen readers announce an `alert` at once, but a `status` when they are idle.
  card.setAttribute('role', type === 'error' ? 'alert' : 'status')
  // Set on the card and inherited by the progress bar: 5000 gives an animation of `5000ms`.
  card.style.setProperty('--lu-toast-duration', `${duration}ms`)
  return { card, close, progress }
}

export function addStyles() {
  if (document.getElementById('lu-toast-styles')) return
  const sheet = element('style', '', styles)
  sheet.id = 'lu-toast-styles'
  document.head.append(sheet)
}

/** The element that holds the toasts: the app brings its own, a page gets one at its first toast. */
export function findStack(): HTMLElement {
  let stack = document.getElementById('lu-toast-container') ?? document.getElementById('toast-container')
  if (!stack) {
    stack = document.createElement('div')
    stack.setAttribute('role', 'group')
    stack.setAttribute('aria-label', 'Notifications')
    document.body.append(stack)
  }
  // Gives a new or differently named holder the id that the next call looks for first.
  stack.id = 'lu-toast-container'
  if (stack.getAttribute('aria-live') !== 'polite') {
    stack.setAttribute('aria-live', 'polite')
    stack.setAttribute('aria-atomic', 'false')
  }
  return stack
}

import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useKeyboard } from '../native/keyboard.ts'
import { isNative } from '../native/phone.ts'

/** Pixels between a field and what would cover it. */
const ABOVE = 8
const BELOW = 16

/** Places that look after their fields themselves. */
const EXCEPT = '.chat-input-bar, .chat-overlay, .chat-input-strip, .auth-main, .chat-view textarea'
const FIELD = 'input, textarea, [contenteditable]:not([contenteditable="false"])'
const TAPPED = `${FIELD}, button, a, label, select, [role="button"]`

const pixels = (name: string) =>
  Math.max(0, Number.parseFloat(getComputedStyle(document.documentElement).getPropertyValue(name)) || 0)

/** The keyboard covers half of the screen: moves the field that is written in to where it can be seen. */
function showField() {
  const field = document.activeElement
  if (!field || field === document.body || field.closest(EXCEPT)) return
  const { top, bottom } = field.getBoundingClientRect()
  const inset = pixels('--safe-area-top')
  const end = Math.min(window.innerHeight, useKeyboard().windowHeight.value) - BELOW
  const way = top < inset ? top - inset - ABOVE : Math.max(0, bottom - end)
  if (way) scrollerOf(field).scrollBy({ top: way, behavior: 'smooth' })
}

function scrollerOf(element: Element): Element | Window {
  for (let node = element.parentElement; node; node = node.parentElement)
    if (/auto|scroll|overlay/.test(getComputedStyle(node).overflowY)) return node
  return window
}

/** A tap beside the field closes the keyboard. */
function leaveField({ target }: TouchEvent) {
  const field = document.activeElement
  if (!(field instanceof HTMLElement) || !field.matches(FIELD) || !(target instanceof Element)) return
  if (!field.contains(target) && !target.closest(TAPPED)) field.blur()
}

/** What a phone's browser would do by itself for the field that is written in. */
export function useFieldInView() {
  if (!isNative()) return
  useWindowEvent('keyboardDidShow', () => requestAnimationFrame(showField))
  useWindowEvent('touchstart', leaveField, { passive: true })
}

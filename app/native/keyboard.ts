import { getCurrentInstance, onMounted, onUnmounted, readonly, ref } from 'vue'
import type { SoftKeyboardEvent } from '#core/globals/app.ts'
import { hasPlugin, isNative, platform, plugin } from './phone.ts'

interface KeyboardPlugin {
  setScroll(options: { isDisabled: boolean }): Promise<void>
  setAccessoryBarVisible(options: { isVisible: boolean }): Promise<void>
  setResizeMode(options: { mode: 'none' }): Promise<void>
}

/** Pixels: less is no other keyboard, but a row of suggestions that came or went. */
const ANOTHER = 60
/** Pixels that a viewport may be off by rounding. */
const ROUNDING = 2
/** Milliseconds in which the next field may take the keyboard over. */
const TAKE_OVER = 200
/** Pixels that the screens need at least. */
const LOWEST = 240

/** Pixels; 0 while the keyboard is closed. */
const keyboardHeight = ref(0)
const isKeyboardVisible = ref(false)
/** Pixels of the window that can be seen above the keyboard. */
const windowHeight = ref(window.innerHeight)

/** The window's height without a keyboard, and the largest one seen since the phone was last turned. */
let stableHeight = window.innerHeight
let largestHeight = window.innerHeight
let width = window.innerWidth
let hiding: ReturnType<typeof setTimeout> | undefined

const root = document.documentElement
const viewportHeight = () => Math.round(window.visualViewport?.height ?? 0)
const heightOf = ({ keyboardHeight, keyboardheight, detail }: SoftKeyboardEvent) =>
  keyboardHeight ?? keyboardheight ?? detail?.keyboardHeight ?? detail?.keyboardheight ?? 0

function setKeyboard(height: number) {
  keyboardHeight.value = height
  isKeyboardVisible.value = height > 0
  root.classList.toggle('keyboard-visible', height > 0)
  root.style.setProperty('--keyboard-height', `${height}px`)
}
function setVisible(height: number) {
  windowHeight.value = height
  root.style.setProperty('--app-viewport-height', `${Math.max(height, LOWEST)}px`)
}

function visibleAbove(keyboard: number): number {
  const viewport = viewportHeight()
  if (viewport > 0 && viewport < stableHeight) return viewport
  return Math.min(window.innerHeight, largestHeight - keyboard)
}

function onResize() {
  const isTurned = window.innerWidth !== width
  // With the keyboard open, only an iPhone's window still has its whole height.
  if (isKeyboardVisible.value && !(isTurned && platform() === 'ios')) return
  width = window.innerWidth
  stableHeight = window.innerHeight
  largestHeight = isTurned ? stableHeight : Math.max(largestHeight, stableHeight)
  setVisible(isKeyboardVisible.value ? visibleAbove(keyboardHeight.value) : stableHeight)
}
function onViewportResize() {
  if (!isKeyboardVisible.value) setVisible(visibleAbove(0))
}

function cancelHiding() {
  clearTimeout(hiding)
  hiding = undefined
}

function willShow(event: SoftKeyboardEvent) {
  const height = heightOf(event)
  if (!height) return
  cancelHiding()
  const before = keyboardHeight.value
  setKeyboard(height)
  if (!before || Math.abs(height - before) > ANOTHER) setVisible(visibleAbove(height))
}

function didShow(event: SoftKeyboardEvent) {
  if (!isKeyboardVisible.value) willShow(event)
  else if (platform() === 'ios') {
    const height = heightOf(event) || keyboardHeight.value
    if (Math.abs(height - keyboardHeight.value) > ANOTHER) setKeyboard(height)
    const visible = visibleAbove(keyboardHeight.value)
    if (Math.abs(visible - windowHeight.value) > ANOTHER) setVisible(visible)
  } else {
    const viewport = viewportHeight()
    const isOther = Math.abs(viewport - windowHeight.value) > ROUNDING
    if (viewport > 0 && viewport < largestHeight && isOther) setVisible(viewport)
  }
  if (isKeyboardVisible.value) keepPageStill(true)
}

/** While the next field takes the keyboard over, nothing may jump. */
function willHide() {
  cancelHiding()
  hiding = setTimeout(() => {
    hiding = undefined
    setKeyboard(0)
    setVisible(stableHeight)
  }, TAKE_OVER)
}

function didHide() {
  if (isKeyboardVisible.value && !hiding) {
    const viewport = viewportHeight()
    // Only the field has changed: the keyboard is still there.
    if (!viewport || viewport < stableHeight - ANOTHER) return
  }
  cancelHiding()
  setKeyboard(0)
  keepPageStill(false)
  onResize()
}

const shell = () => plugin<KeyboardPlugin>('Keyboard')

/** An iPhone would push the whole page up to show the field. */
function keepPageStill(isDisabled: boolean) {
  if (platform() !== 'ios' || !hasPlugin('Keyboard')) return
  shell()
    .setScroll({ isDisabled })
    .catch(() => {})
}

/** At the app's start: no bar of the shell above the keyboard, and an iPhone leaves the layout to us. */
export function takeOverKeyboard(): void {
  if (!hasPlugin('Keyboard')) return
  shell()
    .setAccessoryBarVisible({ isVisible: false })
    .catch(() => {})
  if (platform() !== 'ios') return
  shell()
    .setResizeMode({ mode: 'none' })
    .catch(() => {})
}

let consumers = 0
let listening: AbortController | undefined
const events = {
  keyboardWillShow: willShow,
  keyboardDidShow: didShow,
  keyboardWillHide: willHide,
  keyboardDidHide: didHide,
}

function join() {
  if (!consumers++) {
    listening = new AbortController()
    const { signal } = listening
    window.addEventListener('resize', onResize, { signal })
    window.visualViewport?.addEventListener('resize', onViewportResize, { signal })
    if (isNative())
      for (const [name, listener] of Object.entries(events))
        window.addEventListener(name as keyof typeof events, listener, { signal })
  }
  onResize()
}
function leave() {
  if (!--consumers) listening?.abort()
}

/**
 * The phone's soft keyboard, one view of it for the whole app. Styles find it on the root element:
 * `--keyboard-height`, `--app-viewport-height` and the class `keyboard-visible`.
 */
export function useKeyboard() {
  if (getCurrentInstance()) {
    onMounted(join)
    onUnmounted(leave)
  }
  return {
    keyboardHeight: readonly(keyboardHeight),
    isKeyboardVisible: readonly(isKeyboardVisible),
    windowHeight: readonly(windowHeight),
  }
}

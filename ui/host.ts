import { type Ref, ref } from 'vue'
import { useWindowEvent } from './useWindowEvent.ts'

/** Short pulses that answer the finger. */
export interface Haptics {
  tap(): Promise<void>
  impact(style?: 'light' | 'medium' | 'heavy'): Promise<void>
  notification(type?: 'success' | 'warning' | 'error'): Promise<void>
  selection(): Promise<void>
}
export interface SoftKeyboard {
  /** Pixels; 0 while it is closed. */
  keyboardHeight: Readonly<Ref<number>>
  /** Pixels of the window that can be seen above it. */
  windowHeight: Readonly<Ref<number>>
}
interface Host {
  haptics: Haptics
  useKeyboard: () => SoftKeyboard
}

const silent = async () => {}
function noKeyboard(): SoftKeyboard {
  const windowHeight = ref(window.innerHeight)
  useWindowEvent('resize', () => {
    windowHeight.value = window.innerHeight
  })
  return { keyboardHeight: ref(0), windowHeight }
}

/** A page on a desk feels nothing and has no keyboard on its screen. */
let host: Host = {
  haptics: { tap: silent, impact: silent, notification: silent, selection: silent },
  useKeyboard: noKeyboard,
}

/** Hands in what the controls need of the phone, before the first of them is drawn. */
export function setHost(given: Partial<Host>) {
  host = { ...host, ...given }
}
export const useHaptics = (): Haptics => host.haptics
export const useKeyboard = (): SoftKeyboard => host.useKeyboard()

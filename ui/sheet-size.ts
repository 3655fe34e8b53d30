/** Pixels of a sheet's handle: what stays free above a sheet that stands on the keyboard, too. */
const HANDLE = 44
/**
 * In a window that is lower than this, as on a phone held sideways, a sheet gets the height below if there is room.
 * Both are meant for the usual text size: larger text makes a window lower.
 */
const LOW_WINDOW = 600
const LEAST = 320
const TEXT = 17
const textScale = () =>
  (Number.parseFloat(getComputedStyle(document.documentElement).fontSize) || TEXT) / TEXT

/** Height of a sheet and room for its content in pixels, and where its lower edge lies. */
interface SheetSize {
  height: number
  room: number
  bottom: string
}

/** `window` is what can be seen above the keyboard. */
export const sizeOnKeyboard = (window: number): SheetSize => ({
  height: window - HANDLE,
  room: window - 2 * HANDLE,
  // Where the phone makes the page smaller for its keyboard, the bottom of the page is the right place already.
  bottom: `max(0px, 100vh - ${window}px)`,
})

/** The sheet takes `fraction` of the window. */
export function sizeAtRest(window: number, fraction: number, bottom: string): SheetSize {
  const part = Math.round(window * fraction)
  const scale = Math.max(1, textScale())
  const isLow = window < LOW_WINDOW * scale && bottom === '0px'
  const height = isLow ? Math.max(part, Math.min(LEAST * scale, window - HANDLE)) : part
  return { height, room: height - 50, bottom }
}

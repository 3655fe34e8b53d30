/*
 * Translates keys, touch buttons and fingers on the board into actions, which all end in the one
 * `act` that the caller passes. Only the keyboard asks `playing` here, to decide whether a key
 * belongs to the game or to the page; the other ways call `act` regardless and leave that check to
 * it.
 */
import { byId } from '../kit/dom.ts'
import type { Action } from './actions.ts'
import { gestures } from './gestures.ts'

type Act = (action: Action) => void

const KEYS: Record<string, Action> = {
  ArrowLeft: 'left',
  ArrowRight: 'right',
  ArrowDown: 'down',
  ArrowUp: 'turn',
  x: 'turn',
  z: 'turnBack',
  c: 'hold',
  ' ': 'drop',
}
const REPEAT_MS = 90

function bindKeys(act: Act, playing: () => boolean) {
  addEventListener('keydown', event => {
    // Letters are looked up in lower case, so Shift and Caps Lock don't matter; names such as
    // `ArrowLeft` must keep their capitals.
    const action = KEYS[event.key.length === 1 ? event.key.toLowerCase() : event.key]
    // Leaving before `preventDefault` lets the page have Ctrl+C, or the space bar when no run
    // plays.
    if (!action || !playing() || event.ctrlKey || event.metaKey || event.altKey) return
    event.preventDefault()
    act(action)
  })
}

/** A touch button acts when it is pressed, not when it is let go. */
function bindBtn(id: string, run: () => void, repeatMs?: number) {
  const button = byId(id)
  let repeat: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(repeat)
  button.addEventListener('pointerdown', event => {
    event.preventDefault()
    // A finger stays with the button that it pressed unless it is let go; then sliding off counts as leaving.
    if (button.hasPointerCapture(event.pointerId)) button.releasePointerCapture(event.pointerId)
    // A second finger on the same button would otherwise overwrite the first interval's id, and
    // that interval could no longer be stopped.
    stop()
    run()
    if (repeatMs) repeat = setInterval(run, repeatMs)
  })
  for (const end of ['pointerup', 'pointerleave', 'pointercancel']) button.addEventListener(end, stop)
  // Keys and screen readers press without a pointer.
  button.addEventListener('click', event => event.detail === 0 && run())
}

function bindBoard(act: Act) {
  const board = byId('hostCanvas')
  const fingers = gestures(act)
  const read = (finger: Touch, { timeStamp }: TouchEvent) => ({
    x: finger.clientX,
    y: finger.clientY,
    at: timeStamp,
  })
  // Passive listeners promise not to call `preventDefault`, so the browser needn't wait for them
  // before it scrolls.
  const options = { passive: true }
  board.addEventListener(
    'touchstart',
    event => fingers.start(read(event.targetTouches[0]!, event), event.targetTouches.length),
    options,
  )
  board.addEventListener('touchmove', event => fingers.move(read(event.targetTouches[0]!, event)), options)
  // A lifted finger is no longer among `targetTouches`; its last place is found in
  // `changedTouches`.
  board.addEventListener('touchend', event => fingers.end(read(event.changedTouches[0]!, event)), options)
}

export function bindControls(act: Act, playing: () => boolean) {
  bindKeys(act, playing)
  bindBoard(act)
  bindBtn('btnHold', () => act('hold'))
  bindBtn('btnLeft', () => act('left'), REPEAT_MS)
  bindBtn('btnRotate', () => act('turn'))
  bindBtn('btnRight', () => act('right'), REPEAT_MS)
  bindBtn('btnDrop', () => act('drop'))
}

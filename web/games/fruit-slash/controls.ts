import { ARROWS } from '../kit/hands.ts'
import { clamp } from '../kit/numbers.ts'
import { beginSwipe, moveBlade } from './cuts.ts'
import type { Run } from './run.ts'

/** Pixels a second of a blade that is led by keys, for each of the window's height. */
const KEY_PACE = 1.3
const nameOf = ({ key }: KeyboardEvent) => (key.length === 1 ? key.toLowerCase() : key)

/** A finger or the mouse draws the blade; so do the arrow keys. `swiped` runs at each swipe. */
export function bindControls(run: Run, swiped: () => void) {
  let finger: number | undefined
  const held = new Set<string>()
  let tip: { x: number; y: number } | undefined

  // Heard everywhere: a swipe may begin over the figures. The surface fills the window from its corner.
  const pointOf = ({ clientX, clientY, timeStamp }: PointerEvent) => ({
    x: clientX,
    y: clientY,
    t: timeStamp,
  })
  addEventListener('pointerdown', event => {
    if (event.button || (event.target as Element).closest?.('a, button, .overlay')) return
    // The newest finger has the blade: one that jumps between two would cut across the whole window.
    finger = event.pointerId
    tip = undefined
    beginSwipe(run, pointOf(event))
    swiped()
  })
  addEventListener('pointermove', event => {
    if (event.pointerId !== finger) return
    // The mouse was let go outside the window.
    if (event.pointerType === 'mouse' && !event.buttons) finger = undefined
    else moveBlade(run, pointOf(event))
  })
  for (const end of ['pointerup', 'pointercancel'] as const)
    addEventListener(end, ({ pointerId }) => {
      if (pointerId === finger) finger = undefined
    })

  addEventListener('keydown', event => {
    const key = nameOf(event)
    if (run.phase !== 'playing' || !ARROWS[key] || event.ctrlKey || event.metaKey || event.altKey) return
    event.preventDefault()
    if (!held.size) {
      tip ??= { x: run.width / 2, y: run.height / 2 }
      beginSwipe(run, { ...tip, t: event.timeStamp })
      swiped()
    }
    held.add(key)
  })
  addEventListener('keyup', event => held.delete(nameOf(event)))
  addEventListener('blur', () => held.clear())

  return {
    /** Where the blade of the keys waits. */
    get tip() {
      return run.phase === 'playing' ? tip : undefined
    },
    /** Once a frame. */
    step(dt: number, now: number) {
      if (!tip || !held.size) return
      const far = KEY_PACE * run.height * dt
      for (const key of held) {
        const [across, down] = ARROWS[key]!
        tip.x = clamp(tip.x + across * far, 0, run.width)
        tip.y = clamp(tip.y + down * far, 0, run.height)
      }
      moveBlade(run, { ...tip, t: now })
    },
  }
}

import { cameByButton } from '#core/page/own-way.ts'

const TOUCHES = ['pointerdown', 'keydown', 'wheel', 'touchstart'] as const

let touched: Promise<unknown> | undefined

/**
 * Before anybody is told that their messages were read: somebody else's link may have opened them, to learn who visits
 * it. From the first touch on, the person is reading.
 */
export function byOwnWill(): Promise<unknown> {
  touched ??=
    cameByButton() || navigator.userActivation?.hasBeenActive
      ? Promise.resolve()
      : new Promise(resolve => {
          for (const touch of TOUCHES)
            window.addEventListener(touch, resolve, { capture: true, once: true, passive: true })
        })
  return touched
}

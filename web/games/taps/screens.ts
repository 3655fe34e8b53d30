import { byId, panels } from '../kit/dom.ts'
import type { TapSounds } from './sounds.ts'

/**
 * Milliseconds in which a new screen takes no clicks: its button often lies where the last one was, and a double tap
 * would skip it. Play itself listens for touches, which begin before a click and aren't held back here.
 */
const ARRIVES_MS = 300

/** The screens of a page, one visible at a time. The first one shows at the start. */
export function screensOf<const Id extends string>(sounds: TapSounds, ...ids: Id[]) {
  const all = panels(...ids)
  let shown: Id = ids[0]!
  let arrived = Number.NEGATIVE_INFINITY
  const arrives = () => performance.now() - arrived < ARRIVES_MS

  document.querySelector('main')!.addEventListener(
    'click',
    event => {
      if (!arrives()) return
      if (!(event.target as Element).closest('section')) return
      event.preventDefault()
      event.stopImmediatePropagation()
    },
    true,
  )
  return {
    /** The screen has only just come: a touch was still meant for the last one. */
    arrives,
    isShown: (id: NoInfer<Id>) => shown === id,
    go(id: NoInfer<Id>) {
      // Some screens come by themselves, and browsers complain of sound that nobody has asked for.
      if (navigator.userActivation?.hasBeenActive !== false) sounds.unlock()
      shown = id
      arrived = performance.now()
      all.show(id)
      const screen = byId(id)
      screen.scrollTop = 0
      // For the keyboard and for screen readers.
      screen.focus({ preventScroll: true })
      sounds.blip(650, 0.08)
    },
  }
}

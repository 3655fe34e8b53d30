import { element } from '#web/frame/dom.ts'
import { setText } from '../kit/dom.ts'

const TAPS_MS = 900
const WINDOW_MS = 500

interface Facts {
  role: 'SOLO' | 'HOST' | 'GUEST'
  /** When the opponent's page was heard last. */
  lastPeerPktAt: number | undefined
  scale: number
  quality: number
}

/** How well frames and messages flow: three taps on the button show and hide it. */
export function debugDisplay(button: HTMLElement) {
  let taps: number[] = []
  let panel: HTMLElement | undefined
  let frames = 0
  let since = 0

  function toggleDbg() {
    if (panel) {
      panel.remove()
      panel = undefined
      return
    }
    panel = element('div', 'debug-display', 'collecting…')
    document.querySelector('main')!.append(panel)
  }
  // A tap here moves no paddle.
  button.addEventListener('pointerdown', event => event.stopPropagation())
  button.addEventListener('click', () => {
    const now = performance.now()
    taps = [...taps.filter(tap => now - tap <= TAPS_MS), now]
    if (taps.length < 3) return
    taps = []
    toggleDbg()
  })

  /** Once a frame of a match. */
  return function updateDbg(now: number, facts: () => Facts) {
    frames++
    since ||= now
    if (now - since < WINDOW_MS) return
    const fps = Math.round((frames * 1000) / (now - since))
    ;[frames, since] = [0, now]
    if (!panel) return
    const { role, lastPeerPktAt, scale, quality } = facts()
    const age = lastPeerPktAt === undefined ? '—' : `${Math.max(0, Math.round(now - lastPeerPktAt))}ms`
    setText(panel, `${fps}fps · ${role} · pkt ${age} · ${scale}x · q${quality}`)
  }
}

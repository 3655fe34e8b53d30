import { byId } from '../kit/dom.ts'
import { closeRoundResult, handleTap, isRemote, screens } from './game.ts'
import type { Side } from './match.ts'

const KEYS: Record<string, Side> = { KeyA: 'p1', ArrowUp: 'p1', KeyL: 'p2', ArrowDown: 'p2' }

/** Touches count when they begin, several fingers at once; a click without one comes from a screen reader. */
function onPress(element: HTMLElement, run: () => void) {
  element.addEventListener('pointerdown', event => {
    if (event.button) return
    event.preventDefault()
    run()
  })
  element.addEventListener('click', event => event.detail === 0 && run())
}

export function listen() {
  onPress(byId('halfP1'), () => handleTap('p1'))
  onPress(byId('halfP2'), () => handleTap('p2'))
  onPress(byId('roundResult'), closeRoundResult)
  addEventListener('keydown', event => {
    const isFree = screens.isShown('arenaScreen') && byId('exitModal').classList.contains('hidden')
    if (!isFree || event.ctrlKey || event.metaKey || event.altKey) return
    const isPlain = event.code === 'Space' || event.code === 'Enter'
    if (isPlain && document.activeElement === byId('exitBtn')) return
    const side = KEYS[event.code] ?? (isPlain ? 'p1' : undefined)
    if (!side) return
    event.preventDefault()
    // A key that is held down is one tap.
    if (event.repeat) return
    if (!byId('roundResult').classList.contains('hidden')) return closeRoundResult()
    // Two at one keyboard have a key each; the space bar is nobody's.
    if (isRemote()) handleTap('p1')
    else if (!isPlain) handleTap(side)
  })
}

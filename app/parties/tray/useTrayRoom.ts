import { ref } from 'vue'
import { useLater } from '#ui/useLater.ts'
import { COLLAPSED, PEEKING, type TraySnap } from './geometry.ts'

/** Milliseconds that the tray takes to its place. */
const SLIDE = 300

const hints: Record<TraySnap, string> = {
  expanded: 'swipe down to collapse',
  collapsed: 'swipe up to browse',
  peeking: 'swipe up for full list',
}

/** What the tray leaves to the map. Pulled up all the way, it lies over a map that stays as it is. */
export function useTrayRoom() {
  const snap = ref<TraySnap>('peeking')
  /** Pixels that the tray takes, and those that the map has given up. */
  const trayHeight = ref(PEEKING)
  const mapBottom = ref(PEEKING)
  const later = useLater()

  function onSnap(wanted: TraySnap) {
    snap.value = wanted
    if (wanted === 'expanded') return
    trayHeight.value = wanted === 'collapsed' ? COLLAPSED : PEEKING
    const follow = () => {
      mapBottom.value = trayHeight.value
    }
    // The map goes only when the tray has covered its place.
    if (trayHeight.value > mapBottom.value) later(follow, SLIDE)
    else follow()
  }
  return { snap, trayHeight, mapBottom, hint: () => hints[snap.value], onSnap }
}

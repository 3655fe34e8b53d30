import { onScopeDispose, watch } from 'vue'
import { type LayerId, openLayer } from '#core/page/open-layers.ts'
import { useIsOverScreens } from './screen.ts'

/** Those open sheets that lie over all screens, a call for instance. */
const overlays = new Set<LayerId>()

/**
 * Enters something that lies over the page in the list of what is open while `isOpen` holds: the way back and Escape then
 * close it, if nothing lies on top. `level` is its stacking order.
 */
export function useOpenSheet(id: LayerId, isOpen: () => boolean, close: () => void, level?: number) {
  const isOverlay = useIsOverScreens()
  let leave = () => {}
  function follow(open: boolean) {
    leave()
    leave = () => {}
    overlays.delete(id)
    if (!open) return
    if (isOverlay) overlays.add(id)
    leave = openLayer(close, level, id)
  }
  watch(isOpen, follow, { immediate: true })
  onScopeDispose(() => follow(false))
}

function changeLocks(by: number) {
  const held = Number.isFinite(window.__luScrollLocks) ? window.__luScrollLocks! : 0
  const locks = Math.max(0, held + by)
  window.__luScrollLocks = locks
  document.body.style.overflow = locks ? 'hidden' : ''
}

/** Keeps the page from scrolling while `isHeld` is true and its component lives. */
export function useScrollLock(isHeld: () => boolean) {
  let holds = false
  function hold(wanted: boolean) {
    if (wanted !== holds) changeLocks(wanted ? 1 : -1)
    holds = wanted
  }
  watch(isHeld, hold, { immediate: true })
  onScopeDispose(() => hold(false))
}

/** For a change of screens: a sheet that was left open keeps nothing locked. */
export function resetSheets() {
  for (const id of window.__openSheets ?? []) if (!overlays.has(id)) window.__openSheets!.delete(id)
  window.__luScrollLocks = 0
  document.body.style.overflow = ''
}

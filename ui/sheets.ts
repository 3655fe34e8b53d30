import { type MaybeRefOrGetter, onScopeDispose, toValue, watch } from 'vue'
import { closeTopLayer, isOnTop, type LayerId, openLayer } from '#core/page/open-layers.ts'
import { useIsOverScreens } from './screen.ts'

/** Those open sheets that lie over all screens, a call for instance. */
const overlays = new Set<LayerId>()

/**
 * Enters something that lies over the page in the list of what is open while `isOpen` holds: the way back and Escape then
 * close it, if nothing lies on top. `level` is its stacking order.
 */
export function useOpenSheet(
  id: LayerId,
  isOpen: () => boolean,
  close: () => void,
  level?: MaybeRefOrGetter<number | undefined>,
) {
  const isOverlay = useIsOverScreens()
  let leave = () => {}
  function follow(open: boolean) {
    leave()
    leave = () => {}
    overlays.delete(id)
    if (!open) return
    if (isOverlay) overlays.add(id)
    leave = openLayer(close, toValue(level), id)
  }
  watch(isOpen, follow, { immediate: true })
  onScopeDispose(() => follow(false))
}

/** For a screen that opens unasked: what lies over all of them makes room. A call goes on as a small picture. */
export const makeRoom = () => [...overlays].some(isOnTop) && closeTopLayer()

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

import { onScopeDispose, watch } from 'vue'
import { stacking } from '#core/look/stacking.ts'
import { useIsOverScreens } from './screen.ts'

type SheetId = string | number

/** Those open sheets that lie over all screens, a call for instance. */
const overlays = new Set<SheetId>()

const levels = new Map<SheetId, number>()

/** Keeps the list as it is seen: the highest last, of two at one height the newer. */
function add(id: SheetId, level: number) {
  window.__openSheets ??= new Set()
  const open = window.__openSheets
  const above = [...open].filter(other => (levels.get(other) ?? 0) > level)
  levels.set(id, level)
  for (const each of [id, ...above]) {
    open.delete(each)
    open.add(each)
  }
}

export const hasOpenSheet = (): boolean => !!window.__openSheets?.size
export const hasOpenOverlay = (): boolean => !!overlays.size

/**
 * Enters something that lies over the screens in the list of open sheets while `isOpen` holds. The phone's back
 * button then closes it, if nothing lies on top. `level` is its stacking order.
 */
export function useOpenSheet(
  id: SheetId,
  isOpen: () => boolean,
  close: () => void,
  level: number = stacking.SHEET,
) {
  const isOverlay = useIsOverScreens()
  const onBack = () => {
    if ([...(window.__openSheets ?? [])].at(-1) === id) close()
  }
  let entered = false
  function enter(open: boolean) {
    if (open === entered) return
    entered = open
    if (open) {
      add(id, level)
      if (isOverlay) overlays.add(id)
      window.addEventListener('close-topmost-sheet', onBack)
    } else {
      window.__openSheets?.delete(id)
      overlays.delete(id)
      levels.delete(id)
      window.removeEventListener('close-topmost-sheet', onBack)
    }
  }
  watch(isOpen, enter, { immediate: true })
  onScopeDispose(() => enter(false))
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

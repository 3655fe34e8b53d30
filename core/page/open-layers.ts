import { stacking } from '../look/stacking.ts'

// What lies open over the page: sheets, dialogs, menus, pickers, full-screen pictures. All scripts of a window share the
// list, `window.__openSheets`. The way back and Escape close its last entry and nothing else, and only where it is empty
// do they mean the page itself.

export type LayerId = string | number

let count = 0

/**
 * Enters something that has opened; the returned function takes it off the list again. `close` follows the way back and
 * Escape. It decides by itself: it may ask first, or stay. `level` is its stacking order.
 */
export function openLayer(
  close: () => unknown,
  level: number = stacking.SHEET,
  id: LayerId = `layer-${++count}-${performance.now()}`,
): () => void {
  place(id, level)
  const onBack = (event: Event) => {
    if (!isOnTop(id)) return
    // What lies beneath is on top from now on, and would hear it, too.
    event.stopImmediatePropagation()
    close()
  }
  window.addEventListener('close-topmost-sheet', onBack)
  window.addEventListener('keydown', onEscape)
  tellChange()
  let isOpen = true
  return () => {
    if (!isOpen) return
    isOpen = false
    window.removeEventListener('close-topmost-sheet', onBack)
    window.__openSheets?.delete(id)
    window.__sheetLevels?.delete(id)
    tellChange()
  }
}

export const hasOpenLayer = (): boolean => !!window.__openSheets?.size
export const isOnTop = (id: LayerId): boolean => [...(window.__openSheets ?? [])].at(-1) === id
export const closeTopLayer = () => window.dispatchEvent(new CustomEvent('close-topmost-sheet'))
const tellChange = () => window.dispatchEvent(new Event('lu:layers-changed'))

/** For whoever keeps keys to itself: a dialog, so that the page beneath doesn't hear them. One key closes one layer. */
export function onEscape(event: KeyboardEvent) {
  if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented || !hasOpenLayer()) return
  event.preventDefault()
  closeTopLayer()
}

/** Keeps the list as it is seen: the highest last, of two at one height the newer. */
function place(id: LayerId, level: number) {
  window.__openSheets ??= new Set()
  window.__sheetLevels ??= new Map()
  const [open, levels] = [window.__openSheets, window.__sheetLevels]
  const above = [...open].filter(other => (levels.get(other) ?? 0) > level)
  levels.set(id, level)
  for (const each of [id, ...above]) {
    open.delete(each)
    open.add(each)
  }
}

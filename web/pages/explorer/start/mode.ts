import { nextTick } from 'vue'
import { discoveryKeys } from '#core/storage/discovery.ts'
import { openBulkDialog } from '../bulk/dialogs.ts'
import { hasSearched, initFindmeMap, performFindmeSearch } from '../map/findme.ts'
import { type BulkDialog, type Mode, state } from '../state.ts'

/** What the row above the cards offers. Two entries open a dialog over the mode that is shown. */
export const modes = [
  { id: 'explore', label: 'Explore', icon: 'explore' },
  { id: 'bulk-messaging', label: 'Bulk Messaging', icon: 'bolt' },
  { id: 'bulk-schedule', label: 'Bulk Dating Schedule', icon: 'event_repeat' },
  { id: 'findme', label: 'FindMe', icon: 'location_on' },
] as const satisfies { id: Mode | BulkDialog; label: string; icon: string }[]

export const isBulkDialog = (id: unknown): id is BulkDialog =>
  id === 'bulk-messaging' || id === 'bulk-schedule'

/** Each mode stays as it was left while the other one is shown. */
export function setMode(id: string) {
  if (isBulkDialog(id)) return openBulkDialog(id)
  if (id !== 'explore' && id !== 'findme') return
  state.currentMode = id
  updateModeUrl(id)
  try {
    localStorage.setItem(discoveryKeys.mode, id)
    localStorage.removeItem(discoveryKeys.oldMode)
  } catch {}
  if (id !== 'findme') return
  if (hasSearched()) void nextTick().then(initFindmeMap)
  else void performFindmeSearch()
}

/** A reload keeps the mode; the way back doesn't lead through the modes. */
export function updateModeUrl(id: Mode) {
  const target = id === 'explore' ? '/explorer/' : `/explorer/?mode=${encodeURIComponent(id)}`
  const here = location.pathname.replace(/\/?$/, '/') + location.search
  if (here !== target) history.replaceState({ path: target }, '', target)
}

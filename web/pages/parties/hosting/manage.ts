import { isSignedIn } from '../party/act.ts'
import { updateUrlParam } from '../start/address.ts'
import { state } from '../state.ts'

/** Shows somebody's own parties, as a step that the browser can go back. */
export function openManageView() {
  if (!isSignedIn('Please log in to manage your parties')) return
  if (state.partyMap.activeView === 'manage') return
  state.partyMap.activeView = 'manage'
  updateUrlParam('manage')
}

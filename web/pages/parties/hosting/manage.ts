import { storedToken } from '#web/session/tokens.ts'
import { loadSavedPartiesPreview } from '../saved/saved.ts'
import { updateUrlParam } from '../start/address.ts'
import { state } from '../state.ts'
import { loadMyParties } from './own-parties.ts'

export function openManageView() {
  if (!storedToken()) {
    window.ToastUtils?.show('Please log in to manage your parties', 'info')
    window.NavigationUtils?.redirectToLogin()
    return
  }
  state.partyMap.activeView = 'manage'
  updateUrlParam('manage')
  void loadMyParties()
  void loadSavedPartiesPreview()
}

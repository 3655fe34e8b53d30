import { storedToken } from '#web/session/tokens.ts'
import { loadSavedPartiesPreview } from '../saved/saved.ts'
import { updateUrlParam } from '../start/address.ts'
import { state } from '../state.ts'
import { loadPartyFeedbackStatus } from './feedback.ts'
import { loadMyParties } from './own-parties.ts'

/** What stands beside somebody's own parties was read. */
let isFilled = false
function fill() {
  isFilled = true
  void loadPartyFeedbackStatus()
  void loadSavedPartiesPreview()
}
/** For the view itself: after a reload, the browser's way back leads to it without opening it. */
export const fillOnce = () => isFilled || fill()

/** Shows somebody's own parties as they were read last, as a step that the browser can go back. */
export function showManageView() {
  state.partyMap.activeView = 'manage'
  updateUrlParam('manage')
  fill()
}

export function openManageView() {
  if (!storedToken()) {
    window.ToastUtils?.show('Please log in to manage your parties', 'info')
    window.NavigationUtils?.redirectToLogin()
    return
  }
  showManageView()
  void loadMyParties()
}

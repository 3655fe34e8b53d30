import { sent } from '#core/dates/own-dates.ts'
import { state } from './state.ts'

/** "Ask on Date" on somebody's card leads here, with their number and secure id in the address. */
export function askOut() {
  const query = new URLSearchParams(location.search)
  const userId = Number(query.get('inviteUserId'))
  if (!userId) return
  // The address stays: the way back from a requirement's page leads here again.
  if (window.FeatureGates?.canDo('schedule_date') === false)
    return window.GateModal?.open({ feature: 'schedule_date', resumeAction: 'schedule' })
  history.replaceState(history.state, '', location.pathname)
  window.DateInviteModal?.open({
    userId,
    profileSecureId: query.get('inviteProfile') ?? undefined,
    userNickname: 'them',
    onSubmitted() {
      state.activeTab = 'sent'
      sent.expire()
    },
  })
}

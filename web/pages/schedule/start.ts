import { schedule } from '#core/dates/own-dates.ts'
import { askOut } from './ask-out.ts'
import { state } from './state.ts'

/** For whoever waits for the lists. */
export const loadScheduleData = () => Promise.all(schedule.map(list => list.read()))

export async function start() {
  state.loadError = false
  // Whoever comes from the card of their next date looks for that one.
  if (new URLSearchParams(location.search).get('tab') === 'upcoming') state.activeTab = 'upcoming'
  try {
    if (!(await window.ProfileCache?.ensureAuthenticated())) {
      // Otherwise the sign-in is on its way.
      state.loadError = !window.ProfileCache?._redirecting
      return
    }
    state.isReady = true
    await Promise.all([
      window.FeatureGates?.ensureLoaded(),
      window.HeaderComponent?.ensureLoaded(),
      loadScheduleData(),
    ])
    await window.GateModal?.handleResumeAction()
    askOut()
  } catch (error) {
    console.error('Schedule page init error:', error)
  }
}

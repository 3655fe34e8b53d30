import { askOut } from './ask-out.ts'
import { loadScheduleData } from './load.ts'
import { state } from './state.ts'

export async function start() {
  state.loading = true
  state.loadError = false
  // Whoever comes from the card of their next date looks for that one.
  if (new URLSearchParams(location.search).get('tab') === 'upcoming') state.activeTab = 'upcoming'
  try {
    if (!(await window.ProfileCache?.ensureAuthenticated())) {
      // Otherwise the sign-in is on its way.
      state.loadError = !window.ProfileCache?._redirecting
      return
    }
    await Promise.all([
      window.FeatureGates?.ensureLoaded(),
      window.HeaderComponent?.ensureLoaded(),
      loadScheduleData(),
    ])
    await window.GateModal?.handleResumeAction()
    askOut()
  } catch (error) {
    console.error('Schedule page init error:', error)
  } finally {
    state.loading = false
  }
}

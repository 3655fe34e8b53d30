import { state } from './state.ts'

/** The header reads the name and the photo again. */
export const tellHeader = () => window.dispatchEvent(new CustomEvent('profile-photo-updated'))

export function tellProfileChanged() {
  window.ProfileCache?.clearCache()
  tellHeader()
}

/** Nothing as long as the service hasn't said how much there is. */
export function showCompleteness() {
  const gates = window.FeatureGates
  state.completenessPct = gates?._data ? gates.profileCompletenessPct : undefined
}

/** What was added may have opened a gate. */
export async function updateCompleteness() {
  await window.FeatureGates?.refresh().catch(() => {})
  showCompleteness()
}

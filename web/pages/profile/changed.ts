import { state } from './state.ts'

/** The header reads the name and the photo again. */
export const tellHeader = () => window.dispatchEvent(new CustomEvent('profile-photo-updated'))

export function tellProfileChanged() {
  window.ProfileCache?.clearCache()
  tellHeader()
}

/** What was added may have opened a gate. */
export async function updateCompleteness() {
  const gates = window.FeatureGates
  if (!gates) return
  await gates.refresh().catch(() => {})
  state.completenessPct = gates.profileCompletenessPct
}

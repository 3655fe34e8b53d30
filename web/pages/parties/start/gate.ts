import type { ResumeAction } from '#core/globals/gates.ts'
import type { GatedFeature } from '#core/records/gates.ts'

/**
 * Shows what somebody still has to do, where a refusal says that this is why. Otherwise the caller tells of the failure.
 * `refusal`: the reply's body, or the error that was made of it.
 */
export function handlePartyGateError(
  refusal: unknown,
  fallbackFeature: GatedFeature,
  resumeAction: ResumeAction,
): boolean {
  const { error, gate } = Object(Object(refusal).detail) as { error?: unknown; gate?: GatedFeature }
  if (error !== 'feature_gate_blocked') return false
  const open = () => window.GateModal?.open({ feature: gate || fallbackFeature, resumeAction })
  // What was known of the gates is old, and the list of steps is made of it.
  void Promise.resolve(window.FeatureGates?.refresh()).then(open, open)
  return true
}

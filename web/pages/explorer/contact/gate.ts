import type { ResumeAction } from '#core/globals/gates.ts'
import type { GatedFeature } from '#core/records/gates.ts'

/** Whether this person may use the feature. Otherwise the way to it is shown, which leads back to `resumeAction`. */
export function passGate(feature: GatedFeature, resumeAction: ResumeAction): boolean {
  if (window.FeatureGates?.canDo(feature) !== false) return true
  window.GateModal?.open({ feature, resumeAction })
  return false
}

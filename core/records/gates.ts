/** What a person may do only after earning some trust. */
export type GatedFeature =
  'like' | 'message' | 'schedule_date' | 'accept_date' | 'host_party' | 'join_party' | 'go_live'

/** A requirement that is still open, as the backend words it. */
export interface MissingRequirement {
  key: string
  label: string
  action: string
}

/** Reply of `/api/trust/feature-gates`. */
export interface FeatureGateStatus {
  gates: Record<`can_${GatedFeature}`, boolean>
  requirements: Record<GatedFeature, { missing: MissingRequirement[] }>
  /** 0 to 100. */
  profile_completeness: { total_pct: number }
  verification: { liveness: boolean; gov_id: boolean }
}

/** Detail of the 403 that a gated action gets while its gate is closed. */
export interface GateRefusal {
  error: 'feature_gate_blocked'
  gate: GatedFeature
}

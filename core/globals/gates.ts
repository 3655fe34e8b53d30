import type { FeatureGateStatus, GatedFeature, MissingRequirement } from '#core/records/gates.ts'
import type { VerificationResult } from '#core/records/verification.ts'

/** One row of the checklist that opens a feature. */
export interface GateRequirement {
  key: string
  label: string
  icon: string
  actionLabel: string
  /** Page where the step is done, if there is one. */
  actionRoute: string | null
  completed: boolean
}

export interface FeatureGatesModule {
  _data: FeatureGateStatus | null
  /** Milliseconds since the epoch. */
  _timestamp: number | null
  _loadPromise: Promise<void> | null
  /** Never rejects. A status counts as fresh for five minutes. */
  ensureLoaded(force?: boolean): Promise<void>
  /** True until a loaded status says otherwise. */
  canDo(feature: GatedFeature): boolean
  missingFor(feature: GatedFeature): MissingRequirement[]
  allRequirementsFor(feature: GatedFeature): GateRequirement[]
  readonly profileCompletenessPct: number
  /** For after a step of verification or a change to the profile. Never rejects. */
  refresh(): Promise<void>
}

/** An action that a closed gate interrupted, and that the page can take up again when the user comes back. */
export type ResumeAction =
  'bulk-messaging' | 'bulk-schedule' | 'message' | 'like' | 'schedule' | 'host-party' | 'join-party'

export interface GateModalModule {
  FEATURE_LABELS: Record<GatedFeature, string>
  open(options: { feature: GatedFeature; resumeAction?: ResumeAction | null }): void
  close(): void
  /** A page that somebody can come back to calls this once while it mounts. */
  handleResumeAction(handlers?: Partial<Record<ResumeAction, () => void>>): Promise<void> | undefined
}

declare global {
  interface Window {
    FeatureGates?: FeatureGatesModule
    GateModal?: GateModalModule
    VerificationResultModal?: { show(result: VerificationResult): void; hide(): void }
  }
  interface WindowEventMap {
    /** What is open and what isn't has just been read. */
    'lu:gates-read': Event
  }
}

import { reactive } from 'vue'
import type { TrustHistoryEntry, VerificationStatus } from '#core/records/trust.ts'
import { type OwnScore, readScore } from '#core/trust/own-score.ts'
import { featureUnlockStatus, nextSteps } from './next-steps.ts'

export type Section = 'verification' | 'community' | 'behavior' | 'maturity' | 'history'

export const state = reactive({
  loading: true,
  /** What is shown isn't the person's: it could not be loaded. */
  failed: false,
  own: readScore(null) as OwnScore,
  verificationStatus: {} as Partial<VerificationStatus>,
  history: [] as TrustHistoryEntry[],
  openSections: {
    verification: true,
    community: false,
    behavior: false,
    maturity: false,
    history: false,
  } as Record<Section, boolean>,
  /** The page that sent somebody here for a requirement. */
  gateReturnTo: null as string | null,
  /** As the gates last said: everything is open until they are known. */
  features: featureUnlockStatus(),
  nextSteps: nextSteps(),
})

export function toggleSection(section: Section) {
  state.openSections[section] = !state.openSections[section]
}

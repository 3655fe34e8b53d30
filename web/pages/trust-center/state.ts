import { computed, reactive } from 'vue'
import type { VerificationStatus } from '#core/records/trust.ts'
import { readScore } from '#core/trust/own-score.ts'
import { ownScore, ownTrust, ownVerification, trustHistory } from '#core/trust/own-trust.ts'
import { featureUnlockStatus, nextSteps } from './next-steps.ts'

export type Section = 'verification' | 'community' | 'behavior' | 'maturity' | 'history'

/** All of it, or nothing: a part that is missing would read as nothing done. */
const isKnown = computed(() => ownTrust.every(({ value }) => value.value))
const hasFailed = () => ownTrust.some(({ error }) => error.value)

export const state = reactive({
  /** The page could not even begin. */
  isLost: false,
  /** What is shown isn't the person's: it could not be loaded. */
  failed: computed((): boolean => !isKnown.value && (state.isLost || hasFailed())),
  loading: computed((): boolean => !isKnown.value && !state.failed),
  own: computed(() => (isKnown.value && ownScore.value.value) || readScore(null)),
  verificationStatus: computed(() => (ownVerification.value.value ?? {}) as Partial<VerificationStatus>),
  history: computed(() => trustHistory.value.value ?? []),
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

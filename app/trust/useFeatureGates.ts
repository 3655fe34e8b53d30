import { computed, readonly, ref, shallowRef } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import type { FeatureGateStatus, GatedFeature, GateRefusal, MissingRequirement } from '#core/records/gates.ts'
import { fetchGates } from '#core/trust/api.ts'
import { requirementKeys } from '#core/trust/gates.ts'
import { describeRequirement, type GateChecklistItem } from './requirements.ts'

const FRESH_MS = 30_000

const status = shallowRef<Partial<FeatureGateStatus> | null>(null)
const loading = ref(false)
let fetchedAt = 0
/** Counts what was asked: only the answer to the latest question is taken. */
let generation = 0

/** Resolves when the question it asked, if any, is answered. Never rejects. */
async function refresh(force = false): Promise<void> {
  const isFresh = status.value && Date.now() - fetchedAt < FRESH_MS
  if (!force && (isFresh || loading.value)) return
  const asking = ++generation
  loading.value = true
  try {
    const reply = await fetchGates()
    if (reply && asking === generation) {
      status.value = reply
      fetchedAt = Date.now()
    }
  } catch (error) {
    console.warn('[FeatureGates] fetch failed:', error)
  } finally {
    if (asking === generation) loading.value = false
  }
}

function invalidate() {
  status.value = null
  fetchedAt = 0
}
/** The person has confirmed something: what was known no longer holds. */
function renew(): Promise<void> {
  invalidate()
  return refresh(true)
}

atSessionEnd(() => {
  invalidate()
  // An answer on its way belongs to the person who left.
  generation++
  loading.value = false
})

/** The feature whose closed gate made the backend refuse `action`; null when it failed for another reason. */
export function refusedGate(error: unknown, action: GatedFeature): GatedFeature | null {
  const { status, rawDetail, detail } = (error ?? {}) as ApiErrorShape
  const refusal = (rawDetail ?? detail) as Partial<GateRefusal> | null | undefined
  if (status !== 403 || refusal?.error !== 'feature_gate_blocked') return null
  const gate = refusal.gate ?? action
  // What the app knew is out of date. Otherwise it stays: the checklist is made of it.
  if (isOpen(gate)) invalidate()
  return gate
}

/** Whether a feature is open to this person. Nobody knows before the first answer: then it counts as closed. */
const isOpen = (feature: string | null | undefined): boolean =>
  !!status.value?.gates?.[`can_${feature as GatedFeature}`]

const missingFor = (feature: string): MissingRequirement[] =>
  status.value?.requirements?.[feature as GatedFeature]?.missing ?? []

/** The whole checklist of a feature: first what only the backend asks for, then the usual requirements. */
function allRequirementsFor(feature: string): GateChecklistItem[] {
  const missing = new Map(missingFor(feature).map(({ key, label }) => [key, label]))
  const usual: readonly string[] = requirementKeys(feature)
  const others = [...missing.keys()].filter(key => !usual.includes(key))
  return [...others, ...usual].map(key => ({
    key,
    ...describeRequirement(key, missing.get(key)),
    completed: !missing.has(key),
  }))
}

const gates = {
  canLike: computed(() => isOpen('like')),
  canMessage: computed(() => isOpen('message')),
  canSchedule: computed(() => isOpen('schedule_date')),
  canAcceptDate: computed(() => isOpen('accept_date')),
  canHostParty: computed(() => isOpen('host_party')),
  canJoinParty: computed(() => isOpen('join_party')),
  canGoLive: computed(() => isOpen('go_live')),
  loaded: computed(() => !!status.value),
  loading: readonly(loading),
  profileCompletenessPct: computed(() => status.value?.profile_completeness?.total_pct ?? 0),
  livenessVerified: computed(() => !!status.value?.verification?.liveness),
  govIdVerified: computed(() => !!status.value?.verification?.gov_id),
  isOpen,
  missingFor,
  allRequirementsFor,
  refresh,
  invalidate,
  renew,
}

/**
 * What the backend lets this person do. A screen refuses an action only when the gates are `loaded` and the flag is
 * false; otherwise it asks the backend, which has the last word.
 */
export const useFeatureGates = () => gates

/*
 * Keeps the last gate status of the signed-in user and answers from it without waiting. Until a
 * status is loaded each gate counts as open and the checklists are empty. Loading goes through
 * ensureLoaded, which shares one running request among its callers; a stored status is announced
 * by a window event. The end of a session empties everything.
 */
import type { FeatureGatesModule } from '#core/globals/gates.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { fetchGates } from '#core/trust/api.ts'
import { requirementKeys } from '#core/trust/gates.ts'
import { direct } from '../http/direct.ts'
import { storedToken } from '../session/tokens.ts'
import { requirementDef } from './requirements.ts'

/** Milliseconds. */
const FRESH = 5 * 60_000

/** Counts the sessions that have ended here: an answer on its way belongs to the one that asked. */
let ended = 0

/**
 * A failed fetch is only logged and leaves data and timestamp as they were, so old answers stay in
 * use and the next stale call tries again.
 */
async function load() {
  if (!storedToken()) return
  const session = ended
  try {
    const status = await fetchGates(direct)
    if (session !== ended) return
    gates._data = status
    gates._timestamp = Date.now()
    // Sent after the data is stored, since listeners call canDo at once.
    window.dispatchEvent(new Event('lu:gates-read'))
  } catch (error) {
    console.debug('[FeatureGates] Fetch failed (gates default to open):', (error as Error).message)
  }
}

const gates: FeatureGatesModule & Record<'_allKeysForFeature' | '_requirementDef', unknown> = {
  _data: null,
  _timestamp: null,
  _loadPromise: null,
  _allKeysForFeature: requirementKeys,
  _requirementDef: requirementDef,

  async ensureLoaded(force = false) {
    const age = Date.now() - (gates._timestamp ?? 0)
    if (!force && gates._data && age < FRESH) return
    if (!gates._loadPromise) {
      const loading = load().finally(() => {
        // After a session end another load may already stand here; the old one must not clear it
        // when it finishes.
        if (gates._loadPromise === loading) gates._loadPromise = null
      })
      gates._loadPromise = loading
    }
    await gates._loadPromise
  },

  // Null, a missing key and a missing status all leave the gate open.
  canDo: feature => gates._data?.gates?.[`can_${feature}`] !== false,
  missingFor: feature => gates._data?.requirements?.[feature]?.missing ?? [],
  allRequirementsFor(feature) {
    if (!gates._data) return []
    const missing = new Set(gates.missingFor(feature).map(({ key }) => key))
    return requirementKeys(feature).map(key => ({
      key,
      ...requirementDef(key),
      completed: !missing.has(key),
    }))
  },
  get profileCompletenessPct() {
    return gates._data?.profile_completeness?.total_pct ?? 0
  },

  refresh() {
    window.ProfileCache?.clearCache()
    // Until the new answer comes, the gates read as open; if it fails, they stay so.
    gates._data = null
    gates._timestamp = null
    return gates.ensureLoaded(true)
  },
}
window.FeatureGates = gates
// The app's window outlives its sessions.
atSessionEnd(() => {
  ended++
  Object.assign(gates, { _data: null, _timestamp: null, _loadPromise: null })
})

import { readonly, ref, shallowReadonly, shallowRef } from 'vue'
import { useRoute } from 'vue-router'
import { fetchSession } from '#core/live/api.ts'
import { isSameSession } from '#core/live/same-session.ts'
import type { LiveFormat, LiveSessionSummary } from '#core/records/live.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useGoLive } from '../start/useGoLive.ts'

/** What remains of a stream. Its numbers are for its host alone. */
export function useSummary() {
  const { params, query } = useRoute()
  const id = String(params.id)
  const isViewer = query.role === 'viewer'
  const { lastCreatedSession, fetchSummary } = useGoLive()

  const summary = shallowRef<LiveSessionSummary | null>(null)
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  /** Nothing until it is known; then it stays. Whoever comes from the room brings it along. */
  const format = ref<LiveFormat | null>(window.history.state?.format ?? null)

  async function load() {
    void useHaptics().impact('light')
    state.value = 'loading'
    try {
      summary.value = await fetchSummary(id)
      state.value = summary.value ? 'loaded' : 'failed'
    } catch {
      state.value = 'failed'
    }
  }

  async function open() {
    const created = lastCreatedSession.value
    // It may be another one, of which no summary was ever opened.
    const isIts = isSameSession(created?.live_session_id, id)
    if (isIts) format.value = created?.format ?? 'solo'
    if (!isViewer) await load()
    format.value ??= summary.value?.format ?? (await fetchSession(id).catch(() => null))?.format ?? 'solo'
    if (isIts && lastCreatedSession.value === created) lastCreatedSession.value = null
  }
  void open()

  return {
    id,
    isViewer,
    reason: query.reason,
    summary: shallowReadonly(summary),
    state: readonly(state),
    format: readonly(format),
    load,
  }
}

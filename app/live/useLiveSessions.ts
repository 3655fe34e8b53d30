import { readonly, ref } from 'vue'
import { useApi } from '../session/useApi.ts'

const totalCount = ref(0)

/** Resolves with how many people are live now, as far as anybody knows. */
async function fetchActiveSessionsCount(): Promise<number> {
  try {
    const reply = await useApi().get<{ total_count?: number }>('/api/live/sessions/active?skip=0&limit=1')
    totalCount.value = reply.total_count ?? 0
  } catch {
    // The last known count stays.
  }
  return totalCount.value
}

/** Who is live: one list for the whole app. */
export const useLiveSessions = () => ({ totalCount: readonly(totalCount), fetchActiveSessionsCount })

import { readonly, ref } from 'vue'
import { countActiveSessions } from './api.ts'

const totalCount = ref(0)

/** Resolves with how many people are live now, as far as anybody knows. */
async function fetchActiveSessionsCount(): Promise<number> {
  try {
    totalCount.value = (await countActiveSessions()) ?? 0
  } catch {
    // The last known count stays.
  }
  return totalCount.value
}

/** Who is live: one list for the whole app. */
export const useLiveSessions = () => ({ totalCount: readonly(totalCount), fetchActiveSessionsCount })

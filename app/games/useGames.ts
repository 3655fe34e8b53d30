import type { useApi } from '../session/useApi.ts'

interface Services {
  api: ReturnType<typeof useApi>
}

/** The games' data. Every caller has its own copy. */
export function useGames({ api }: Services) {
  /** How many challenges wait for an answer. */
  async function fetchBadgeCount(): Promise<number> {
    try {
      const reply = await api.get<{ invites?: { status: string }[] }>('/api/games/findme/invites/pending')
      return (reply.invites ?? []).filter(({ status }) => status === 'pending').length
    } catch {
      return 0
    }
  }
  return { fetchBadgeCount }
}

import type { RoseLeaderboard } from '#core/records/roses.ts'
import { useApi } from '../session/useApi.ts'

export const PAGE_SIZE = 20
const api = useApi()

export const fetchLeaderboard = (page: number) =>
  api.get<Partial<RoseLeaderboard> | null>(`/api/roses/leaderboard?page=${page}&limit=${PAGE_SIZE}`)

/** Whether others see the person in the ranking. */
export const saveIsShown = (show_on_leaderboard: boolean) =>
  api.patch('/api/roses/leaderboard/privacy', { show_on_leaderboard })

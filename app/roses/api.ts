/*
 * Reads one page of the rose ranking and saves the choice to appear in it.
 */
import type { RoseLeaderboard } from '#core/records/roses.ts'
import { PAGE_SIZE } from '#core/roses/ranking.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

/**
 * The reply may be null or lack fields, so callers must check.
 */
export const fetchLeaderboard = (page: number) =>
  api.get<Partial<RoseLeaderboard> | null>(`/api/roses/leaderboard?page=${page}&limit=${PAGE_SIZE}`)

/** Whether others see the person in the ranking. */
export const saveIsShown = (show_on_leaderboard: boolean) =>
  api.patch('/api/roses/leaderboard/privacy', { show_on_leaderboard })

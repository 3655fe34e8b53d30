/*
 * Reads the rose ranking one page at a time and saves whether the person appears in it.
 */
import { service, type Way } from '../page/service.ts'
import type { RoseLeaderboard } from '../records/roses.ts'
import { PAGE_SIZE } from './ranking.ts'

/**
 * `ranking` divides by the same `PAGE_SIZE` to count pages.
 */
export const fetchLeaderboard = (page: number, { get }: Pick<Way, 'get'> = service) =>
  get<Partial<RoseLeaderboard> | null>(`/api/roses/leaderboard?page=${page}&limit=${PAGE_SIZE}`)

/** Whether others see the person in the ranking. */
export const saveIsShown = (show_on_leaderboard: boolean) =>
  service.patch('/api/roses/leaderboard/privacy', { show_on_leaderboard })

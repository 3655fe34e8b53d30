/*
 * Loads the dashboard's figures and turns a pair of them into an arrow. Both requests run side by
 * side, and a failed main one leaves the old figures in place.
 */
import { reactive } from 'vue'
import type { AdminStats, ModerationStats } from '#core/records/moderation.ts'
import { useToast } from '#ui/useToast.ts'
import { newest } from '../frame/newest.ts'
import { fetchModerationStats } from '../kit/api.ts'
import { fetchStats } from './api.ts'

export const figures = reactive({
  stats: null as AdminStats | null,
  modStats: null as ModerationStats | null,
})

const begin = newest()

export async function loadStats() {
  const isNewest = begin()
  // Caught here and not below, so that missing moderation figures become `null` without failing
  // `Promise.all`.
  const ofModeration = fetchModerationStats().catch(() => null)
  try {
    const [stats, modStats] = await Promise.all([fetchStats(), ofModeration])
    if (isNewest()) Object.assign(figures, { stats, modStats })
  } catch {
    if (isNewest()) useToast().show('Failed to load stats', 'error')
  }
}

/** How a figure compares with that of the time before. */
export function trend(current: number | null | undefined, previous: number | null | undefined) {
  // `== null` covers `undefined` as well, but lets 0 through as a figure.
  if (previous == null || current == null || current === previous) return { arrow: '—', style: 'neutral' }
  return current > previous ? { arrow: '↑', style: 'up' } : { arrow: '↓', style: 'down' }
}

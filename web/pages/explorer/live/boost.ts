/*
 * Fetches the status of a boost and counts its remaining time down once a second in shared
 * reactive state. An active answer starts the countdown; when the time is up, the countdown clears
 * the status and stops itself. One timer serves the whole module, so a new start replaces the
 * running one.
 */
import { shallowReactive } from 'vue'
import { fetchBoost } from '#core/discovery/api.ts'
import type { ExplorerBoostStatus } from '#core/records/discovery.ts'
import { stopwatch } from '#core/time/stopwatch.ts'
import { direct } from '#web/http/direct.ts'
import { storedToken } from '#web/session/tokens.ts'

export const boost = shallowReactive({
  boostStatus: null as ExplorerBoostStatus | null,
  /** Until then nothing is said about boosts. */
  boostFetchDone: false,
  boostCountdown: '',
})
let ticking: ReturnType<typeof setInterval> | undefined

/** "1h 30m"; "0m" in the last minute. */
export function formatBoostTime(seconds: number): string {
  const minutes = Math.floor(seconds / 60)
  return minutes < 60 ? `${minutes}m` : `${Math.floor(minutes / 60)}h ${minutes % 60}m`
}

export async function fetchBoostStatus() {
  try {
    const status = storedToken() ? await fetchBoost(direct) : null
    if (status?.is_active === true) {
      boost.boostStatus = status
      // After the status is set: with no seconds left, the first tick clears it again at once.
      startBoostCountdown(status.seconds_remaining)
    }
  } catch {}
  // Reached without a token and after a failure, too.
  boost.boostFetchDone = true
}

/** By the clock: ticks come late in a tab that nobody sees. */
export function startBoostCountdown(seconds: number) {
  stopBoostCountdown()
  const passed = stopwatch()
  const tick = () => {
    // Rounded up, so 0.4 seconds left still count as 1 and show "0m"; the text empties only at 0.
    const left = Math.ceil(seconds - passed() / 1000)
    boost.boostCountdown = left > 0 ? formatBoostTime(left) : ''
    if (left > 0) return
    boost.boostStatus = null
    stopBoostCountdown()
  }
  // Set before the first tick, so that a tick which finds no time left can clear this very timer.
  ticking = setInterval(tick, 1000)
  tick()
}
/**
 * Stops only the ticking; the status and the last text stay.
 */
export const stopBoostCountdown = () => clearInterval(ticking)

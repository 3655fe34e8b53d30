import { shallowReactive } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import type { SentRow } from '#core/games/challenge-rows.ts'
import { isTooSoon } from '#core/games/nudge.ts'
import * as own from '#core/games/own-games.ts'
import { useToast } from '#ui/useToast.ts'

/** Milliseconds that a button rests after it has done its work. */
const HOLD = 3000

/** Challenges whose recipients are being reminded, or were just now. */
export const nudgingIds = shallowReactive(new Set<number>())

export async function nudgeInvite({ id }: SentRow) {
  if (!id || nudgingIds.has(id)) return
  nudgingIds.add(id)
  try {
    await own.nudgeInvite(id)
    useToast().show('Nudge sent', 'success')
  } catch (error) {
    if (isTooSoon(error)) useToast().show('Already nudged — try again later', 'info')
    else useToast().show(failureText(error, 'Could not send nudge'), 'error')
  }
  setTimeout(() => nudgingIds.delete(id), HOLD)
}

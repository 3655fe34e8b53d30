import { vi } from 'vitest'
import type { OutboxModule } from '#core/globals/outbox.ts'
import type { ProfileInteraction } from '#core/records/people.ts'

/**
 * For tests: what `answer` gives is the service's reply, a status for a refusal, or an error for a lost connection, with
 * which the decision waits.
 */
export function scriptOutbox(answer: (decision: ProfileInteraction) => unknown) {
  const outbox: OutboxModule = {
    async decide(decision, onDelay) {
      const given = await answer(decision)
      if (typeof given === 'number') throw Object.assign(new Error('Refused'), { status: given })
      if (!(given instanceof Error)) return given as never
      onDelay?.()
      return new Promise(() => {})
    },
    hold: decision => ({ send: () => void answer(decision), takeBack: () => {} }),
    unsent: () => undefined,
    look: async () => true,
    wasLookedAt: () => false,
    isSpent: () => false,
  }
  vi.stubGlobal('Outbox', outbox)
  return outbox
}

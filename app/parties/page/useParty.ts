import { computed, watch } from 'vue'
import { isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { type PartyRelation, relationTo } from '#core/parties/relation.ts'
import { isCheckinOpen, isPast, timingLabel } from '#core/parties/timing.ts'
import type { Party } from '#core/records/parties.ts'
import { useReconnect } from '../../realtime/on-reconnect.ts'
import { useSocketEvent } from '../../realtime/useSocket.ts'
import { fetchParty } from './api.ts'
import { useReading } from './useReading.ts'

/** Trying again brings back no party that was taken away. */
function isFinal(error: unknown): boolean {
  const { status = 0 } = Object(error) as Partial<ApiErrorShape>
  return status >= 400 && status < 500 && status !== 429 && !isUnclear(error)
}

/**
 * The one party of its page, and what the caller is to it. Whoever opened the page may have `known` that already: it
 * counts until the party itself says something.
 */
export function useParty(id: number, known?: PartyRelation) {
  const { value, error, isReading, readAt, read, change } = useReading(() => fetchParty(id))
  /** The last reading found that there is no such party any more, at least for this person. */
  const isGone = () => Object(error.value).status === 404
  // Then nothing of it stays on the screen: its address neither.
  const party = computed(() => (isGone() ? null : (value.value ?? null)))
  const load = () => (id > 0 ? read() : Promise.resolve(false))

  const state = computed(() => {
    if (party.value) return 'ready'
    if (isReading.value) return 'loading'
    return error.value && !isFinal(error.value) ? 'failed' : 'missing'
  })
  // Judged when the party was read: nothing on the page moves by itself while somebody reads.
  const timing = computed(() => {
    const now = readAt.value?.getTime() ?? 0
    const shown = party.value ?? {}
    return {
      isPast: isPast(shown, now),
      isCheckinOpen: isCheckinOpen(shown, now),
      label: timingLabel(shown, now),
    }
  })

  useReconnect(load)
  useSocketEvent('party_join_request_approved', load)
  useSocketEvent('party_join_request_declined', load)

  return {
    id,
    party,
    state,
    timing,
    relation: computed(() => (party.value ? relationTo(party.value, known) : null)),
    load,
    isGone,
    /** After every reading of the party, once it is shown. */
    onRead: (run: () => unknown) => watch(readAt, run, { flush: 'post' }),
    /** What an action has made of it. */
    change(fields: Partial<Party>) {
      if (party.value) change({ ...party.value, ...fields })
    },
    /**
     * Does something with the party. When the answer gets lost, the party itself tells whether it `isDone`; without a
     * word from it, the failure stands.
     */
    async attempt<Reply>(
      send: () => Promise<Reply>,
      isDone: (party: Party) => boolean | undefined,
    ): Promise<Reply | undefined> {
      try {
        return await send()
      } catch (failure) {
        if (isUnclear(failure) && (await load()) && party.value && isDone(party.value)) return
        throw failure
      }
    },
  }
}
export type PartyOnPage = ReturnType<typeof useParty>

import { reactive } from 'vue'
import { failureText, isUnclear } from '#core/errors/unclear.ts'
import { requestStatusOf } from '#core/parties/relation.ts'
import type { Party } from '#core/records/parties.ts'
import { fetchParty } from './api.ts'
import { changeParty, upToDate } from './records.ts'

type PartyId = Party['party_id']

/** Reads the whole record anew: what somebody may see of a party changes with what they are to it. */
export async function reloadParty(id: PartyId): Promise<Party | undefined> {
  const [party] = await upToDate(async () => {
    const found = await fetchParty(id)
    return found ? [found] : []
  })
  if (!party) return
  // A search counts miles from elsewhere.
  const { distance_miles: _, ...fields } = party
  changeParty(id, { ...fields, join_request_status: requestStatusOf(party) })
  return party
}

/**
 * Does something about a party. When the answer gets lost, the party itself tells whether it `isDone`; without a word
 * from it, the failure stands. Nothing comes back then, and every record is up to date.
 */
export async function attempt<Reply>(
  id: PartyId,
  send: () => Promise<Reply>,
  isDone: (party: Party) => unknown,
): Promise<Reply | undefined> {
  try {
    return await send()
  } catch (failure) {
    const party = isUnclear(failure) ? await reloadParty(id).catch(() => undefined) : undefined
    if (!party || !isDone(party)) throw failure
  }
}

/** What can be under way with a party. */
type Deed = 'join' | 'leave' | 'check-in' | 'delete' | 'broadcast'

const underWay = reactive(new Set<string>())
export const isUnderWay = (deed: Deed, id: PartyId): boolean => underWay.has(`${deed} ${id}`)

/** A second press while the first one is on its way does nothing. `failed` is said where nobody has better words. */
export async function once(deed: Deed, id: PartyId, run: () => Promise<unknown>, failed: string) {
  const name = `${deed} ${id}`
  if (underWay.has(name)) return
  underWay.add(name)
  try {
    await run()
  } catch (error) {
    window.ToastUtils?.show(failureText(error, failed), 'error')
  } finally {
    underWay.delete(name)
  }
}

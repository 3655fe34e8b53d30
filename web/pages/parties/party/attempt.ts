import { reactive } from 'vue'
import { isUnclear } from '#core/errors/unclear.ts'
import { requestStatusOf } from '#core/parties/relation.ts'
import type { Party } from '#core/records/parties.ts'
import { fetchParty } from './api.ts'
import { changeParty, upToDate } from './records.ts'
import { sayFailed } from './say-failed.ts'

type PartyId = Party['party_id']

/** Reads the whole record anew: what somebody may see of a party changes with what they are to it. */
export async function reloadParty(id: PartyId): Promise<Party | undefined> {
  const [party] = await upToDate(async () => {
    const found = await fetchParty(id)
    return found ? [found] : []
  })
  if (!party) return
  // A search counts miles from elsewhere.
  const { distance_miles: _, host_avatar_url, host_trust_tier, ...more } = party
  const fields = Object.fromEntries(Object.entries(more).filter(([, value]) => value !== undefined))
  changeParty(id, {
    ...fields,
    join_request_status: requestStatusOf(party),
    ...(host_avatar_url && { host_avatar_url }),
    ...(host_trust_tier && { host_trust_tier }),
  })
  return party
}

/**
 * Does something about a party. When the answer gets lost, the party itself may `tell` what it was; without a word from
 * it, the failure stands.
 */
export async function attempt<Reply>(
  id: PartyId,
  send: () => Promise<Reply>,
  tell: (party: Party) => Reply | false | undefined,
): Promise<Reply> {
  try {
    return await send()
  } catch (failure) {
    const party = isUnclear(failure) ? await reloadParty(id).catch(() => undefined) : undefined
    const reply = party && tell(party)
    if (!reply) throw failure
    return reply
  }
}

/** What can be under way with a party. */
type Deed = 'join' | 'leave' | 'check-in' | 'delete' | 'broadcast'

const underWay = reactive(new Set<string>())
export const isUnderWay = (deed: Deed, id: PartyId): boolean => underWay.has(`${deed} ${id}`)

/**
 * A second press while the first one is on its way does nothing. `failed` is said of a failure where nobody has better
 * words.
 */
export async function once(
  deed: Deed,
  id: PartyId,
  run: () => Promise<unknown>,
  failed: string | ((error: unknown) => string),
) {
  const name = `${deed} ${id}`
  if (underWay.has(name)) return
  underWay.add(name)
  try {
    await run()
  } catch (error) {
    sayFailed(error, typeof failed === 'string' ? failed : failed(error))
  } finally {
    underWay.delete(name)
  }
}

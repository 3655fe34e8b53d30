import type { Party } from '#core/records/parties.ts'
import { state } from '../state.ts'

/** What was done here, by the time of it: a list that was asked for earlier doesn't know. */
const changes: { at: number; id: Party['party_id']; change: Partial<Party> }[] = []

/** Every record of the party that the page holds. */
function copiesOf(id: Party['party_id']): Party[] {
  const { searchResults, myParties } = state.partyMap
  const lists = [
    searchResults,
    myParties.hosted_parties,
    myParties.invited_parties,
    state.favoriteParties,
    state.savedPartiesPreview,
    state.selectedParty ? [state.selectedParty] : [],
  ]
  return lists.flat().filter(({ party_id }) => party_id === id)
}

/** Writes what an action has changed about a party wherever the page shows it. */
export function changeParty(id: Party['party_id'], change: Partial<Party>) {
  changes.push({ at: performance.now(), id, change })
  for (const party of copiesOf(id)) Object.assign(party, change)
}

/** Parties as `read` brings them, with whatever was done about them while they were on their way. */
export async function upToDate(read: () => Promise<Party[]>): Promise<Party[]> {
  const began = performance.now()
  const parties = await read()
  for (const { at, id, change } of changes)
    if (at >= began) for (const party of parties) if (party.party_id === id) Object.assign(party, change)
  return parties
}

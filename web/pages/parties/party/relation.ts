import { type PartyRelation, relationTo } from '#core/parties/relation.ts'
import type { Party } from '#core/records/parties.ts'

const words: Partial<Record<PartyRelation, string>> = {
  host: 'Hosting',
  approved: 'Going',
  pending: 'Requested',
  waitlist: 'Waiting list',
  invited: 'Invited',
}

/** What the viewer is to a party, in a word or two; nothing for a stranger. */
export const relationWords = (party: Party): string | undefined => words[relationTo(party) ?? 'declined']

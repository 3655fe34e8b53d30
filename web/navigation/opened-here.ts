import type { Party } from '#core/records/parties.ts'
import { segment } from '#core/text/segment.ts'

// Addresses of what a page shows in its own place: as links, they open in another tab, too.

export const personAddress = (id: unknown) => `/profile/${segment(id)}`
export const conversationAddress = (person: string) => `/messages/?with=${encodeURIComponent(person)}`
export const partyAddress = ({ party_id }: Pick<Party, 'party_id'>) =>
  `/parties/?id=${encodeURIComponent(party_id)}`

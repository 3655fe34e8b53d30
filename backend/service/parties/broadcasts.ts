import type { PartyBroadcastReply } from '#core/records/parties.ts'
import { refuse } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { isBlocked } from '../blocks.ts'
import { notify } from '../notices.ts'
import { guestsOf, hostedBy } from './kept.ts'

const MOST = 3
const LONGEST = 500

/** Tells all approved guests something. The same words again are the same announcement, whose answer got lost. */
export function broadcast(world: World, me: Person, id: number, words: string): PartyBroadcastReply {
  const party = hostedBy(world, me, id)
  const message = words.trim()
  if (!message) throw refuse(422, 'Write something first.')
  if (message.length > LONGEST) throw refuse(422, `An announcement has up to ${LONGEST} characters.`)
  // It may say how to find the door.
  const guests = guestsOf(party).filter(guest => !isBlocked(world, me, guest))
  if (party.broadcasts.at(-1) !== message) {
    if (party.broadcasts.length >= MOST)
      throw refuse(409, `You have used all ${MOST} broadcasts for this party.`)
    party.broadcasts.push(message)
    for (const guest of guests)
      notify(world, guest, {
        // Of the kinds that clients know, the one that leads to the party.
        type: 'party_invitation',
        title: party.details.party_title,
        body: message,
        resource_type: 'party',
        resource_id: party.party_id,
        from: me,
      })
  }
  return { broadcast: { broadcasts_used: party.broadcasts.length, recipient_count: guests.length } }
}

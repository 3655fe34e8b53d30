import { isDecided, isUnclear } from '../errors/unclear.ts'
import type { ApiErrorShape } from '../globals/session.ts'
import type { Party, PartyCreateRequest } from '../records/parties.ts'

/** Milliseconds that a party without an answer may take to show among the host's own. */
const LATE = 3000

/** How the caller reaches the service. */
interface PartyService {
  fetchParty: (id: Party['party_id']) => Promise<Party | null>
  fetchHosted: () => Promise<Party[]>
  /** The new party's id, where the reply has one. */
  createParty: (party: PartyCreateRequest) => Promise<number | undefined>
  updateParty: (id: Party['party_id'], party: PartyCreateRequest) => Promise<unknown>
}

export type SentParty = Pick<PartyCreateRequest, 'party_title' | 'party_date'>

/** Remembers what was sent as a new party without an answer: it may be there. */
interface Notes {
  read: () => { sent?: SentParty | undefined }
  keep: (news: { sent: SentParty | undefined }) => void
}

/** What a change may leave out, and then takes away. */
const OPTIONAL = ['party_end_date', 'contact_phone', 'contact_email', 'required_gift_item_id'] as const

/** Whether the service has a party as its host wanted it. */
function holds(party: Party, wanted: PartyCreateRequest): boolean {
  const there = { ...party, required_gift_item_id: party.required_gift_item?.virtual_item_id }
  const text = (value: unknown) => JSON.stringify(value || null)
  return [...Object.keys(wanted), ...OPTIONAL].every(name => {
    const field = name as keyof PartyCreateRequest
    return text(there[field]) === text(wanted[field])
  })
}

/** A host who has changed both means another party. */
const isSame = (sent: SentParty, wanted: SentParty) =>
  sent.party_title.trim() === wanted.party_title.trim() || sent.party_date === wanted.party_date

/** Saves parties so that an answer that gets lost does no harm. */
export function savingWith({ fetchParty, fetchHosted, createParty, updateParty }: PartyService) {
  /** The caller's own party of that name and start. */
  async function findOwnParty({ party_title, party_date }: SentParty): Promise<number | undefined> {
    const isIt = (party: Party) =>
      party.party_title?.trim() === party_title.trim() &&
      party.party_date?.startsWith(party_date.slice(0, 16))
    const found = (await fetchHosted()).findLast(isIt)
    return found && (found.party_id || found.id)
  }

  async function lookFor(sent: SentParty): Promise<number | undefined> {
    try {
      const id = await findOwnParty(sent)
      if (id) return id
      await new Promise(resolve => setTimeout(resolve, LATE))
      return await findOwnParty(sent)
    } catch {
      // Nobody can tell yet.
    }
  }

  /** Changes a party. When the answer gets lost, the party itself tells. */
  async function changeParty(id: Party['party_id'], wanted: PartyCreateRequest): Promise<void> {
    try {
      await updateParty(id, wanted)
    } catch (error) {
      const party = isUnclear(error) && (await fetchParty(id).catch(() => null))
      if (!party || !holds(party, wanted)) throw error
    }
  }

  /**
   * Makes a new party, and only one, however often it is asked: the notes remember what was sent without an answer.
   * Returns the party's id, as far as anybody knows it.
   */
  async function makeParty(wanted: PartyCreateRequest, notes: Notes): Promise<number | undefined> {
    const { sent: earlier } = notes.read()
    if (earlier && isSame(earlier, wanted)) {
      const id = await findOwnParty(earlier)
      if (id) {
        await changeParty(id, wanted)
        return id
      }
    }
    const sent = { party_title: wanted.party_title, party_date: wanted.party_date }
    notes.keep({ sent })
    try {
      return (await createParty(wanted)) ?? (await lookFor(sent))
    } catch (error) {
      const id = isUnclear(error) ? await lookFor(sent) : undefined
      if (id) return id
      const { isOffline } = Object(error) as Partial<ApiErrorShape>
      if (isOffline || (isDecided(error) && !isUnclear(error))) notes.keep({ sent: earlier })
      throw error
    }
  }

  return { findOwnParty, changeParty, makeParty }
}

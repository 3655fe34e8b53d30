import { isDecided, isUnclear } from '../errors/unclear.ts'
import type { ApiErrorShape } from '../globals/session.ts'
import type { Party, PartyCreateRequest } from '../records/parties.ts'
import * as api from './api.ts'
import { expireParties, partyOf } from './own-parties.ts'

/** Milliseconds that a party without an answer may take to show among the host's own. */
const LATE = 3000

export type SentParty = Pick<PartyCreateRequest, 'party_title' | 'party_date'>

/** Remembers what was sent as a new party without an answer: it may be there. */
interface Notes {
  read: () => { sent?: SentParty | undefined }
  keep: (news: { sent: SentParty | undefined }) => void
}

/** What a host has changed. */
export function changesIn<Form extends object>(form: Form, before: Form): Partial<Form> {
  const isNew = ([name, value]: [string, unknown]) =>
    JSON.stringify(value) !== JSON.stringify(before[name as keyof Form])
  return Object.fromEntries(Object.entries(form).filter(isNew)) as Partial<Form>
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

/**
 * Changes a party. The service takes the whole of one, and another device may have changed it since: `rewrite` puts what
 * was edited here into the party as it is now.
 */
export async function saveChanges(id: Party['party_id'], rewrite: (now: Party) => PartyCreateRequest) {
  const party = partyOf(id)
  if (!(await party.read())) throw party.error.value
  if (!party.value.value) throw Object.assign(new Error(), { status: 404, detail: 'This party is gone.' })
  const wanted = rewrite(party.value.value)
  await party.attempt(
    () => api.updateParty(id, wanted),
    now => !!now && holds(now, wanted),
  )
  expireParties()
}

/** A host who has changed both means another party. */
const isSame = (sent: SentParty, wanted: SentParty) =>
  sent.party_title.trim() === wanted.party_title.trim() || sent.party_date === wanted.party_date

/** The caller's own party of that name and start. */
export async function findOwnParty({ party_title, party_date }: SentParty): Promise<number | undefined> {
  const isIt = (party: Party) =>
    party.party_title?.trim() === party_title.trim() && party.party_date?.startsWith(party_date.slice(0, 16))
  return (await api.fetchMyParties()).hosted.findLast(isIt)?.party_id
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

/**
 * Makes a new party, and only one, however often it is asked: the notes remember what was sent without an answer.
 * Returns the party's id, as far as anybody knows it.
 */
export async function makeParty(wanted: PartyCreateRequest, notes: Notes): Promise<number | undefined> {
  const { sent: earlier } = notes.read()
  if (earlier && isSame(earlier, wanted)) {
    const id = await findOwnParty(earlier)
    if (id) {
      await saveChanges(id, () => wanted)
      return id
    }
  }
  const sent = { party_title: wanted.party_title, party_date: wanted.party_date }
  notes.keep({ sent })
  try {
    return (await api.createParty(wanted)) ?? (await lookFor(sent))
  } catch (error) {
    const id = isUnclear(error) ? await lookFor(sent) : undefined
    if (id) return id
    const { isOffline } = Object(error) as Partial<ApiErrorShape>
    if (isOffline || (isDecided(error) && !isUnclear(error))) notes.keep({ sent: earlier })
    throw error
  } finally {
    expireParties()
  }
}

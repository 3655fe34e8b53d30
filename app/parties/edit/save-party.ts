import { shortText } from '#core/errors/short-text.ts'
import { isDecided, isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { Party, PartyCreateRequest } from '#core/records/parties.ts'
import { fetchParty } from '../page/api.ts'
import { createParty, findOwnParty, updateParty } from './api.ts'
import type { KeptDraft, SentParty } from './draft.ts'
import { formOf, requestOf } from './form.ts'

/** Milliseconds that a party without an answer may take to show among the host's own. */
const LATE = 3000

function holds(party: Party, wanted: PartyCreateRequest): boolean {
  const form = formOf(party)
  return !!form.location && JSON.stringify(requestOf(form, form.location)) === JSON.stringify(wanted)
}

/** Changes a party. When the answer gets lost, the party itself tells. */
export async function changeParty(id: number, wanted: PartyCreateRequest): Promise<void> {
  try {
    await updateParty(id, wanted)
  } catch (error) {
    const party = isUnclear(error) && (await fetchParty(id).catch(() => null))
    if (!party || !holds(party, wanted)) throw error
  }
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

/** A host who has changed both means another party. */
const isSame = (sent: SentParty, wanted: SentParty) =>
  sent.party_title.trim() === wanted.party_title.trim() || sent.party_date === wanted.party_date

/**
 * Makes a new party, and only one, however often it is asked: the draft remembers what was sent without an answer.
 * Returns the party's id, as far as anybody knows it.
 */
export async function makeParty(
  wanted: PartyCreateRequest,
  draft: Pick<KeptDraft, 'read' | 'keep'>,
): Promise<number | undefined> {
  const { sent: earlier } = draft.read()
  if (earlier && isSame(earlier, wanted)) {
    const id = await findOwnParty(earlier)
    if (id) {
      await changeParty(id, wanted)
      return id
    }
  }
  const sent = { party_title: wanted.party_title, party_date: wanted.party_date }
  draft.keep({ sent })
  try {
    return (await createParty(wanted)) ?? (await lookFor(sent))
  } catch (error) {
    const id = isUnclear(error) ? await lookFor(sent) : undefined
    if (id) return id
    const { isOffline } = Object(error) as Partial<ApiErrorShape>
    if (isOffline || (isDecided(error) && !isUnclear(error))) draft.keep({ sent: earlier })
    throw error
  }
}

/** Why the server didn't take a party, in words for people. */
export function refusalOf(error: unknown, otherwise: string): string {
  const { status, rawDetail, detail = rawDetail, message } = Object(error) as Partial<ApiErrorShape>
  if (status !== 422 || !Array.isArray(detail) || !detail.length)
    return shortText(detail, shortText(message, otherwise))
  // An item of a list is named by its number, after the list's own name.
  const path: unknown[] = Object(detail[0]).loc ?? []
  const field = path.findLast(part => typeof part === 'string' && part !== 'body')
  const name = String(field ?? '')
    .replaceAll('_', ' ')
    .trim()
  return name ? `Please check the "${name}" field` : otherwise
}

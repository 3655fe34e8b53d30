import { keptDraft } from '#core/parties/own-draft.ts'
import { PARTY_DRAFT } from '#core/storage/parties.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import { emptyForm } from './form.ts'

/** The draft of a party, or with 0 that of a new one. Whoever signs in later has their own. */
export const partyDraft = (party: number) => keptDraft(`${PARTY_DRAFT}${whoIsHere()}:${party}`, emptyForm)
export type KeptDraft = ReturnType<typeof partyDraft>

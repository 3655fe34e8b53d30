import { keptDraft } from '#core/parties/own-draft.ts'
import { userIdOf } from '#core/session/claims.ts'
import { SITE_PARTY_DRAFT } from '#core/storage/parties.ts'
import { storedToken } from '#web/session/tokens.ts'
import { emptyForm } from './form.ts'

/** Whose form it is: somebody else may sign in on this device. */
export const owner = () => userIdOf(storedToken())

/** What the device keeps of a party's form, or with 0 of a new one's, until the service has it. */
export const partyDraft = (party: number) => keptDraft(`${SITE_PARTY_DRAFT}${owner()}:${party}`, emptyForm)

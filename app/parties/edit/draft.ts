import type { PartyCreateRequest } from '#core/records/parties.ts'
import { PARTY_DRAFT } from '#core/storage/parties.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import { emptyForm, type PartyForm } from './form.ts'

/** Milliseconds. After that, nobody comes back for it. */
const LASTS = 30 * 24 * 3_600_000

export type SentParty = Pick<PartyCreateRequest, 'party_title' | 'party_date'>

/** What the device keeps of a form until the server has it. */
export interface PartyDraft {
  /** What isn't as the server has it, or as in an empty form. */
  changes: Partial<PartyForm>
  /** What was sent as a new party without an answer: it may be there. */
  sent?: SentParty | undefined
}

/** Only what this version of the form knows. */
function known(changes: object): Partial<PartyForm> {
  const form = emptyForm()
  return Object.fromEntries(Object.entries(changes).filter(([name]) => name in form))
}

/** The draft of a party, or with 0 that of a new one. Whoever signs in later has their own. */
export function partyDraft(party: number) {
  const key = `${PARTY_DRAFT}${whoIsHere()}:${party}`
  function read(): PartyDraft {
    try {
      const { changes, sent, at } = JSON.parse(localStorage.getItem(key) ?? '{}')
      if (Date.now() - at < LASTS) return { changes: known(changes), sent }
    } catch {}
    return { changes: {} }
  }
  const drop = () => localStorage.removeItem(key)
  function keep(news: Partial<PartyDraft>) {
    const draft = { ...read(), ...news }
    if (!draft.sent && !Object.keys(draft.changes).length) return drop()
    try {
      localStorage.setItem(key, JSON.stringify({ ...draft, at: Date.now() }))
    } catch {
      // Without storage it lasts as long as the screen.
    }
  }
  return { read, keep, drop }
}
export type KeptDraft = ReturnType<typeof partyDraft>

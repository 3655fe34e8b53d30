import type { SentParty } from './own-edit.ts'

/** Milliseconds. After that, nobody comes back for it. */
const LASTS = 30 * 24 * 3_600_000

/** What the device keeps of a host's form until the server has it. */
export interface PartyDraft<Form> {
  /** What isn't as the server has it, or as in an empty form. */
  changes: Partial<Form>
  /** What was sent as a new party without an answer: it may be there. */
  sent?: SentParty | undefined
}

/** The draft that is kept under `key`. Of a form that has changed since, only what `empty` knows comes back. */
export function keptDraft<Form extends object>(key: string, empty: () => Form) {
  function known(changes: object): Partial<Form> {
    const form = empty()
    return Object.fromEntries(Object.entries(changes).filter(([name]) => name in form)) as Partial<Form>
  }
  function read(): PartyDraft<Form> {
    try {
      const { changes, sent, at } = JSON.parse(localStorage.getItem(key) ?? '{}')
      if (Date.now() - at < LASTS) return { changes: known(changes), sent }
    } catch {}
    return { changes: {} }
  }
  const drop = () => localStorage.removeItem(key)
  function keep(news: Partial<PartyDraft<Form>>) {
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

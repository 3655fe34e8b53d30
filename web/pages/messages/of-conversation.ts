import { shallowReactive } from 'vue'
import type { ConversationSummary } from '#core/records/chat.ts'

type Run = (conversation: Readonly<ConversationSummary>) => unknown

const resets = new Set<() => unknown>()
const openers = new Set<Run>()
let openings = 0

/** State that belongs to the open conversation: it starts anew whenever another one is opened. */
export function ofConversation<T extends object>(make: () => T): T {
  const own = shallowReactive(make())
  whenClosed(() => Object.assign(own, make()))
  return own
}
/** Runs whenever the open conversation makes room for another one, before anything of that one is there. */
export const whenClosed = (run: () => unknown) => void resets.add(run)

/**
 * Runs whenever a conversation has been opened and its thread was asked for: the place to load more about the person.
 * It runs once more when the thread comes only at a later try. Such loads end late, too: see `sameOpening`.
 */
export const whenOpened = (run: Run) => void openers.add(run)

/** To be called before a wait. Tells after it whether the conversation that was open then has stayed open. */
export function sameOpening(): () => boolean {
  const opening = openings
  return () => opening === openings
}

/** For whoever opens a conversation, or closes it. */
export function forgetConversation() {
  openings++
  for (const reset of resets) reset()
}
export const tellOpened = (conversation: Readonly<ConversationSummary>) =>
  Promise.all([...openers].map(run => run(conversation)))

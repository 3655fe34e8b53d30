import type { Looks } from '../chat/own-looks.ts'
import type { Decisions } from '../person/own-decisions.ts'

/** What somebody did on the site and the service may not have heard of yet. It goes out from whichever page is open. */
export type OutboxModule = Pick<Decisions, 'decide' | 'hold' | 'unsent'> &
  Pick<Looks, 'look' | 'wasLookedAt' | 'isSpent'>

declare global {
  interface Window {
    Outbox?: OutboxModule
  }
}

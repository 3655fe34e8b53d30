import type { callForHelp, HelpState } from '../dates/help.ts'
import type { Purse } from '../gifts/purse.ts'
import type { GiftWallet } from '../records/gifts.ts'

declare global {
  interface Window {
    /** On the site: the purse of whoever is signed in. Only `web/gifts/purse.ts` knows it. */
    __luPurse?: Purse
    /** Calls for help that are under way, by the ids of their dates, and how they stand. */
    __luHelp?: { calls: Map<number, ReturnType<typeof callForHelp>>; states: Map<number, HelpState> }
  }
  interface WindowEventMap {
    /** A call for help has got on, or is over. */
    'lu:help-changed': Event
    /** The app has come to the front or gone to the background. */
    'lu:app-state-change': CustomEvent<{ isActive: boolean }>
    'lu:gift-sent': CustomEvent<{ priceCents?: number } | null>
    /** On the site: what the person has, each time that it was read. */
    'lu:wallet': CustomEvent<GiftWallet>
  }
}

import type { GiftWallet } from '../records/gifts.ts'

declare global {
  interface WindowEventMap {
    /** The app has come to the front or gone to the background. */
    'lu:app-state-change': CustomEvent<{ isActive: boolean }>
    'lu:gift-sent': CustomEvent<{ priceCents?: number } | null>
    /** On the site: what the person has, each time that it was read. */
    'lu:wallet': CustomEvent<GiftWallet>
  }
}

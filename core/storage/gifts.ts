/**
 * Keys of payments whose end is not known yet, as JSON: whoever opens the app or page anew and tries again must not pay
 * twice. In the app, local storage has them. On the site, where windows are open side by side, the tab's own has them, and
 * the payer's id follows.
 */
export const giftKeys = {
  openPayments: 'lu:open-payments:',
  /** Out of the gifts that somebody keeps. */
  openGifts: 'lu:open-gifts:',
} as const

/**
 * Beginnings of keys, the payer's id follows: payments whose end is not known yet, as JSON. Whoever tries again, in
 * another window or after signing out and in, must not pay twice. They name neither gifts nor people.
 */
export const giftKeys = {
  openPayments: 'lu:open-payments:',
  /** Out of the gifts that somebody keeps. */
  openGifts: 'lu:open-gifts:',
} as const

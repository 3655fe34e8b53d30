/** Coins are counted in cents and shown in dollars. */
export const dollars = (cents: number): string => `$${(cents / 100).toFixed(2)}`

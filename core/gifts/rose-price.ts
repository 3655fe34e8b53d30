const ROSE = 10

/** Every tenth rose costs nothing. */
export const freeRoses = (quantity: number): number => Math.floor(quantity / 10)

/** Coins. */
export const rosePrice = (quantity: number, tip: number): number =>
  (quantity - freeRoses(quantity)) * ROSE + tip

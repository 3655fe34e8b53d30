/** Whole percent. Up to 1 it was sent as a fraction. */
export const winPercent = (rate: unknown): number =>
  Math.round(Number(rate) <= 1 ? Number(rate) * 100 : Number(rate)) || 0

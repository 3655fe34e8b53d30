import type { ApiErrorShape } from '../globals/session.ts'
import type { GiftHistoryEntry } from '../records/gifts.ts'

// Coins are counted in whole cents, points in whole points. What can't be read counts as nothing.

/** 1999 cents are "$19.99". */
export const dollars = (cents: number): string => `$${(cents / 100).toFixed(2)}`

/** The cents that are missing to pay a price. */
export const shortfall = (price: number | undefined, balance: number | undefined): number =>
  Math.max(0, (price ?? 0) - (balance ?? 0))

/** How many gifts somebody keeps for later. */
export const heldGifts = (inventory: readonly { quantity: number }[]): number =>
  inventory.reduce((sum, { quantity }) => sum + quantity, 0)

/** Half of a received gift's cents. */
export const pointsFor = (cents: number): number => Math.round(cents / 2)

/** What a received gift has earned, as far as its receiver has accepted it. */
export const earnedPoints = ({
  status,
  amount_cents,
}: Pick<GiftHistoryEntry, 'status' | 'amount_cents'>): number =>
  status === 'accepted' ? pointsFor(amount_cents || 0) : 0

/** The fewest points that can be turned into money. */
export const LEAST_POINTS = 1000

/** What was typed as a number of points: "1500.9" asks for 1500. */
export const typedPoints = (entry: string | number): number => Number.parseInt(String(entry), 10) || 0

/** What points are worth, in cents: a hundred of them are a dollar. */
export const payout = (points: number): number => Math.max(0, points)

/** Why so many points can't be cashed out, in words for whoever asks. */
export function cashoutRefusal(points: number, held: number | undefined): string | undefined {
  if (points < LEAST_POINTS) return 'Minimum cash-out is 1,000 Points'
  if (points > (held ?? 0)) return 'Insufficient points balance'
}

/** Whether the coins don't suffice for what was refused. */
export function isInsufficientBalanceError(error: unknown): boolean {
  const { status, rawDetail, detail } = Object(error) as Partial<ApiErrorShape>
  return status === 400 && /^insufficient balance/i.test(String(rawDetail ?? detail))
}

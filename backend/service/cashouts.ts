/*
 * Pays out points as money and keeps the list of such requests. A request must first pass the
 * checks of amount and tax; then its points leave the wallet, and it is approved at once or after
 * three days. Approval is the step that adds the payout to the person's earnings for tax.
 */
import { cashoutRefusal, payout } from '#core/gifts/money.ts'
import type { CashoutRequest } from '#core/records/gifts.ts'
import { refuse, slot } from '../kit.ts'
import { cashedOut } from '../people/gifts.ts'
import type { Person, World } from '../world.ts'
import { dollars } from './money.ts'
import { taxProfileOf, taxStatus, yearOf } from './tax.ts'
import { book } from './wallet.ts'

const DAY = 24 * 3600_000
/** More cents than this wait until somebody has looked at them. */
const PAID_AT_ONCE = 5000
const LOOKS = 3 * DAY

interface Cashout {
  id: number
  person: Person
  points: number
  status: 'paid' | 'pending'
  at: number
}
const cashoutsOf = slot((world): Cashout[] => {
  const person = world.find({ nickname: 'ana' })
  // These samples start as paid and don't pass through approve, so this adds nothing to the
  // earnings.
  return cashedOut.flatMap(([points, days]) =>
    person ? { id: world.newId(), person, points, status: 'paid', at: world.now() - days * DAY } : [],
  )
})

const shown = ({ id, points, status, at }: Cashout): CashoutRequest => ({
  cashout_request_id: id,
  points_requested: points,
  payout_formatted: dollars(payout(points)),
  status,
  created_at: new Date(at).toISOString(),
})

function approve(world: World, cashout: Cashout) {
  cashout.status = 'paid'
  const { earnings } = taxProfileOf(world, cashout.person)
  // The year is that of the approval, which may be later than that of the request.
  const year = yearOf(world)
  earnings[year] = (earnings[year] ?? 0) + payout(cashout.points)
}

/** Turns points into money. */
export function cashOut(world: World, person: Person, points: number): CashoutRequest {
  if (!Number.isInteger(points)) throw refuse(422, 'a whole number of points, please')
  const refusal = cashoutRefusal(points, person.wallet.points_balance)
  if (refusal) throw refuse(400, refusal)
  if (taxStatus(world, person).is_blocked)
    throw refuse(403, {
      reason: 'tax_verification_required',
      description: 'Complete your W-9 to continue cashing out.',
    })
  // Booked before the approval, so that the points of a waiting request can't be cashed out twice.
  book(world, person, { type: 'cash_out', points: -points })
  const cashout: Cashout = { id: world.newId(), person, points, status: 'pending', at: world.now() }
  cashoutsOf(world).push(cashout)
  // A payout of exactly 5000 cents is approved now, 5001 cents wait.
  if (payout(points) <= PAID_AT_ONCE) approve(world, cashout)
  else world.after(LOOKS, () => approve(world, cashout))
  return shown(cashout)
}

/** Newest first. */
export const cashoutsFor = (world: World, me: Person) =>
  cashoutsOf(world)
    .filter(({ person }) => person === me)
    .map(shown)
    .reverse()

import { isUnclear, UNCLEAR } from '../errors/unclear.ts'
import type { ApiErrorShape } from '../globals/session.ts'
import type { GiftWallet } from '../records/gifts.ts'
import { newClientId } from '../text/client-id.ts'
import { isInsufficientBalanceError } from './money.ts'

/** Milliseconds: how long a lost answer is looked for in the wallet, and until when a second try is taken for one. */
const LOOK_FOR = 16_000
const SAME_FOR = 5 * 60_000

/** How a payment ended. `failureText` makes words for people of the `error`. */
export type Payment<Reply> =
  /** The reply is missing when only the wallet tells that it was paid. */
  { outcome: 'paid'; reply?: Reply } | { outcome: 'short of money' | 'unclear' | 'refused'; error: unknown }

export interface Purchase<Reply> {
  /** What is paid for whom: the same words mean a second try. */
  name: string
  /** What it takes, at least 1 of either: an answer that got lost is found by it. */
  cents?: number
  points?: number
  /** Whoever has a name for it already. */
  clientId?: string
  /** Sends the request, now or not at all. A second try has the first one's id. */
  send: (clientId: string) => Promise<Reply>
  /** No answer has come, and the wallet doesn't tell yet. */
  onDelay?: () => void
}

type Balance = Pick<GiftWallet, 'balance_cents' | 'points_balance'>
type Price = Pick<Purchase<unknown>, 'cents' | 'points'>

interface Attempt {
  clientId: string
  before: Balance | undefined
  at: number
}

const after = (before: Balance, { cents = 0, points = 0 }: Price): Balance => ({
  balance_cents: before.balance_cents - cents,
  points_balance: before.points_balance - points,
})
/** Whether so much has left the purse since. Points may come in meanwhile: they say nothing about coins. */
function hasPaid(before: Balance, price: Price, now: Balance): boolean {
  const expected = after(before, price)
  return price.points
    ? now.points_balance <= expected.points_balance
    : now.balance_cents <= expected.balance_cents
}

/** For whoever waits meanwhile. */
export const LATE = 'This takes longer than usual. Checking whether it was paid.'

const doubt = { outcome: 'unclear', error: { detail: UNCLEAR } } as const

/**
 * What one person has, and the one way to pay from it. A request that got no answer may have been paid, or may yet be:
 * that is unclear until the balance has fallen, and nobody pays twice for the same thing meanwhile.
 */
export class Purse<Found extends Balance = GiftWallet> {
  private readonly running = new Map<string, Promise<Payment<unknown>>>()
  private readonly unclear = new Map<string, Attempt>()
  /** Whose end is not known yet: those on their way, and those that are unclear. */
  private readonly open = new Set<Attempt>()
  /** The latest reading failed. */
  private isBlind = false
  /** The latest reading. It may still be on its way. */
  last: Promise<Found | null> = Promise.resolve(null)

  constructor(
    private readonly fetchWallet: () => Promise<Found>,
    /** Hears of every reading, unless a newer one is on its way. */
    private readonly tell: (wallet: Found) => void,
  ) {}

  /** Null when it can't be read. */
  read(): Promise<Found | null> {
    const mine = this.fetchWallet().then(
      wallet => {
        if (mine === this.last) {
          this.isBlind = false
          this.tell(wallet)
        }
        return wallet
      },
      () => {
        if (mine === this.last) this.isBlind = true
        return null
      },
    )
    this.last = mine
    return mine
  }

  /** Whoever asks again before the end, perhaps from a sheet that was closed and opened, gets the same answer. */
  pay<Reply>(purchase: Purchase<Reply>): Promise<Payment<Reply>> {
    const { name } = purchase
    const payment = this.running.get(name) ?? this.payNow(purchase).finally(() => this.running.delete(name))
    this.running.set(name, payment)
    return payment as Promise<Payment<Reply>>
  }

  private async payNow<Reply>(purchase: Purchase<Reply>): Promise<Payment<Reply>> {
    const { name } = purchase
    const known = this.unclear.get(name)
    const earlier = known && Date.now() - known.at < SAME_FOR ? known : undefined
    if (known && !earlier) this.close(name, known)
    if (earlier?.before) {
      const now = await this.read()
      if (!now) return doubt
      if (hasPaid(earlier.before, purchase, now)) {
        this.close(name, earlier)
        return this.paid(purchase)
      }
    }
    // Without a balance of before, nobody could tell later whether a lost answer was a yes.
    if (!earlier && this.isBlind) await this.read()
    const { last } = this
    const attempt: Attempt = earlier ?? {
      clientId: purchase.clientId ?? newClientId(),
      before: undefined,
      at: 0,
    }
    if (!earlier) void last.then(found => (attempt.before = found ?? undefined))
    this.open.add(attempt)
    try {
      const reply = await purchase.send(attempt.clientId)
      this.close(name, attempt)
      return this.paid(purchase, reply)
    } catch (error) {
      await last
      const isPaid = await this.wasPaid(error, attempt, purchase)
      if (isPaid === undefined) {
        attempt.at = Date.now()
        this.unclear.set(name, attempt)
        return doubt
      }
      this.close(name, attempt)
      if (isPaid) return this.paid(purchase)
      if (!isInsufficientBalanceError(error)) return { outcome: 'refused', error }
      await this.read()
      return { outcome: 'short of money', error }
    }
  }

  private close(name: string, attempt: Attempt) {
    this.open.delete(attempt)
    if (this.unclear.get(name) === attempt) this.unclear.delete(name)
  }

  private paid<Reply>(purchase: Purchase<Reply>, reply?: Reply): Payment<Reply> {
    // The others' balance has fallen for this one.
    for (const other of this.open) other.before &&= after(other.before, purchase)
    void this.read()
    return { outcome: 'paid', reply }
  }

  /** Undefined when nobody can tell. */
  private async wasPaid(error: unknown, attempt: Attempt, purchase: Purchase<unknown>) {
    const isLost = isUnclear(error)
    const { status = 0 } = Object(error) as Partial<ApiErrorShape>
    if (!isLost && status < 500) return false
    const end = Date.now() + LOOK_FOR
    for (let pause = 1000; ; pause *= 2) {
      const now = await this.read()
      if (!attempt.before) return
      if (now && hasPaid(attempt.before, purchase, now)) return true
      // The service itself has given up: it won't take the money later.
      if (!isLost) return now ? false : undefined
      if (Date.now() + pause > end) return
      if (pause === 1000) purchase.onDelay?.()
      await new Promise(resolve => setTimeout(resolve, pause))
    }
  }
}

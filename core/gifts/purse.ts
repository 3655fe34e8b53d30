import { isUnclear, UNCLEAR } from '../errors/unclear.ts'
import type { ApiErrorShape } from '../globals/session.ts'
import type { GiftWallet } from '../records/gifts.ts'
import { newClientId } from '../text/client-id.ts'
import { within } from '../time/within.ts'
import { isInsufficientBalanceError } from './money.ts'

/** Milliseconds for a reading of the wallet. */
const PATIENCE = 10_000
/** Milliseconds for which a reading holds, as long as nothing is unclear. */
const FRESH = 20_000
/** Milliseconds: how long a lost answer is looked for in the wallet. */
const LOOK_FOR = 16_000
/** Milliseconds after which no service takes money any more for a request of then. */
const SETTLED = 60_000
/** Milliseconds until which a second try is taken for one. */
const SAME_FOR = 5 * 60_000

/** How a payment ended. `failureText` makes words for people of the `error`. */
export type Payment<Reply> =
  /** The reply is missing when only the wallet tells that it was paid. */
  { outcome: 'paid'; reply?: Reply } | { outcome: 'short of money' | 'unclear' | 'refused'; error: unknown }

export interface Purchase<Reply> {
  /** What is paid for whom: the same words mean a second try. */
  name: string
  /**
   * What it takes, of either: an answer that got lost is found by it. Several amounts where only the service knows
   * which, 0 or none where nobody here knows.
   */
  cents?: number | readonly number[]
  points?: number
  /** Whoever has a name for it already. */
  clientId?: string
  /** The service knows a second try by its `clientId`, and takes nothing twice. */
  isRepeatable?: boolean
  /** Sends the request, now or not at all, and waits only so long for its answer. A second try has the first one's id. */
  send: (clientId: string) => Promise<Reply>
  /** No answer has come, and the wallet doesn't tell yet. */
  onDelay?: () => void
  /** It was paid at an earlier try, whose end nobody knew. Nothing is sent this time, even if it was meant as another. */
  onEarlier?: () => unknown
}

type Balance = Pick<GiftWallet, 'balance_cents' | 'points_balance'>
type Amounts = readonly number[]

/** A payment whose end is not known yet. */
export interface Attempt {
  clientId: string
  coin: keyof Balance
  /** What it may take. Empty: anything. */
  price: Amounts
  /** Read right before it was sent. Without it, the wallet can't tell. */
  before: Balance | null
  /** What has left the purse since for others, as far as their end is known: one of these. */
  others: Amounts
  sentAt: number
}

const sums = (some: Amounts, more: Amounts): Amounts => [
  ...new Set(some.flatMap(one => more.map(other => one + other))),
]
const perhaps = (price: Amounts): Amounts => (price.length ? [0, ...price] : price)

/** For whoever waits meanwhile. */
export const LATE = 'This takes longer than usual. Checking whether it was paid.'
/** For whoever may have wanted another one. */
export const EARLIER = 'Your earlier try had gone through, so nothing more was sent or paid.'
const BLIND = "Your balance can't be read right now, so nothing was sent or paid. Please try again."
const OVER = 'Your session has ended, so nothing was sent or paid. Please sign in again.'

const doubt = { outcome: 'unclear', error: { detail: UNCLEAR } } as const

/**
 * What one person has, and the one way to pay from it. A request that got no answer may have been paid, or may yet be:
 * that is unclear until the balance has fallen by its price and by nobody else's, and nobody pays twice for the same
 * thing meanwhile.
 */
export class Purse<Found extends Balance = GiftWallet> {
  private readonly running = new Map<string, Promise<Payment<unknown>>>()
  private turn: Promise<unknown> = Promise.resolve()
  private isOver = false
  private readAt = 0
  /** The latest reading. It may still be on its way. */
  last: Promise<Found | null> = Promise.resolve(null)

  constructor(
    private readonly fetchWallet: () => Promise<Found>,
    /** Hears of every reading, unless a newer one is on its way. */
    private readonly tell: (wallet: Found) => void,
    /** By name, in the order of their first sending. What is in there already goes on. */
    private open = new Map<string, Attempt>(),
  ) {}

  /** The person has signed out: whoever comes next neither pays for them nor hears of it. */
  end() {
    this.isOver = true
    // What was kept of them is the next person's place by now.
    this.open = new Map()
  }

  /** Null when it can't be read. */
  read(): Promise<Found | null> {
    const mine = this.readNow().then(wallet => {
      if (wallet && mine === this.last) this.tell(wallet)
      return wallet
    })
    this.last = mine
    this.readAt = Date.now()
    return mine
  }
  /** On a good day, nobody waits for a balance that was read a moment ago: when they chose, or after their last payment. */
  private async readToPay(): Promise<Found | null> {
    const isFresh = !this.open.size && Math.abs(Date.now() - this.readAt) < FRESH
    const known = isFresh && (await this.last)
    return (!this.isOver && known) || this.read()
  }
  private async readNow(): Promise<Found | null> {
    if (this.isOver) return null
    const wallet = await within(PATIENCE, this.fetchWallet()).catch(() => null)
    return (!this.isOver && wallet) || null
  }

  /** Whoever asks again before the end, perhaps from a sheet that was closed and opened, gets the same answer. */
  pay<Reply>(purchase: Purchase<Reply>): Promise<Payment<Reply>> {
    const { name } = purchase
    const payment = this.running.get(name) ?? this.payNow(purchase).finally(() => this.running.delete(name))
    this.running.set(name, payment)
    return payment as Promise<Payment<Reply>>
  }

  private async payNow<Reply>(purchase: Purchase<Reply>): Promise<Payment<Reply>> {
    return (await this.inTurn(() => this.send(purchase))) ?? this.lookFor(purchase)
  }

  /** Requests for money, and the looks at what became of them, never overlap: each reading is before or after a payment. */
  private inTurn<Result>(run: () => Promise<Result>): Promise<Result> {
    const mine = this.turn.then(run)
    this.turn = mine.catch(() => {})
    return mine
  }

  /** Undefined when the answer got lost. */
  private async send<Reply>(purchase: Purchase<Reply>): Promise<Payment<Reply> | undefined> {
    const { name, cents, points, isRepeatable, clientId = newClientId() } = purchase
    const before = await this.readToPay()
    for (const [other, attempt] of this.open) {
      const age = Date.now() - attempt.sentAt
      if (age > SAME_FOR) this.close(other)
      // The clock was put back since: nobody has to wait until it is there again.
      if (age < 0) this.open.set(other, Object.assign(attempt, { sentAt: Date.now() }))
    }
    const earlier = this.open.get(name)
    if (earlier) {
      const isPaid = this.isPaid(earlier, before)
      if (isPaid) {
        purchase.onEarlier?.()
        return this.paid(name)
      }
      const isOver = isPaid === false && Date.now() - earlier.sentAt > SETTLED
      if (isRepeatable ? !before : !isOver) return doubt
    } else if (!before && (this.isOver || !isRepeatable))
      return { outcome: 'refused', error: { detail: this.isOver ? OVER : BLIND } }

    if (!isRepeatable) this.open.delete(name)
    const attempt: Attempt = (isRepeatable && earlier) || {
      clientId,
      coin: points ? 'points_balance' : 'balance_cents',
      price: [points ?? cents ?? []].flat().filter(amount => amount > 0),
      before: before && { balance_cents: before.balance_cents, points_balance: before.points_balance },
      others: [0],
      sentAt: 0,
    }
    attempt.sentAt = Date.now()
    this.open.set(name, attempt)
    try {
      return this.paid(name, await purchase.send(attempt.clientId))
    } catch (error) {
      if (isUnclear(error)) return
      const { status = 0 } = Object(error) as Partial<ApiErrorShape>
      if (status >= 500) {
        // The service itself has given up: it won't take the money later.
        const isPaid = this.isPaid(attempt, await this.read())
        if (isPaid !== false) return isPaid ? this.paid(name) : doubt
      }
      // That a second try is refused says nothing about the first.
      if (attempt !== earlier) this.open.delete(name)
      // What was known doesn't hold any more. Where the session is over, this leads to the sign-in.
      const reading = this.read()
      if (!isInsufficientBalanceError(error))
        return { outcome: 'refused', error: status === 401 ? { detail: BLIND } : error }
      await reading
      return { outcome: 'short of money', error }
    }
  }

  private async lookFor<Reply>({ name, onDelay }: Purchase<Reply>): Promise<Payment<Reply>> {
    const end = Date.now() + LOOK_FOR
    for (let pause = 1000; ; pause *= 2) {
      const payment = await this.inTurn(async (): Promise<Payment<Reply> | undefined> => {
        const now = await this.read()
        const attempt = this.open.get(name)
        if (!attempt?.before) return doubt
        return this.isPaid(attempt, now) ? this.paid(name) : undefined
      })
      if (payment) return payment
      if (Date.now() + pause > end) return doubt
      if (pause === 1000) onDelay?.()
      await new Promise(resolve => setTimeout(resolve, pause))
    }
  }

  /** Undefined when nobody can tell: others may have taken as much, or money came and went that nobody here knows of. */
  private isPaid(attempt: Attempt, now: Balance | null): boolean | undefined {
    const { before, coin, price } = attempt
    if (!before || !now) return
    let { others } = attempt
    for (const other of this.open.values())
      if (other !== attempt && other.coin === coin) others = sums(others, perhaps(other.price))
    const fall = before[coin] - now[coin]
    const isTheirs = others.includes(fall)
    const isMine = sums(others, price).includes(fall)
    return isMine === isTheirs ? undefined : isMine
  }

  private paid<Reply>(name: string, reply?: Reply): Payment<Reply> {
    this.close(name, true)
    void this.read()
    return { outcome: 'paid', reply }
  }

  private close(name: string, isPaid = false) {
    const mine = this.open.get(name)
    if (!mine) return
    // Whoever came later may have found the balance fallen already. Of several amounts, it may have been none.
    let isEarlier = isPaid && mine.price.length === 1
    for (const [each, other] of this.open) {
      if (other === mine) isEarlier = false
      else if (other.coin === mine.coin) {
        other.others = sums(other.others, isEarlier ? mine.price : perhaps(mine.price))
        this.open.set(each, other)
      }
    }
    this.open.delete(name)
  }
}

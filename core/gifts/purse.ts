import { isUnclear, UNCLEAR } from '../errors/unclear.ts'
import type { ApiErrorShape } from '../globals/session.ts'
import type { GiftWallet } from '../records/gifts.ts'
import { newClientId } from '../text/client-id.ts'
import { markOf } from '../text/mark-of.ts'
import { within } from '../time/within.ts'
import {
  type Balance,
  type Books,
  type ChangeBooks,
  close,
  forgetOld,
  inThisWindow,
  noteEnds,
  type OpenPayment,
  SETTLED,
  wasPaid,
} from './books.ts'
import { isInsufficientBalanceError } from './money.ts'

/** Milliseconds for a reading of the wallet. */
const PATIENCE = 10_000
/** Milliseconds for which a reading holds, as long as nothing is unclear. */
const FRESH = 20_000
/** Milliseconds: how long a lost answer is looked for in the wallet. */
const LOOK_FOR = 16_000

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
  /** Gifts of the shop, and what they cost together when the person pressed the button. */
  shown?: { ids: readonly number[]; cents: number } | undefined
  /** Whoever has a name for it already. */
  clientId?: string
  /** The service knows a second try by its `clientId`, and takes nothing twice. */
  isRepeatable?: boolean
  /** Sends the request, now or not at all, and waits only so long for its answer. A second try has the first one's id. */
  send: (clientId: string) => Promise<Reply>
  /** No answer has come, and the wallet doesn't tell yet. */
  onDelay?: () => void
  /** It was paid at an earlier try, whose end nobody knew. Nothing is paid this time, even if it was meant as another. */
  onEarlier?: () => unknown
}

interface Reading<Found> {
  wallet: Found
  /** How many payments had ended when it began. */
  ends: number
  /** When it began. */
  at: number
}

/** For whoever waits meanwhile. */
export const LATE = 'This takes longer than usual. Checking whether it was paid.'
/** For whoever may have wanted another one. */
export const EARLIER = 'Your earlier try had gone through, so nothing more was sent or paid.'
const BLIND = "Your balance can't be read right now, so nothing was sent or paid. Please try again."
const OVER = 'Your session has ended, so nothing was sent or paid. Please sign in again.'

const paid = { outcome: 'paid' } as const
const doubt = { outcome: 'unclear', error: { isTimeout: true, detail: UNCLEAR } } as const
const refused = (detail: string) => ({ outcome: 'refused', error: { detail } }) as const

/**
 * What one person has, and the one way to pay from it. A request that got no answer may have been paid, or may yet be:
 * that is unclear until the balance has fallen by its price and by nobody else's, and nobody pays twice for the same
 * thing meanwhile.
 */
export class Purse<Found extends Balance = GiftWallet> {
  private readonly running = new Map<string, Promise<Payment<unknown>>>()
  private isOver = false
  private readAt = 0
  private reading: Promise<Reading<Found> | undefined> = Promise.resolve(undefined)
  /** The latest reading. It may still be on its way. */
  last: Promise<Found | null> = Promise.resolve(null)

  constructor(
    private readonly fetchWallet: () => Promise<Found>,
    /** Hears of every reading, unless a newer one is on its way. */
    private readonly tell: (wallet: Found) => void,
    private readonly change: ChangeBooks = inThisWindow(),
  ) {}

  /** The person has signed out: whoever comes next neither pays for them nor hears of it. */
  end() {
    this.isOver = true
  }

  /** Null when it can't be read. */
  read(): Promise<Found | null> {
    const reading = this.readNow()
    const mine = reading.then(found => {
      if (found && mine === this.last) this.tell(found.wallet)
      return found?.wallet ?? null
    })
    this.last = mine
    this.reading = reading
    this.readAt = Date.now()
    return mine
  }
  private async readNow(): Promise<Reading<Found> | undefined> {
    if (this.isOver) return
    const ends = await this.change(books => books.ends)
    const at = Date.now()
    const wallet = await within(PATIENCE, this.fetchWallet()).catch(() => undefined)
    if (wallet && !this.isOver) return { wallet, ends, at }
  }
  private readAgain() {
    void this.read()
    return this.reading
  }
  /** On a good day, nobody waits for a balance that was read a moment ago: when they chose, or after their last payment. */
  private async readToPay() {
    const isFresh = Math.abs(Date.now() - this.readAt) < FRESH
    const isQuiet = isFresh && (await this.change(({ open }) => !open.length))
    return (isQuiet && (await this.reading)) || this.readAgain()
  }

  /**
   * Decides by a balance and books that fit each other. One that was read while a payment came to its end, in whichever
   * window, may be of before or after it.
   */
  private async decide<Decision>(
    by: (books: Books, wallet: Found | undefined, at: number) => Decision,
    reading = this.readAgain(),
  ): Promise<Decision> {
    for (;;) {
      const found = await reading
      const decided = await this.change(books => {
        if (found && found.ends !== books.ends) return
        noteEnds(books, found?.wallet, found?.at)
        return { decision: by(books, found?.wallet, found?.at ?? 0) }
      })
      if (decided) return decided.decision
      reading = this.readAgain()
    }
  }

  /**
   * Whoever asks again before the end, perhaps from a sheet that was closed and opened, gets the same answer, and hears
   * that nothing more was paid.
   */
  pay<Reply>(purchase: Purchase<Reply>): Promise<Payment<Reply>> {
    const { name, onEarlier } = purchase
    const running = this.running.get(name) as Promise<Payment<Reply>> | undefined
    void running?.then(({ outcome }) => outcome === 'paid' && onEarlier?.())
    const payment = running ?? this.payNow(purchase).finally(() => this.running.delete(name))
    this.running.set(name, payment)
    return payment
  }

  private async payNow<Reply>(purchase: Purchase<Reply>): Promise<Payment<Reply>> {
    const begun = await this.begin(purchase)
    if (!('outcome' in begun)) return (await this.send(purchase, begun)) ?? this.lookFor(purchase, begun)
    if (begun.outcome === 'paid') purchase.onEarlier?.()
    return begun
  }

  /** Enters it into the books, before anything is sent. Its end, when nothing is to be sent. */
  private async begin(purchase: Purchase<unknown>): Promise<OpenPayment | Payment<never>> {
    const { name, cents, points, isRepeatable, clientId = newClientId() } = purchase
    const mark = markOf(name)
    const coin = points ? 'points_balance' : 'balance_cents'
    return this.decide((books, wallet, at) => {
      if (this.isOver) return refused(OVER)
      forgetOld(books)
      const earlier = books.open.find(each => each.mark === mark)
      if (earlier) {
        const isPaid = wasPaid(books, earlier, wallet)
        if (isPaid) {
          close(books, earlier.clientId)
          return paid
        }
        const isLost = isPaid === false && at - earlier.sentAt > SETTLED
        if (isRepeatable ? !wallet : !isLost) return doubt
      } else if (!wallet && !isRepeatable) return refused(BLIND)

      if (isRepeatable && earlier) {
        earlier.isPending = Date.now() - earlier.sentAt < SETTLED
        earlier.sentAt = Date.now()
        earlier.tries++
        delete earlier.isPaid
        return earlier
      }
      const payment: OpenPayment = {
        mark,
        clientId: earlier?.clientId ?? clientId,
        coin,
        price: [points ?? cents ?? []].flat().filter(amount => amount > 0),
        before: wallet?.[coin] ?? null,
        others: [0],
        sentAt: Date.now(),
        tries: 1,
      }
      books.open = [...books.open.filter(each => each !== earlier), payment]
      return payment
    }, this.readToPay())
  }

  /** Undefined when the answer got lost. */
  private async send<Reply>(
    { send, onEarlier }: Purchase<Reply>,
    { clientId, tries, isPending }: OpenPayment,
  ): Promise<Payment<Reply> | undefined> {
    try {
      const reply = await send(clientId)
      // Nobody hears of it any more: it stays open, so that its payer does when they come back and try again.
      if (this.isOver) return { outcome: 'paid', reply }
      // Another window has tried the same, and has told of it.
      if (!(await this.change(books => close(books, clientId)))) onEarlier?.()
      void this.read()
      return { outcome: 'paid', reply }
    } catch (error) {
      if (isUnclear(error)) return
      const { status = 0 } = Object(error) as Partial<ApiErrorShape>
      // The service itself has given up, and won't take the money later; or it refuses a second try, perhaps of what the
      // first one has paid.
      if (status >= 500 || tries > 1) {
        const isPaid = await this.lookUp(clientId)
        if (isPaid !== false || isPending) return isPaid ? paid : doubt
      }
      await this.change(books => {
        // That one of several tries is refused says nothing about the others.
        books.open = books.open.filter(each => each.clientId !== clientId || each.tries > 1)
      })
      // What was known doesn't hold any more. Where the session is over, this leads to the sign-in.
      const reading = this.read()
      if (!isInsufficientBalanceError(error))
        return { outcome: 'refused', error: status === 401 ? { detail: BLIND } : error }
      await reading
      return { outcome: 'short of money', error }
    }
  }

  private async lookFor<Reply>(
    { onDelay }: Purchase<Reply>,
    { clientId, before }: OpenPayment,
  ): Promise<Payment<Reply>> {
    if (before === null) return doubt
    // A clock that is put right meanwhile changes nothing.
    const end = performance.now() + LOOK_FOR
    for (let pause = 1000; ; pause *= 2) {
      if (await this.lookUp(clientId)) return paid
      if (performance.now() + pause > end) return doubt
      if (pause === 1000) onDelay?.()
      await new Promise(resolve => setTimeout(resolve, pause))
    }
  }
  /** Whether it was paid, by a new reading. Undefined when nobody can tell. */
  private lookUp(clientId: string): Promise<boolean | undefined> {
    return this.decide((books, wallet) => {
      const payment = books.open.find(each => each.clientId === clientId)
      const isPaid = payment && wasPaid(books, payment, wallet)
      if (isPaid) close(books, clientId)
      return isPaid
    })
  }
}

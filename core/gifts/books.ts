import type { GiftWallet } from '../records/gifts.ts'

/** Milliseconds after which no service takes money any more for a request of then. */
export const SETTLED = 60_000
/** Milliseconds until which a second try is taken for one. */
const SAME_FOR = 5 * 60_000

export type Balance = Pick<GiftWallet, 'balance_cents' | 'points_balance'>
type Amounts = readonly number[]

/** A payment whose end is not known yet. */
export interface OpenPayment {
  /** Of its name: a second try has the same. */
  mark: string
  clientId: string
  coin: keyof Balance
  /** What it may take. Empty: anything. */
  price: Amounts
  /** What was there right before it was sent. Null: the wallet can't tell. */
  before: number | null
  /** What has left the purse since for others, as far as their end is known: one of these. */
  others: Amounts
  sentAt: number
  tries: number
  /** The try before the last one may still be paid: a refusal of the last one says nothing about it. */
  isPending?: boolean
  /** Once that can be told. Whoever tries again hears of it. */
  isPaid?: boolean
}

/** What all windows of one person know of their payments. */
export interface Books {
  /** In the order of their first sending. */
  open: OpenPayment[]
  /** How many payments were taken so far. */
  ends: number
}

/** Runs a change of the books: no two of them overlap, and each finds what the last one left. */
export type ChangeBooks = <Result>(change: (books: Books) => Result) => Promise<Result>

export const newBooks = (): Books => ({ open: [], ends: 0 })
export function inThisWindow(): ChangeBooks {
  const books = newBooks()
  return async change => change(books)
}

const sums = (some: Amounts, more: Amounts): Amounts => [
  ...new Set(some.flatMap(one => more.map(other => one + other))),
]
const perhaps = (price: Amounts): Amounts => (price.length ? [0, ...price] : price)

/** Undefined when nobody can tell: others may have taken as much, or money came and went that nobody here knows of. */
export function wasPaid(
  { open }: Books,
  payment: OpenPayment,
  now: Balance | undefined,
): boolean | undefined {
  const { before, coin, price, isPaid } = payment
  if (isPaid) return true
  if (before === null || !now) return
  const fall = before - now[coin]
  const others = open
    .filter(other => other !== payment && other.coin === coin && other.isPaid === undefined)
    .reduce((taken, other) => sums(taken, perhaps(other.price)), payment.others)
  const isTheirs = others.includes(fall)
  const isMine = sums(others, price).includes(fall)
  return isMine === isTheirs ? undefined : isMine
}

/** The end of a payment is known, or else it was too long ago: what it took belongs to the others' fall. */
function account({ open }: Books, ended: OpenPayment, isPaid: boolean) {
  const { coin, price } = ended
  const place = open.indexOf(ended)
  for (const [n, other] of open.entries()) {
    if (other === ended || other.coin !== coin) continue
    // Whoever came later may have found the balance fallen already. Of several amounts, it may have been none.
    const isSure = isPaid && n < place && price.length === 1
    other.others = sums(other.others, isSure ? price : perhaps(price))
  }
}

/** Notes what can be told by now: the fewer are open, the more can be told of the others. */
export function noteEnds(books: Books, now: Balance | undefined, at = 0) {
  for (const payment of books.open) {
    if (payment.isPaid !== undefined) continue
    const isPaid = wasPaid(books, payment, now)
    if (isPaid) {
      account(books, payment, true)
      books.ends++
    }
    if (isPaid || (isPaid === false && at - payment.sentAt > SETTLED)) payment.isPaid = isPaid
  }
}

/**
 * Nobody has to ask any more whether it was paid: it was, or else it was too long ago. False when that had happened
 * before.
 */
export function close(books: Books, clientId: string, isPaid = true): boolean {
  const payment = books.open.find(each => each.clientId === clientId)
  if (!payment) return false
  if (payment.isPaid === undefined || (isPaid && !payment.isPaid)) {
    account(books, payment, isPaid)
    if (isPaid) books.ends++
  }
  books.open = books.open.filter(each => each !== payment)
  return true
}

/** What is bought much later is meant as another one. */
export function forgetOld(books: Books) {
  for (const payment of [...books.open]) {
    const age = Date.now() - payment.sentAt
    if (age > SAME_FOR) close(books, payment.clientId, false)
    // The clock was put back since: nobody has to wait until it is there again.
    if (age < 0) payment.sentAt = Date.now()
  }
}

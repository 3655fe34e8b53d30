/*
 * Keeps a journal of wallet changes next to the balances that each person holds. The journal is
 * first filled from past gifts and samples, which leaves balances as they are; later changes are
 * booked to both at once. The list of transactions stores no running balance but works back from
 * the present one. A balance changed without an entry would therefore shift the amounts shown for
 * all earlier transactions.
 */
import { pointsFor } from '#core/gifts/money.ts'
import type { GiftWallet, WalletTransaction } from '#core/records/gifts.ts'
import { refuse, slot } from '../kit.ts'
import { bought, cashedOut, toppedUp } from '../people/gifts.ts'
import type { Person, World } from '../world.ts'
import { giftNamed, giftsOf, type SentGift } from './gifts.ts'
import { dollars } from './money.ts'

const DAY = 24 * 3600_000

const labels = {
  gift_sent: 'Gift sent',
  gift_received: 'Points earned',
  gift_purchased: 'Gift purchased',
  cash_out: 'Cash-out',
  roses_sent: 'Roses sent',
  rose_tip: 'Points earned',
  top_up: 'Coins added',
  entry_gift: 'Entry gift',
  entry_gift_refund: 'Entry gift refunded',
  vip_request: 'Spotlight request',
  vip_refund: 'Spotlight request returned',
}

/** What changes somebody's wallet: below zero it takes away. */
interface Change {
  /**
   * Tied to the labels, so a new kind of change needs one to compile.
   */
  type: keyof typeof labels
  /** Cents. */
  coins?: number
  points?: number
  gift?: SentGift
}
interface Entry extends Change {
  id: number
  person: Person
  at: number
}

export const giftPaid = (gift: SentGift): Change => ({
  type: 'gift_sent',
  coins: -gift.item.price_cents,
  gift,
})
/**
 * The giver pays in coins, but the receiver earns points, converted from the same price.
 */
export const giftEarned = (gift: SentGift): Change => ({
  type: 'gift_received',
  points: pointsFor(gift.item.price_cents),
  gift,
})

/** Every change of every wallet, oldest first. */
const entriesOf = slot((world): Entry[] => {
  // Each gift makes two entries at the same time, one for either side.
  const entries: Omit<Entry, 'id'>[] = giftsOf(world).flatMap(gift => [
    { ...giftPaid(gift), person: world.find({ user_id: gift.from })!, at: gift.at },
    { ...giftEarned(gift), person: world.find({ user_id: gift.to })!, at: gift.at },
  ])
  const ana = world.find({ nickname: 'ana' })
  // Does nothing if this person doesn't exist in the world.
  const add = (days: number, change: Change) =>
    ana && entries.push({ ...change, person: ana, at: world.now() - days * DAY })
  for (const [name, days] of bought)
    add(days, { type: 'gift_purchased', coins: -giftNamed(name).price_cents })
  for (const [points, days] of cashedOut) add(days, { type: 'cash_out', points: -points })
  for (const [coins, days] of toppedUp) add(days, { type: 'top_up', coins })
  // The sources are added one after the other, so they have to be sorted by time. Numbers are
  // given only afterwards and follow that order.
  return entries.sort((a, b) => a.at - b.at).map(entry => ({ ...entry, id: world.newId() }))
})

/** Changes what somebody has, and remembers why. */
export function book(world: World, person: Person, change: Change) {
  const { coins = 0, points = 0 } = change
  // Comes before any change, so a refusal leaves journal and balance untouched. Spending down to
  // exactly 0 is allowed. Points aren't part of this check.
  if (person.wallet.balance_cents + coins < 0)
    throw refuse(400, 'insufficient balance: add coins to your wallet first.')
  // Added at the end with the present time, which keeps the journal oldest first.
  entriesOf(world).push({ ...change, id: world.newId(), person, at: world.now() })
  person.wallet.balance_cents += coins
  person.wallet.points_balance += points
}

const grouped = (points: number) => points.toLocaleString('en-US')

export const walletOf = ({ wallet }: Person): GiftWallet => ({
  ...wallet,
  balance_formatted: dollars(wallet.balance_cents),
  points_formatted: `${grouped(wallet.points_balance)} Points`,
})

/** The changes of somebody's wallet, newest first, each with what was left after it. */
export function transactionsOf(world: World, person: Person): WalletTransaction[] {
  // The present balances are what was left after the newest change, so the walk starts with them.
  let { balance_cents: coinsLeft, points_balance: pointsLeft } = person.wallet
  // Filtering makes a new array, so reversing it doesn't turn the journal itself around.
  return entriesOf(world)
    .filter(entry => entry.person === person)
    .reverse()
    .map(({ id, type, coins = 0, points = 0, gift, at }) => {
      const other = gift && world.find({ user_id: gift.from === person.user_id ? gift.to : gift.from })
      // A change with points is shown in points, any other in coins. The amount loses its sign
      // here; is_credit tells the direction.
      const [amount_display, balance_after_display] = points
        ? [`${grouped(Math.abs(points))} pts`, `${grouped(pointsLeft)} pts`]
        : [dollars(Math.abs(coins)), dollars(coinsLeft)]
      // Undone only after the balance was formatted: with 500 left and a newest change of +200,
      // that one shows 500 and the one before it 300.
      coinsLeft -= coins
      pointsLeft -= points
      return {
        wallet_transaction_id: id,
        type,
        type_label: labels[type],
        is_credit: coins + points > 0,
        amount_display,
        balance_after_display,
        created_at: new Date(at).toISOString(),
        item_emoji: gift?.item.emoji ?? null,
        item_name: gift?.item.name ?? null,
        counterparty_name: other?.profile.nick_name ?? null,
        counterparty_avatar: other?.profile.primary_photo_url ?? null,
        message: gift?.message ?? null,
      }
    })
}

import type {
  GiftHistory,
  GiftHistoryEntry,
  GiftRecipient,
  GiftSendRequest,
  GiftSendResult,
} from '#core/records/gifts.ts'
import { refuse } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { isBlocked } from './blocks.ts'
import { anyItemOf, cardOf, giftsOf, itemOf, type SentGift } from './gifts.ts'
import { take } from './inventory.ts'
import { isMatch } from './likes.ts'
import { conversationsOf, write } from './messages.ts'
import { notify } from './notices.ts'
import { answerLater } from './small-talk.ts'
import { book, giftEarned, giftPaid } from './wallet.ts'

const LONGEST_NOTE = 200
/** How long a rose takes to open. */
const BLOOMS_IN = 3 * 24 * 3600_000

const resultOf = ({ id, item }: SentGift, from: Person): GiftSendResult => ({
  gift_transaction_id: id,
  item_emoji: item.emoji,
  item_name: item.name,
  amount_cents: item.price_cents,
  status: 'delivered',
  sender_balance_cents: from.wallet.balance_cents,
})

function keep(world: World, to: Person, gift: SentGift) {
  book(world, to, giftEarned(gift))
  giftsOf(world).push(gift)
}
/** Takes a gift's price from the sender and gives the receiver their half. Refused when the coins don't suffice. */
export function pay(world: World, from: Person, to: Person, gift: SentGift) {
  book(world, from, giftPaid(gift))
  keep(world, to, gift)
}

/**
 * Gives a gift, out of the sender's wallet or of what they keep for later; the receiver earns half of its cents as
 * points. Whoever got no answer and asks again with the same `client_id` gives nothing more.
 */
export function sendGift(
  world: World,
  from: Person,
  request: GiftSendRequest,
  source: 'wallet' | 'inventory',
): GiftSendResult {
  const { client_id } = request
  const first = giftsOf(world).find(
    gift => client_id && gift.client_id === client_id && gift.from === from.user_id,
  )
  if (first) return resultOf(first, from)
  const to = world.find({ profile_secure_id: request.receiver_profile_secure_id })
  if (!to || isBlocked(world, from, to)) throw refuse(404, 'This person is no longer here.')
  if (to === from) throw refuse(400, 'You cannot send a gift to yourself.')
  // What somebody has bought is theirs to give, also when the shop no longer has it.
  const item = (source === 'inventory' && anyItemOf(world, request.item_id)) || itemOf(world, request.item_id)
  if ((request.message?.length ?? 0) > LONGEST_NOTE) throw refuse(422, 'The note is too long.')

  const gift: SentGift = {
    id: world.newId(),
    from: from.user_id,
    to: to.user_id,
    item,
    message: request.message || null,
    client_id,
    at: world.now(),
  }
  if (source === 'wallet') pay(world, from, to, gift)
  else {
    take(world, from, item.id)
    keep(world, to, gift)
  }

  const sender_name = from.profile.nick_name
  const paid = { item_emoji: item.emoji, item_name: item.name, amount_cents: item.price_cents }
  const message = write(world, from, to, {
    type: 'gift',
    content: `${item.emoji} ${item.name}`,
    client_id,
    card: () => ({ gift_data: cardOf(gift) }),
  })
  answerLater(world, message)
  world.emit(to, 'gift_received', { sender_name, ...paid })
  notify(world, to, { type: 'gift_received', title: `${sender_name} sent you a gift`, body: item.name, from })
  return resultOf(gift, from)
}

/** The people whom somebody talks with, the latest first, then their other matches. */
export function recipientsOf(world: World, me: Person): GiftRecipient[] {
  const talks = conversationsOf(world, me).map(({ other_user_id }) => world.find({ user_id: other_user_id })!)
  const matches = world.people.filter(other => isMatch(world, me, other) && !isBlocked(world, me, other))
  return [...new Set([...talks, ...matches])].map(({ profile_secure_id, profile }) => ({
    profile_secure_id,
    nick_name: profile.nick_name,
    avatar: profile.primary_photo_url,
  }))
}

const receivedBy = (world: World, me: Person) => giftsOf(world).filter(({ to }) => to === me.user_id)

export const unopenedOf = (world: World, me: Person) =>
  receivedBy(world, me).filter(({ opened_at }) => !opened_at).length

/** Opens gifts that somebody received; one that was opened before keeps its time. */
export function open(world: World, me: Person, ids: unknown[]) {
  const mine = receivedBy(world, me)
  const gifts = ids.flatMap(id => mine.find(gift => gift.id === Number(id)) ?? [])
  if (gifts.length < ids.length)
    throw refuse(404, { error: 'not_found', message: 'This gift is not for you.' })
  return gifts.map(gift => {
    gift.opened_at ??= world.now()
    return { gift_transaction_id: gift.id, opened_at: new Date(gift.opened_at).toISOString() }
  })
}

function bloomOf(world: World, { item, at }: SentGift) {
  if (item.name !== 'Rose') return { is_bloomed: null, bloom_progress: null }
  const bloom_progress = Math.min(100, Math.floor(((world.now() - at) * 100) / BLOOMS_IN))
  return { is_bloomed: bloom_progress === 100, bloom_progress }
}

/** The gifts that somebody received and sent, newest first. */
export function historyOf(world: World, me: Person): GiftHistory {
  const entry = (gift: SentGift): GiftHistoryEntry => {
    const other = world.find({ user_id: gift.from === me.user_id ? gift.to : gift.from })!
    return {
      gift_transaction_id: gift.id,
      counterparty_profile_secure_id: other.profile_secure_id,
      counterparty_name: other.profile.nick_name,
      counterparty_avatar: other.profile.primary_photo_url ?? null,
      item_name: gift.item.name,
      item_emoji: gift.item.emoji,
      amount_cents: gift.item.price_cents,
      status: 'accepted',
      message: gift.message,
      ...bloomOf(world, gift),
      created_at: new Date(gift.at).toISOString(),
    }
  }
  const sent = giftsOf(world).filter(({ from }) => from === me.user_id)
  return { received: receivedBy(world, me).map(entry).reverse(), sent: sent.map(entry).reverse() }
}

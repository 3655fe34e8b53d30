/*
 * Takes a gift in a running room from request to payment to display. `giveLive` answers the
 * sender's connection with a refusal or with thanks and the new balance; `show` then tells the
 * room and adds to the session's sums. Payment comes first, so a refused one leaves room and sums
 * untouched. Gifts to guests are shown as well, but only those to the host count towards coins,
 * earnings and goal.
 */
import { pointsFor } from '#core/gifts/money.ts'
import type { LiveGiftRequest } from '#core/records/live.ts'
import { Refusal } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { catalogOf, giftsOf, type SentGift } from '../gifts.ts'
import { pay } from '../giving.ts'
import { dollars } from '../money.ts'
import { moveGoal } from './goal.ts'
import { type Live, OVER } from './live.ts'
import { runningLive } from './sessions.ts'
import { about, tellRoom, tellRoomOf } from './tell.ts'

function whyNot(live: Live, me: Person, to: Person | undefined): string | undefined {
  // Looks for the person rather than the connection: having joined through another window is
  // enough.
  if (![...live.members.values()].some(({ person }) => person === me)) return 'Join the session first.'
  if (!live.wish.gifts_enabled) return 'Gifts are off in this room.'
  if (!to || to === me) return 'There is nobody here to receive it.'
}

/**
 * A gift in a room: to its host, or to the guest on stage whom the request names. The price is all that it costs. Who
 * got no answer and asks again with the same `client_id` pays nothing more.
 */
export function giveLive(world: World, me: Person, connection: string, request: LiveGiftRequest) {
  const { client_id } = request
  const live = runningLive(world, request.session_id)
  // When the session no longer runs, the answer still carries the id that was asked for.
  const session_id = live?.id ?? Number(request.session_id)
  const refuse = (reason: string, message: string) =>
    world.emitTo(connection, 'live:gift_error', { session_id, client_id, reason, message })
  const thank = ({ item }: SentGift) =>
    world.emitTo(connection, 'live:gift_sent_ack', {
      session_id,
      client_id,
      new_balance_cents: me.wallet.balance_cents,
      new_balance_formatted: dollars(me.wallet.balance_cents),
      item_name: item.name,
      item_emoji: item.emoji,
    })
  // Looked up before the session is checked, so a repeated request is thanked even after the room
  // has closed. The sender must match too, since somebody else may use the same `client_id`.
  // Without one, each request is a new gift.
  const first =
    client_id && giftsOf(world).find(gift => gift.client_id === client_id && gift.from === me.user_id)
  if (first) return thank(first)
  if (!live) return refuse('session_ended', OVER)
  const { target_profile_secure_id: target } = request
  // A named person who is neither host nor on stage gives undefined, which `whyNot` turns into a
  // refusal.
  const to = target ? [live.host, ...live.guests].find(each => each.profile_secure_id === target) : live.host
  const error = whyNot(live, me, to)
  if (error || !to) return refuse('not_possible', error ?? '')
  const item = catalogOf(world).find(({ id }) => id === request.item_id)
  if (!item) return refuse('not_found', 'This gift is no longer in the shop.')
  const at = world.now()
  const gift: SentGift = {
    id: world.newId(),
    from: me.user_id,
    to: to.user_id,
    item,
    message: null,
    client_id,
    at,
    // Everybody has seen what it is.
    opened_at: at,
  }
  try {
    pay(world, me, to, gift)
  } catch (refusal) {
    // Only a refusal becomes an answer to the sender; other errors go on to the caller.
    if (!(refusal instanceof Refusal)) throw refusal
    return refuse('insufficient_balance', `You need more coins for ${item.name}.`)
  }
  // Reads the wallet only now, so the balance it reports is the one after paying.
  thank(gift)
  show(world, live, me, to, gift)
}

function show(world: World, live: Live, from: Person, to: Person, { item }: SentGift) {
  const { sums } = live
  const sender = {
    sender_nickname: from.profile.nick_name,
    sender_avatar_url: from.profile.primary_photo_url ?? null,
  }
  const shown = {
    ...about(live),
    ...sender,
    item_emoji: item.emoji,
    item_name: item.name,
    item_glow: item.glow_color,
    item_g2: item.g2_color,
  }
  tellRoomOf(world, live, from, 'live:gift', {
    ...shown,
    item_key: item.name.toLowerCase().replaceAll(' ', '_'),
    item_tier: item.tier ?? 'float',
    item_cents: item.price_cents,
  })
  // Each cent weighs as much as one chat line, which adds 1 to the same map: a gift of 500 cents
  // counts like 500 lines. Gifts to guests count here too.
  sums.fans.set(from, (sums.fans.get(from) ?? 0) + item.price_cents)
  // A gift to a guest ends here, before the host's coins, earnings and goal are touched.
  if (to !== live.host)
    return tellRoom(world, live, 'live:gift_receive', { ...about(live), ...sender, item_name: item.name }, to)
  const earned_cents = pointsFor(item.price_cents)
  sums.coins += item.price_cents
  // Added before the message goes out, so `session_earned_total` includes this gift.
  sums.earned += earned_cents
  tellRoom(
    world,
    live,
    'live:host_gift_receive',
    {
      ...shown,
      session_earned_total: sums.earned,
      earned_cents,
      sender_profile_secure_id: from.profile_secure_id,
    },
    to,
  )
  moveGoal(world, live, item, from)
}

/** The host thanks somebody who gave a gift. */
export function thankSender(world: World, me: Person, id: unknown, senderId: string) {
  const live = runningLive(world, id)
  const sender = world.find({ profile_secure_id: senderId })
  // Anybody but the host of a running session is passed over without an answer, and so is an
  // unknown sender.
  if (live?.host === me && sender)
    tellRoom(
      world,
      live,
      'live:heart_received',
      { ...about(live), host_nickname: me.profile.nick_name },
      sender,
    )
}

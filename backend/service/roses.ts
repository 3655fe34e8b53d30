/*
 * Records roses sent between people and ranks who received the most in the last seven days.
 * Sending checks the request, books the price and the tip, appends to one list per world and then
 * tells the receiver. The ranking and the rose king are both counted from that list. The king is
 * remembered between calls, and that memory relies on the list changing by appending alone.
 */
import { freeRoses, rosePrice } from '#core/gifts/rose-price.ts'
import type { RoseLeaderboard, RoseReceived, RoseSendRequest } from '#core/records/roses.ts'
import { refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { isBlocked } from './blocks.ts'
import { notify } from './notices.ts'
import { book } from './wallet.ts'

const WEEK = 7 * 24 * 3600_000

interface Roses {
  from: Person
  to: Person
  quantity: number
  at: number
}
export const rosesOf = slot((world): Roses[] => {
  const [ana, otto, cleo] = ['ana', 'otto', 'cleo'].map(nickname => world.find({ nickname }))
  // The samples need all three people; without one of them the list starts empty.
  if (!ana || !otto || !cleo) return []
  const at = world.now() - WEEK / 7
  // Each of these gets 1 to 11 roses, fixed by the id: for user_id 3, 21 % 11 = 10 gives 11. None
  // of these gifts reaches Cleo's 12.
  const some = world.people.filter(({ crowd, user_id }) => crowd && user_id % 3 === 0)
  return [
    { from: otto, to: cleo, quantity: 12, at },
    { from: cleo, to: ana, quantity: 5, at },
    ...some.map(to => ({ from: otto, to, quantity: 1 + ((to.user_id * 7) % 11), at })),
  ]
})

/**
 * Counts roses of any age, unlike the weekly ranking.
 */
export const rosesFor = (world: World, person: Person): number =>
  rosesOf(world).reduce((sum, { to, quantity }) => sum + (to === person ? quantity : 0), 0)

/** How many roses somebody received in the last seven days, most first. */
function countWeek(world: World): [Person, number][] {
  const counts = new Map<Person, number>()
  for (const { to, quantity, at } of rosesOf(world))
    if (world.now() - at < WEEK) counts.set(to, (counts.get(to) ?? 0) + quantity)
  // The sort is stable, so among equals whoever appears first in the list of roses stays ahead.
  return [...counts].sort(([, a], [, b]) => b - a)
}

/**
 * The -1 matches no list length, so the first call has to count.
 */
const kingOf = slot(() => ({ king: undefined as Person | undefined, roses: -1, until: 0 }))

/** Who received the most roses in the last seven days. Every card asks: it changes with a rose that comes or lapses. */
export function roseKing(world: World): Person | undefined {
  const known = kingOf(world)
  const roses = rosesOf(world)
  // The answer holds while no rose was added and none has grown a week old. The length stands for
  // "nothing changed", so removing or editing entries elsewhere would leave an outdated king.
  if (known.roses === roses.length && world.now() < known.until) return known.king
  const lapses = roses.map(({ at }) => at + WEEK).filter(at => at > world.now())
  known.king = countWeek(world)[0]?.[0]
  known.roses = roses.length
  // The next moment at which a counted rose lapses. With none left, Math.min() gives Infinity, and
  // the answer stands until a rose is sent.
  known.until = Math.min(...lapses)
  return known.king
}

const dayOf = (time: number) => new Date(time).toISOString().slice(0, 10)

/** One page of the week's ranking. Whoever doesn't want to be seen there takes no place. */
export function roseLeaderboard(
  world: World,
  me: Person | undefined,
  page: number,
  limit: number,
): RoseLeaderboard {
  const shown = countWeek(world).filter(([person]) => person.settings.show_on_leaderboard && !person.isGone)
  // Pages start at 1: page 2 with a limit of 20 skips 20 people and begins at rank 21.
  const first = (page - 1) * limit
  return {
    leaderboard: shown.slice(first, first + limit).map(([person, rose_count], n) => ({
      rank: first + n + 1,
      profile_secure_id: person.profile_secure_id,
      display_name: person.profile.nick_name,
      avatar_url: person.profile.primary_photo_url ?? null,
      trust_tier: person.profile.trust_tier,
      rose_count,
      is_rose_king: person === roseKing(world),
    })),
    page,
    total: shown.length,
    week_start: dayOf(world.now() - WEEK + WEEK / 7),
    week_end: dayOf(world.now()),
    ...(me && { my_settings: { show_on_leaderboard: me.settings.show_on_leaderboard } }),
  }
}

/** A coin is a cent of the sender's wallet; the tip goes to the receiver. */
export function sendRoses(world: World, from: Person, request: RoseSendRequest) {
  const { quantity, tip_coins } = request
  const to = world.find({ profile_secure_id: request.recipient_profile_secure_id })
  // Someone blocked gets the same answer as for a person who doesn't exist, so the reply doesn't
  // reveal the block.
  if (!to || isBlocked(world, from, to)) throw refuse(404, 'This person is no longer here.')
  if (to === from) throw refuse(400, 'You cannot send roses to yourself.')
  if (!Number.isInteger(quantity) || quantity < 1) throw refuse(422, 'a whole number of roses, please')
  if (!Number.isInteger(tip_coins) || tip_coins < 0 || tip_coins > 100)
    throw refuse(422, 'a tip of 0 to 100 coins, please')
  const price = rosePrice(quantity, tip_coins)
  // Booked before the rose is recorded: if this throws, no rose is listed and nobody is told.
  book(world, from, { type: 'roses_sent', coins: -price })
  if (tip_coins) book(world, to, { type: 'rose_tip', points: tip_coins })
  rosesOf(world).push({ from, to, quantity, at: world.now() })
  const name = from.profile.nick_name
  const free = freeRoses(quantity)
  world.emit(to, 'rose_received', {
    is_bouquet: free > 0,
    sender_name: name,
    ...(free > 0 && { quantity, free_roses_earned: free }),
  } satisfies RoseReceived)
  notify(world, to, {
    type: 'gift_received',
    title: `${name} sent you ${quantity === 1 ? 'a rose' : `${quantity} roses`}`,
    from,
  })
}

import { freeRoses, rosePrice } from '#core/gifts/rose-price.ts'
import type { RoseReceived, RoseSendRequest } from '#core/records/roses.ts'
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
  if (!ana || !otto || !cleo) return []
  const at = world.now() - WEEK / 7
  const some = world.people.filter(({ crowd, user_id }) => crowd && user_id % 3 === 0)
  return [
    { from: otto, to: cleo, quantity: 12, at },
    { from: cleo, to: ana, quantity: 5, at },
    ...some.map(to => ({ from: otto, to, quantity: 1 + (to.user_id % 5), at })),
  ]
})

export const rosesFor = (world: World, person: Person): number =>
  rosesOf(world).reduce((sum, { to, quantity }) => sum + (to === person ? quantity : 0), 0)

const kingOf = slot(() => ({ king: undefined as Person | undefined, roses: -1, until: 0 }))

/** Who received the most roses in the last seven days. Every card asks: it changes with a rose that comes or lapses. */
export function roseKing(world: World): Person | undefined {
  const known = kingOf(world)
  const roses = rosesOf(world)
  if (known.roses === roses.length && world.now() < known.until) return known.king
  const recent = roses.filter(({ at }) => world.now() - at < WEEK)
  const counts = new Map<Person, number>()
  for (const { to, quantity } of recent) counts.set(to, (counts.get(to) ?? 0) + quantity)
  known.king = [...counts].sort(([, a], [, b]) => b - a)[0]?.[0]
  known.roses = roses.length
  known.until = Math.min(...recent.map(({ at }) => at + WEEK))
  return known.king
}

/** A coin is a cent of the sender's wallet; the tip goes to the receiver. */
export function sendRoses(world: World, from: Person, request: RoseSendRequest) {
  const { quantity, tip_coins } = request
  const to = world.find({ profile_secure_id: request.recipient_profile_secure_id })
  if (!to || isBlocked(world, from, to)) throw refuse(404, 'This person is no longer here.')
  if (to === from) throw refuse(400, 'You cannot send roses to yourself.')
  if (!Number.isInteger(quantity) || quantity < 1) throw refuse(422, 'a whole number of roses, please')
  if (!Number.isInteger(tip_coins) || tip_coins < 0 || tip_coins > 100)
    throw refuse(422, 'a tip of 0 to 100 coins, please')
  const price = rosePrice(quantity, tip_coins)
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

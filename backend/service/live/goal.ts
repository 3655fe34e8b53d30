/*
 * Sets the coin goal of a session and counts gifts towards it. Both steps work on live.goal, which
 * a new goal replaces as a whole, and both tell the room the same three goal fields.
 */
import type { GiftCatalogItem } from '#core/records/gifts.ts'
import { refuse } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { type Live, OVER } from './live.ts'
import { ownLive } from './sessions.ts'
import { about, tellRoom } from './tell.ts'

const LONGEST = 200

const goalOf = ({ goal }: Live) => ({
  goal_title: goal.title,
  goal_coin_target: goal.target,
  current_coin_count: goal.count,
})

export function setGoal(world: World, me: Person, id: unknown, title: string, target: number) {
  const live = ownLive(world, me, id)
  if (live.endedAt) throw refuse(409, OVER)
  // The length is taken before trimming, so spaces around the title count towards the 200.
  if (title.length > LONGEST) throw refuse(422, 'The goal is too long.')
  if (!Number.isInteger(target) || target < 0) throw refuse(422, 'A whole number of coins, please.')
  // The new object has no reachedAt, so a later goal can be announced as achieved again.
  live.goal = { title: title.trim(), target, count: 0 }
  tellRoom(world, live, 'live:goal_set', { ...about(live), ...goalOf(live) })
  return { ...goalOf(live), goal_reached: false }
}

/** Counts a gift towards the goal. Without one, the room still sees from this who gave what. */
export function moveGoal(world: World, live: Live, item: GiftCatalogItem, from: Person) {
  const { goal } = live
  goal.count += item.price_cents
  // A target of 0 stands for no goal; without the first test any gift would reach it.
  const isReached = goal.target > 0 && goal.count >= goal.target
  // At a target of 1000, two gifts of 1000 both report goal_reached, but the second finds
  // reachedAt set and announces nothing.
  const isNews = isReached && !goal.reachedAt
  if (isNews) goal.reachedAt = world.now()
  tellRoom(world, live, 'live:goal_progress', {
    ...about(live),
    ...goalOf(live),
    goal_reached: isReached,
    animation_type: item.price_cents >= 5000 ? 'diamond' : item.price_cents >= 1000 ? 'premium' : 'basic',
    item_emoji: item.emoji,
    gifter_nickname: from.profile.nick_name,
  })
  if (isNews) tellRoom(world, live, 'live:goal_achieved', { ...about(live), goal_title: goal.title })
}

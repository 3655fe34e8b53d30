/*
 * Records who has blocked whom, and tells whether two people may reach each other. An entry has
 * one direction, yet isBlocked reads it both ways, so a single one is enough to part the two. Only
 * the person who set a block can lift it, and people who have left count as blocked without an
 * entry.
 */
import type { BlockedUser, BlockRequest } from '#core/records/blocks.ts'
import { refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { dropNoticesOf } from './notices.ts'

interface Block {
  by: Person
  of: Person
  at: number
  reason: string
  evidence_url: string | null
}
const blocksOf = slot((): Block[] => [])

/** Whether this person has blocked that one. */
export const hasBlocked = (world: World, by: Person, of: Person) =>
  blocksOf(world).some(block => block.by === by && block.of === of)

/** Whether one of the two has blocked the other, or left the service: then neither finds or reaches the other. */
export const isBlocked = (world: World, a: Person, b: Person) =>
  !!a.isGone || !!b.isGone || hasBlocked(world, a, b) || hasBlocked(world, b, a)

export function block(world: World, by: Person, request: BlockRequest) {
  const of = world.find({ profile_secure_id: request.profile_secure_id })
  if (!of) throw refuse(404, 'This person is no longer here.')
  if (of === by) throw refuse(400, 'You cannot block yourself.')
  if (!request.reason.trim()) throw refuse(422, 'Choose a reason.')
  // A second block changes nothing: the first reason and time stay, and there is one entry per
  // pair and direction.
  if (hasBlocked(world, by, of)) return
  const { reason, evidence_url = null } = request
  // Added in front, so that blockedBy lists the newest first without sorting.
  blocksOf(world).unshift({ by, of, at: world.now(), reason, evidence_url })
  dropNoticesOf(world, by, of)
}

export function unblock(world: World, by: Person, profile_secure_id: string | undefined) {
  const blocks = blocksOf(world)
  const index = blocks.findIndex(block => block.by === by && block.of.profile_secure_id === profile_secure_id)
  if (index < 0) throw refuse(404, 'This person is not blocked.')
  // One removal is enough, as block() never adds the same pair twice.
  blocks.splice(index, 1)
}

export const blockedBy = (world: World, me: Person): BlockedUser[] =>
  blocksOf(world)
    .filter(({ by, of }) => by === me && !of.isGone)
    .map(({ of, at }) => ({
      profile_secure_id: of.profile_secure_id,
      nickname: of.profile.nick_name,
      profile_image: of.profile.primary_photo_url ?? null,
      blocked_at: new Date(at).toISOString(),
    }))

import { failureText } from '#core/errors/unclear.ts'
import { reading } from '#core/page/reading.ts'
import type { BlockedUser, BlockRequest } from '#core/records/blocks.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { fetchBlocked, removeBlock, sendBlock } from './api.ts'

/** Whom the person has blocked. */
export const blockedPeople = reading(fetchBlocked)

const isIt =
  (id: string) =>
  ({ profile_secure_id }: BlockedUser) =>
    profile_secure_id === id

/** `person` as the list shows them. */
export async function block(person: BlockedUser, request: Omit<BlockRequest, 'profile_secure_id'>) {
  const { profile_secure_id } = person
  const isThem = isIt(profile_secure_id)
  await blockedPeople.attempt(
    () => sendBlock({ profile_secure_id, ...request }),
    now => now.some(isThem),
  )
  blockedPeople.change(now => [person, ...now.filter(one => !isThem(one))])
}

/** By their secure ids. */
export const unblocking = underWay<string>()
/** Tells whether they are free again, and the person here why not. */
export const lift = (id: string) =>
  unblocking.run(id, async () => {
    try {
      await blockedPeople.attempt(
        () => removeBlock(id),
        now => !now.some(isIt(id)),
      )
      blockedPeople.change(now => now.filter(one => !isIt(id)(one)))
      return true
    } catch (error) {
      useToast().show(failureText(error, 'Failed to unblock user'), 'error')
      return false
    }
  })
export async function unblock(id: string) {
  if (await lift(id)) useToast().show('User unblocked', 'success')
}

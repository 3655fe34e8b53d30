import { conversations } from '../chat/own-conversations.ts'
import { reading } from '../page/reading.ts'
import type { BlockedUser, BlockRequest } from '../records/blocks.ts'
import * as api from './api.ts'

/** Whom the person has blocked, on whichever device. */
export const blockedPeople = reading(api.fetchBlocked)

const isIt =
  (id: string) =>
  ({ profile_secure_id }: BlockedUser) =>
    profile_secure_id === id

/** `person` as the list shows them. */
export async function block(request: BlockRequest, person?: BlockedUser) {
  const isThem = isIt(request.profile_secure_id)
  await blockedPeople.attempt(
    () => api.sendBlock(request),
    now => now.some(isThem),
  )
  if (person) blockedPeople.change(now => [person, ...now.filter(one => !isThem(one))])
  // An answer on its way doesn't know of it yet.
  else blockedPeople.expire()
}

export async function unblock(id: string) {
  const isThem = isIt(id)
  await blockedPeople.attempt(
    () => api.sendUnblock(id),
    now => !now.some(isThem),
  )
  blockedPeople.change(now => now.filter(one => !isThem(one)))
  // What the two wrote comes back.
  conversations.expire()
}

import type { FindMeUser } from '#core/records/find-me.ts'
import { goTo } from '../navigation/go-to.ts'

/** Leads to the conversation with somebody. Whoever has no address there is left alone. */
export function openChat({ profile_secure_id: id }: FindMeUser, action?: 'gift') {
  if (id) goTo('messages', { with: id, ...(action && { action }) }, '/messages/')
}

import type { Listeners } from '../globals/realtime.ts'
import { reading } from '../page/reading.ts'
import type { MatchListEntry, UserStatusChange } from '../records/discovery.ts'
import * as api from './api.ts'
import { withPresence } from './presence.ts'

// Those who like the signed-in person, the same for every screen.

/** Liked back. */
export const mutual = reading(api.fetchMutual)
/** Waiting for an answer. */
export const likes = reading(api.fetchLikes)
export const matches = [mutual, likes]

function expire() {
  for (const list of matches) list.expire()
}
/** To be heard on the connection. */
export const matchEvents: Listeners = {
  mutual_match: expire,
  user_liked_you: expire,
  user_status_changed(news: UserStatusChange) {
    for (const list of matches) list.change(people => people.map(withPresence(news)))
  },
}

/** Somebody who waited was liked back. */
export function becomeMatch(id: string) {
  const user = likes.value.value?.find(each => each.profile_secure_id === id)
  if (!user) return
  const others = (list: MatchListEntry[]) => list.filter(each => each.profile_secure_id !== id)
  likes.change(others)
  mutual.change(list => [user, ...others(list)])
}

/** Somebody was given a flower. */
export function countFlower(id: string) {
  for (const list of matches) {
    const before = list.value.value?.find(each => each.profile_secure_id === id)?.gifts_received_count ?? 0
    list.change(people =>
      people.map(each =>
        each.profile_secure_id === id
          ? { ...each, gifts_received_count: Math.max(before + 1, each.gifts_received_count ?? 0) }
          : each,
      ),
    )
  }
}

import { shallowReactive } from 'vue'
import { searchPeople } from '#core/discovery/api.ts'
import type { Opponent } from '#core/games/opponent.ts'

/** Letters that a search needs, and people that it brings at most. */
const LEAST = 2
const MOST = 10

const noSearch = () => ({
  cfSearchQuery: '',
  cfSearching: false,
  cfSearchResults: [] as readonly Opponent[],
  searchFailed: false,
})
export const people = shallowReactive(noSearch())

/** Counts the searches: an answer to an earlier one comes too late. */
let searches = 0

export function clearSearch() {
  searches++
  Object.assign(people, noSearch())
}

/** Nobody can be challenged without an id. */
export const canBeAsked = ({ profile_secure_id }: Opponent) => !!profile_secure_id

/** Looks for people by a part of their name. */
export async function cfSearchOpponent(text: string) {
  people.cfSearchQuery = text
  const query = text.trim()
  const mine = ++searches
  people.cfSearching = query.length >= LEAST
  if (!people.cfSearching) {
    people.cfSearchResults = []
    return
  }
  const reply = await searchPeople({ nickname_query: query }, { limit: 10, offset: 0 }).catch(() => undefined)
  if (mine !== searches) return
  const found = (reply?.users ?? []).filter(canBeAsked).slice(0, MOST)
  Object.assign(people, {
    cfSearching: false,
    searchFailed: reply === undefined,
    cfSearchResults: found.map(({ nickname, profile_secure_id, profile_photo, online_status }) => ({
      nickname: nickname || 'Unknown',
      profile_secure_id,
      profile_photo: profile_photo || null,
      online_status,
    })),
  })
}
/** Enough was typed to find somebody. */
export const isLooking = () => people.cfSearchQuery.trim().length >= LEAST

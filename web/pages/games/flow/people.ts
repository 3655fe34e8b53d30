import { shallowReactive } from 'vue'
import type { Opponent } from '#core/games/opponent.ts'
import { fetchMatches, findPeople } from '../api.ts'

/** Letters that a search needs, and people that it brings at most. */
const LEAST = 2
const MOST = 10

const noSearch = () => ({
  cfSearchQuery: '',
  cfSearching: false,
  cfSearchResults: [] as readonly Opponent[],
  searchFailed: false,
})
const noMatches = () => ({
  cfMatches: [] as readonly Opponent[],
  cfLoadingMatches: false,
  matchesFailed: false,
})
export const people = shallowReactive({ ...noSearch(), ...noMatches() })

/** Counts what was begun anew: an answer to something earlier comes too late. */
let lists = 0
let searches = 0

export function clearSearch() {
  searches++
  Object.assign(people, noSearch())
}
export function clearPeople() {
  lists++
  clearSearch()
  Object.assign(people, noMatches())
}

/** Nobody can be challenged without an id. */
const canBeAsked = ({ profile_secure_id }: Opponent) => !!profile_secure_id

/** Those who like each other. */
export async function loadMatches() {
  if (people.cfLoadingMatches || people.cfMatches.length) return
  const mine = lists
  Object.assign(people, { cfLoadingMatches: true, matchesFailed: false })
  const reply = await fetchMatches().catch(() => undefined)
  if (mine !== lists) return
  const list = Array.isArray(reply) ? reply : (reply as { matches?: unknown } | null | undefined)?.matches
  Object.assign(people, {
    cfLoadingMatches: false,
    matchesFailed: reply === undefined,
    cfMatches: Array.isArray(list) ? list.filter(canBeAsked) : [],
  })
}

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
  const reply = await findPeople(query).catch(() => undefined)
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

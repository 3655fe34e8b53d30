import { reading } from '#core/page/reading.ts'
import { fetchInterests } from '#core/profile/api.ts'
import type { ProfileInterests } from '#core/records/profile.ts'
import { type InterestList, state } from '../state.ts'

export const interestLists: { type: InterestList; label: string; icon: string }[] = [
  { type: 'interests', label: 'Interests', icon: 'interests' },
  { type: 'hobbies', label: 'Hobbies', icon: 'palette' },
  { type: 'music_genres', label: 'Music', icon: 'music_note' },
  { type: 'movie_genres', label: 'Movies', icon: 'movie' },
  { type: 'sports', label: 'Sports', icon: 'sports_tennis' },
]

/** Exactly the lists, without what else came with them. */
export const listsOf = (record: Partial<ProfileInterests>) =>
  Object.fromEntries(interestLists.map(({ type }) => [type, [...(record[type] ?? [])]])) as Pick<
    ProfileInterests,
    InterestList
  >

/** What the service has. `userInterests` is what somebody makes of it here. */
export const savedInterests = reading(async () => listsOf((await fetchInterests()) ?? {}))

export async function loadInterests() {
  if (!(await savedInterests.read())) return
  state.userInterests = listsOf(savedInterests.value.value!)
  state.interestsEdited = false
}

/** Lists that nobody has touched here follow what was changed on another device. */
export async function followInterests() {
  const before = savedInterests.value.value
  if (!before || !(await savedInterests.read())) return
  const now = listsOf(savedInterests.value.value!)
  for (const { type } of interestLists)
    if (JSON.stringify(state.userInterests[type]) === JSON.stringify(before[type]))
      state.userInterests[type] = now[type]
}

export function addInterest(type: InterestList) {
  const name = state.newInterest.trim()
  if (!name) return
  state.userInterests[type] ??= []
  const list = state.userInterests[type]
  if (!list.includes(name)) {
    list.push(name)
    state.interestsEdited = true
  }
  state.newInterest = ''
}

export function removeInterest(type: InterestList, interest: string) {
  const list = state.userInterests[type] ?? []
  const place = list.indexOf(interest)
  if (place < 0) return
  list.splice(place, 1)
  state.interestsEdited = true
}

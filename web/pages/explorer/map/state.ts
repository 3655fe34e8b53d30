import { reactive, shallowReactive } from 'vue'
import { newFindMeFilters } from '#core/find-me/filters.ts'
import type { FindMeUser } from '#core/records/find-me.ts'

const initial = () => ({
  /** Whom the last search has brought. */
  findmeUsers: [] as readonly FindMeUser[],
  findmeSearchLoading: false,
  findmeHasSearched: false,
  /** The last search brought no answer: whoever is shown came with an older one. */
  hasSearchFailed: false,
  findmeShowAdvanced: false,
  findmeShowInterests: false,
  /** The person whose details are open. */
  findmeModalUser: null as FindMeUser | null,
  /** Whom the open list of games invites. */
  findmeInvitePickerUser: null as FindMeUser | null,
  findmeInvitePickerBusy: false,
  /** The map's own files didn't come. */
  isMapMissing: false,
})

export const findme = shallowReactive(initial())
export const findmeFilters = reactive(newFindMeFilters())

/** For tests. */
export function resetFindme() {
  Object.assign(findme, initial())
  Object.assign(findmeFilters, newFindMeFilters())
}

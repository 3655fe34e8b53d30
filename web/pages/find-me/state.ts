import type { Coordinates } from '#core/discovery/filters.ts'
import { newFindMeFilters } from '#core/find-me/filters.ts'
import type { FindMeUser } from '#core/records/find-me.ts'
import type { OwnProfile } from '#core/records/profile.ts'

export const filters = newFindMeFilters()

export const state = {
  currentProfile: null as OwnProfile | null,
  /** Whom the last search has brought. */
  allUsers: [] as readonly FindMeUser[],
  /** Where the person has said they are, on this page. */
  position: null as Coordinates | null,
  currentView: 'grid' as 'grid' | 'map',
}

export const byId = <E extends HTMLElement = HTMLElement>(id: string) =>
  document.getElementById(id) as E | null

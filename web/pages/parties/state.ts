import { reactive } from 'vue'
import type { PartyId } from '#core/parties/api.ts'
import type { PartyType } from '#core/parties/types.ts'
import type { OwnProfile } from '#core/records/profile.ts'

/** None is the landing view. */
export type PartiesView = 'search' | 'manage' | null

export interface SearchFilters {
  keyword: string
  /** Miles. */
  radius: number
  /** Whatever the radius says. */
  noLimit: boolean
  partyType: PartyType | null
  /** Days as date fields have them: "2025-06-30". Empty for none. */
  dateFrom: string
  dateTo: string
  viewMode: 'list' | 'map'
}

const initial = () => ({
  /** The page is still starting. */
  loading: true,
  /** It could not start: nobody knows who is here. */
  hasFailed: false,
  userProfile: null as OwnProfile | null,
  /** Where the browser is, once it has said so. */
  userLocation: { latitude: null as number | null, longitude: null as number | null },
  /** The party whose page lies open. */
  openParty: null as PartyId | null,
  partyMap: {
    activeView: null as PartiesView,
    searchFilters: {
      keyword: '',
      radius: 30,
      noLimit: false,
      partyType: null,
      dateFrom: '',
      dateTo: '',
      viewMode: 'list',
    } as SearchFilters,
    mapFullscreen: false,
  },
})

/** What several features of the page share. */
export const state = reactive(initial())

/** For tests. */
export const resetState = () => Object.assign(state, initial())

import { reactive } from 'vue'
import type { PartyType } from '#core/parties/types.ts'
import type { MyPartiesReply, Party } from '#core/records/parties.ts'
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
  /** The party whose page lies open. It may be the very record of a list. */
  selectedParty: null as Party | null,
  /** In the order of the backend. */
  favoriteParties: [] as Party[],
  /** The first of them, for the view of somebody's own parties. */
  savedPartiesPreview: [] as Party[],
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
    /** A search runs. */
    isLoading: false,
    /** The last search has succeeded. */
    hasSearched: false,
    /** Of the last search that succeeded, in its order. */
    searchResults: [] as Party[],
    myParties: { hosted_parties: [], invited_parties: [] } as Required<MyPartiesReply>,
    /** They could not be read, which isn't the same as having none. */
    myPartiesFailed: false,
  },
})

/** What several features of the page share. */
export const state = reactive(initial())

/** For tests. */
export const resetState = () => Object.assign(state, initial())

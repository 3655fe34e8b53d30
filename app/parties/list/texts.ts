/*
 * Turns counts, filters and tab names into the words on the parties screen. The functions are
 * pure: they hold no state and read no refs, so callers pass in current values and call again when
 * these change. The nearby texts share one record, in which the count before the vibe filter is
 * kept apart from the count after it.
 */
import type { Party } from '#core/records/parties.ts'
import type { PartySearchFilters } from '../filter/filters.ts'
import { partyVibeStyle, type VibeFilter } from '../party-vibes.ts'

export const PARTIES_TABS = [
  { value: 'nearby', label: 'Nearby' },
  { value: 'mine', label: 'My Parties' },
  { value: 'favorites', label: 'Favorites' },
] as const
/**
 * Derived from the list above, so a new tab there also demands its own entry in trayLabel.
 */
export type PartiesTab = (typeof PARTIES_TABS)[number]['value']

const partiesWord = (count: number) => (count === 1 ? 'party' : 'parties')
const vibeWord = (vibe: VibeFilter) => partyVibeStyle(vibe).label.toLowerCase()

/** "3 galleries" */
export function countOf(count: number, word: string): string {
  if (count === 1) return `1 ${word}`
  // A "y" after a consonant becomes "ies", so "gallery" gives "galleries", while "day" would give
  // "days". Endings such as "ch" take "es", as in "beaches"; "house" just takes "s".
  const many = /[^aeiou]y$/.test(word)
    ? word.replace(/y$/, 'ies')
    : `${word}${/(s|x|ch|sh)$/.test(word) ? 'es' : 's'}`
  return `${count} ${many}`
}

/** What the nearby tab shows of what was found. */
export interface NearbyFound {
  /** After the filter by vibe, and before. */
  shown: number
  /**
   * Tells "nothing here" from "nothing of this vibe": with 9 here and 0 shown, the filter is the
   * reason.
   */
  all: number
  vibe: VibeFilter
  filters: Pick<PartySearchFilters, 'everywhere' | 'radius'>
  isLocated: boolean
}

export function nearbyStats({ shown, all, vibe, filters, isLocated }: NearbyFound) {
  // A chosen vibe goes before place and radius, since the count shown is then only a part of
  // `all`.
  if (vibe !== 'all') return { label: countOf(shown, vibeWord(vibe)), sub: `filtered from ${all}` }
  const near = isLocated ? `within ${filters.radius} miles` : 'all cities'
  return { label: `${all} nearby`, sub: filters.everywhere ? 'all locations' : near }
}

/**
 * An empty list counts as all hosted, because `every` holds for it.
 */
export const mineStats = (parties: readonly Party[]) => ({
  label: `${parties.length} ${partiesWord(parties.length)}`,
  sub: parties.every(party => party.is_host) ? 'hosted by you' : 'hosted or joined by you',
})

export const favoritesStats = (count: number) => ({ label: `${count} saved`, sub: 'your favorites' })

export const trayLabel = (tab: PartiesTab, count: number): string =>
  ({
    nearby: `${count} ${partiesWord(count)} nearby`,
    mine: `${count} of your parties`,
    favorites: `${count} saved ${partiesWord(count)}`,
  })[tab]

/** The furthest that a search can be widened from the card that says that nothing was found. */
const WIDEST = 250
/**
 * Miles added per step; the last step is cut short at WIDEST.
 */
const WIDER = 25

/** Why there is nothing to see nearby, and what may help. */
export function nothingNearby({ all, vibe, filters, isLocated }: Omit<NearbyFound, 'shown'>) {
  // Blames the vibe only if other parties exist. Whether anything is shown isn't checked here, so
  // the caller must decide when this text applies.
  if (vibe !== 'all' && all)
    return {
      title: `No ${vibeWord(vibe)} parties match`,
      text: `${all} ${all === 1 ? 'party is' : 'parties are'} available in other vibes.`,
      isByVibe: true,
    }
  const { everywhere, radius } = filters
  const isNear = isLocated && !everywhere
  return {
    title: isNear ? 'No parties nearby' : 'No upcoming parties',
    text: everywhere
      ? 'No parties scheduled anywhere yet. Be the first to host one.'
      : isLocated
        ? `Nothing within ${radius} miles. Try expanding your radius.`
        : 'No parties scheduled yet. Be the first to host one.',
    /** Miles to search within instead. */
    wider: isNear && radius < WIDEST ? Math.min(radius + WIDER, WIDEST) : undefined,
  }
}

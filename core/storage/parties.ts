/** Keys of local storage for parties. */
export const partyKeys = {
  /** What the parties screen searches for, as JSON. */
  filters: 'party_search_filters',
  /** Where its map was left: a place that somebody looked at. */
  lastView: 'party_map_last_view',
} as const

/** What a host has written and not saved yet. The host's id and the party's follow: it waits for them. */
export const PARTY_DRAFT = 'lu:party-draft:'
/** The same on the site, whose form is another one. */
export const SITE_PARTY_DRAFT = 'lu:site-party-draft:'
/** What a host has written to the guests and not sent yet, named in the same way. */
export const PARTY_ANNOUNCEMENT = 'lu:party-announcement:'

/** Keys of local storage that hold what the explorer searches for. */
export const discoveryKeys = {
  filters: 'explorer_filters',
  /** Older key of the same record: only read. */
  oldFilters: 'discovery_filters',
  /** Secure id of the person whose filters are stored. */
  filtersOwner: 'explorer_filters_owner',
  /** The id in the tokens of the person whose they are: it is known before their profile is. */
  filtersUser: 'lu_explorer_filters_user',
  /** "1" when the stored filters were changed outside the explorer. */
  filtersDirty: 'explorer_filters_dirty',
  /** On the site: cards, or the map of people to meet now. */
  mode: 'explorer_mode',
  /** Older key of the same: only removed. */
  oldMode: 'discovery_mode',
  /** Which banner the explorer showed last. */
  lastBanner: 'lu_explorer_last_banner',
} as const

/** Keys of per-tab storage: what the explorer asked once and doesn't ask again until the app restarts. */
export const discoveryTabKeys = {
  locationAsked: 'explorer_location_asked',
  photoReminderDismissed: 'explorerPhotoBannerDismissed',
} as const

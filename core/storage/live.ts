/** Keys of per-tab storage for live streams on the site. */
export const liveTabKeys = {
  /** What the list has to say to whoever comes from a stream. */
  notice: 'lu_live_notice',
} as const

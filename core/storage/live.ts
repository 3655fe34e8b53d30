/** Keys of local storage for live streams. */
export const liveKeys = {
  /**
   * The stream on whose stage the person is with this device: the id, with "left " before it if they have left it and the
   * service may not know. Their other devices go on watching.
   */
  stage: 'lu_live_stage',
  /** The person's own stream that they have ended, as long as the server may not know: the id. */
  ending: 'lu_live_ending',
} as const

/** Keys of per-tab storage for live streams on the site. */
export const liveTabKeys = {
  /** What somebody has chosen for a stream of their own so far, as JSON. */
  draft: 'lu_go_live_draft',
  /** What they are going live with right now, as JSON. */
  starting: 'lu_live_starting',
  /** The stream that they started last, as JSON. */
  lastSession: 'lu_last_live_session',
  /** Paid requests that their host has not answered, as JSON. */
  requests: 'lu_live_requests',
} as const

/** A draft whose session ended before the stream began. The host's id follows: it waits for them. */
export const LEFT_LIVE_DRAFT = 'lu:go-live-draft:'

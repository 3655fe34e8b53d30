/**
 * Stacking orders of everything that floats above a page. A band covers the values from its own up to just below
 * the next one: an overlay that must lie above the others of its band takes a value inside it.
 */
export const stacking = {
  POPOVER: 1000,
  SHEET: 1100,
  MODAL: 1200,
  /** The open list of a select, which stands inside a modal. */
  CUSTOM_SELECT: 1290,
  FULLSCREEN: 1300,
  /** The floating call bubble. */
  PIP: 1300,
  LIGHTBOX: 1310,
  CELEBRATION: 1320,
  CALL_ACTIVE: 1340,
  CALL_INCOMING: 1350,
  OFFLINE_BANNER: 1390,
  TOAST: 1395,
  FORCE_UPDATE: 1400,
} as const

/** The app's own dialogs inside those bands: what comes by itself lies above what the person has opened. */
export const dialogOrder = {
  /** Opened from another sheet. */
  ROSES: stacking.SHEET + 10,
  GIFTS: stacking.SHEET + 20,
  /** Emoji, GIFs and stickers, above a chat and its sheets. */
  PICKER: stacking.SHEET + 50,
  CHECK_REASONS: stacking.MODAL + 20,
  CONSENT: stacking.MODAL + 40,
  MATCH_FOUND: stacking.MODAL + 40,
  CALL_GIFT: stacking.MODAL + 50,
  VERDICT: stacking.MODAL + 50,
  /** Above the gifts that fly over the screen, below every call. */
  MATCH: stacking.CELEBRATION + 2,
} as const

/** Around the live rooms, where several may show at once. */
export const liveOrder = {
  /** Somebody would like to match: shown in passing. */
  REQUEST_NOTICE: stacking.POPOVER + 50,
  REQUEST: stacking.SHEET + 20,
  /** Profiles, and whom to invite to the stage. */
  PEOPLE: stacking.SHEET + 50,
  END: stacking.MODAL,
  GIFTS: stacking.FULLSCREEN,
  VIEWERS: stacking.FULLSCREEN,
  EARNINGS: stacking.FULLSCREEN + 5,
  GIFT: stacking.LIGHTBOX,
  /** An invitation to the stage runs out. */
  STAGE: stacking.CALL_INCOMING,
} as const

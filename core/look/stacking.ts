/**
 * Stacking orders of everything that floats above a page, from 1000 on; below that, a page orders its own parts. Plain
 * style sheets have the bands as variables (`--z-modal`). A band covers the values from its own up to just below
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

/** What the app shows by itself over its screens. */
export const noticeOrder = {
  /** Above the screens and their menus, below their sheets. */
  BANNER: stacking.POPOVER + 80,
  /** Above the photo viewer, below the other celebrations. */
  GIFT_CASCADE: stacking.LIGHTBOX + 5,
  /** Above the rain of gifts, below a match. */
  BOUQUET: stacking.LIGHTBOX + 8,
  /** Below the calls, above everything else that fills the screen. */
  RECONNECTING: stacking.CELEBRATION + 10,
  SIGNING_IN: stacking.CALL_INCOMING + 30,
  /** Right below the page's own launch splash, which is there before any script. */
  SPLASH: 9998,
} as const

/** Around the live rooms, where several may show at once. */
export const liveOrder = {
  /** Somebody would like to match: shown in passing. */
  REQUEST_NOTICE: stacking.POPOVER + 50,
  REQUEST: stacking.SHEET + 20,
  /** Profiles, and whom to invite to the stage. */
  PEOPLE: stacking.SHEET + 50,
  END: stacking.MODAL,
  VIEWERS: stacking.FULLSCREEN,
  /** Comes by itself with a button in it: never over the buttons of a sheet. */
  EARNINGS: stacking.POPOVER + 60,
  GIFT: stacking.LIGHTBOX,
  /** Tells what somebody has just paid, while that gift arrives before everybody's eyes. */
  GIFTS: stacking.LIGHTBOX + 1,
  /** An invitation to the stage runs out. */
  STAGE: stacking.CALL_INCOMING,
} as const

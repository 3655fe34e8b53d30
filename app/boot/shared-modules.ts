/** Modules that the app shares with the web site. These three build on each other, so they run in this order. */
export const baseModules = [
  '/js/shared/utils/config.js',
  '/js/shared/utils/auth.js',
  '/js/shared/utils/api.js',
]
export const otherModules = ['/js/shared/utils/toast.js']
/** Reads one's own profile. Members have it from the start; a visitor gets it with the session at the latest. */
export const profileModule = '/js/shared/utils/profile-cache.js'
/** Looks after the realtime channel. Members have it from the start; for a visitor it comes with the rest below. */
export const realtimeModule = '/js/shared/utils/global-socket.js'
/** The sounds of the interface. The opening sound, for those who want one, fetches it earlier. */
export const soundModule = '/js/shared/utils/sound.js'
/** Nobody needs these before there is a session: a visitor's start doesn't wait for them. */
export const memberModules = [
  soundModule,
  '/js/shared/utils/avatar.js',
  '/js/shared/games-catalog.js',
  '/js/shared/utils/call-manager.js',
  '/js/call-sounds.js',
  '/js/shared/utils/feature-gates.js',
  '/js/shared/utils/dialog.js',
  '/js/shared/components/date-feedback-modal.js',
  '/js/shared/components/party-feedback-modal.js',
  '/js/shared/components/report-modal.js',
  '/js/shared/components/gate-modal.js',
]
/** The realtime channel's client library; installs `io`. */
export const realtimeClient = '/js/shared/vendor/socket.io.js'

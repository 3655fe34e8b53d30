/** Modules that the app shares with the web site. These four build on each other, so they run in this order. */
export const baseModules = [
  '/js/shared/utils/config.js',
  '/js/shared/utils/auth.js',
  '/js/shared/utils/api.js',
  '/js/shared/utils/profile-cache.js',
]
export const otherModules = [
  '/js/shared/utils/toast.js',
  '/js/shared/utils/sound.js',
  '/js/shared/utils/avatar.js',
]
/** Looks after the realtime channel. Members have it from the start; for a visitor it comes with the rest below. */
export const realtimeModule = '/js/shared/utils/global-socket.js'
/** Nobody needs these before there is a session: a visitor's start doesn't wait for them. */
export const memberModules = [
  '/js/shared/games-catalog.js',
  '/js/shared/utils/call-manager.js',
  '/js/call-sounds.js',
  '/js/shared/utils/feature-gates.js',
  '/js/shared/components/date-feedback-modal.js',
  '/js/shared/components/party-feedback-modal.js',
  '/js/shared/components/report-modal.js',
  '/js/shared/components/gate-modal.js',
]
/** The realtime channel's client library; installs `io`. */
export const realtimeClient = '/js/shared/vendor/socket.io.js'

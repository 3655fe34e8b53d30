/*
 * Gathers the header's functions from their modules and publishes them as one object,
 * `window.HeaderComponent`, so that code which does not import these modules can still reach them.
 * They are merged into the shared `header` state, so fields such as `_dropdowns` and
 * `_notifDropdownOpen` sit beside the methods. Once that object stands, `startAutoLoad` is handed
 * to `whenParsed`. It fetches the markup into an empty container and then runs `init`, or sets up
 * dark mode alone on a page that has no container.
 */
import type { HeaderComponentModule } from '#core/globals/header.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { whenParsed } from '#web/frame/dom.ts'
import { avatarAddress } from '#web/person/avatar-address.ts'
import { signOut } from '#web/session/sign-out.ts'
import { revealAvatar, setAvatarInitials, setAvatarPhoto } from './avatar.ts'
import { clearAvatarCache, restoreAvatarCache, saveAvatarCache } from './avatar-cache.ts'
import { setupNotifications } from './bell.ts'
import { ensureLoaded, startAutoLoad } from './load.ts'
import { setupMobileMenu } from './mobile-menu.ts'
import { setupNavigation, updateActiveNavLink } from './navigation.ts'
import { timeAgo } from './notification-row.ts'
import * as notifications from './notifications.ts'
import { closeOtherPanels, registerPanel } from './panels.ts'
import { applyOwnOnlineDotVisibility, primaryPhotoUrl, refreshAvatar } from './profile.ts'
import { observeForProfileElements, setupUserProfile } from './profile-menu.ts'
import { listenForNotifications } from './realtime.ts'
import * as schedule from './schedule-badge.ts'
import { isSignedIn } from './session.ts'
import { applyAuthState, init, setupGuestActions } from './start.ts'
import { header } from './state.ts'
import { initStealthIndicator, setStealthBadge } from './stealth.ts'
import { setupDarkMode } from './theme.ts'
import { updateTrustDisplay } from './trust.ts'
import './bar.css'
import './menus.css'
import './notifications.css'

/** The members that pages may call come first; the others are here for a look at the header at work. */
const members = {
  init,
  ensureLoaded,
  applyAuthState,
  updateActiveNavLink,
  refreshAvatar,
  _isUserAuthenticated: isSignedIn,
  _registerDropdown: registerPanel,
  _closeOtherDropdowns: closeOtherPanels,

  setupDarkMode,
  setupNavigation,
  setupMobileMenu,
  setupGuestActions,

  setupUserProfile,
  setAvatarInitials,
  _setAvatarPhoto: setAvatarPhoto,
  _revealAvatar: revealAvatar,
  _observeForProfileElements: observeForProfileElements,
  _AVATAR_CACHE_KEY: sessionKeys.headerAvatar,
  _restoreAvatarCache: restoreAvatarCache,
  _saveAvatarCache: saveAvatarCache,
  _clearAvatarCache: clearAvatarCache,
  _resolveAvatarUrl: avatarAddress,
  _getPrimaryPhotoUrl: primaryPhotoUrl,
  _updateTrustDisplay: updateTrustDisplay,
  _applyOwnOnlineDotVisibility: applyOwnOnlineDotVisibility,
  _performLogout: signOut,

  setupNotifications,
  _fetchUnreadCount: notifications.fetchUnreadCount,
  _updateBadge: notifications.updateBadge,
  _openNotifDropdown: notifications.openNotifications,
  _closeNotifDropdown: notifications.closeNotifications,
  _loadNotifications: notifications.loadNotifications,
  _createNotifItemEl: notifications.createRow,
  _onNotifClick: notifications.follow,
  _markAllNotificationsRead: notifications.markAllRead,
  _listenForNotifications: listenForNotifications,
  _timeAgo: timeAgo,

  setupScheduleBadge: schedule.setupScheduleBadge,
  _fetchScheduleCount: schedule.fetchScheduleCount,
  _updateScheduleBadge: schedule.updateScheduleBadge,
  _initStealthIndicator: initStealthIndicator,
  _setStealthBadge: setStealthBadge,
} satisfies HeaderComponentModule & Record<string, unknown>

// `Object.assign` returns `header` itself, not a copy, so what a module writes there later, such
// as `_autoLoadPromise`, can be read from the global too. A member that shares its name with a
// state field would overwrite that field. Replacing a member on the global does not reach modules
// that import the function directly. The assignment comes first so that the global exists when
// `startAutoLoad` runs.
window.HeaderComponent = Object.assign(header, members)
whenParsed(startAutoLoad)

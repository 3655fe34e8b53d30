/*
 * Gathers the header's functions, which live in separate modules, into one object on the window
 * and then starts the header's loading. The members are imported functions, apart from the avatar
 * cache key, which is a storage key. Many member names differ from the functions behind them, such
 * as `_performLogout` for `signOut`, so renaming a function must leave the member name as it is
 * for its callers. The `satisfies` check reports a missing member that `HeaderComponentModule`
 * requires, while extra ones stay allowed. The style sheets are imported for their effect alone.
 */
import type { HeaderComponentModule } from '#core/globals/header.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { avatarAddress } from '#web/lib/avatar-address.ts'
import { whenParsed } from '#web/lib/dom.ts'
import { revealAvatar, setAvatarInitials, setAvatarPhoto } from '#web/lib/header/avatar.ts'
import { clearAvatarCache, restoreAvatarCache, saveAvatarCache } from '#web/lib/header/avatar-cache.ts'
import { setupNotifications } from '#web/lib/header/bell.ts'
import { ensureLoaded, startAutoLoad } from '#web/lib/header/load.ts'
import { setupMobileMenu } from '#web/lib/header/mobile-menu.ts'
import { setupNavigation, updateActiveNavLink } from '#web/lib/header/navigation.ts'
import * as notifications from '#web/lib/header/notifications.ts'
import { closeOtherPanels, registerPanel } from '#web/lib/header/panels.ts'
import { applyOwnOnlineDotVisibility, primaryPhotoUrl, refreshAvatar } from '#web/lib/header/profile.ts'
import { observeForProfileElements, setupUserProfile } from '#web/lib/header/profile-menu.ts'
import { listenForNotifications } from '#web/lib/header/realtime.ts'
import * as schedule from '#web/lib/header/schedule-badge.ts'
import { isSignedIn } from '#web/lib/header/session.ts'
import { signOut } from '#web/lib/header/sign-out.ts'
import { applyAuthState, init, setupGuestActions } from '#web/lib/header/start.ts'
import { header } from '#web/lib/header/state.ts'
import { initStealthIndicator, setStealthBadge } from '#web/lib/header/stealth.ts'
import { setupDarkMode } from '#web/lib/header/theme.ts'
import { timeAgo } from '#web/lib/header/time-ago.ts'
import { updateTrustDisplay } from '#web/lib/header/trust.ts'
import '#web/lib/header/bar.css'
import '#web/lib/header/menus.css'
import '#web/lib/header/notifications.css'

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

// `Object.assign` writes into the imported `header` object and returns that same object, so
// modules that import it and pages that use `window.HeaderComponent` share one state. Spreading
// both into a new object would split the two. A member named like a field that `header` already
// has replaces it.
window.HeaderComponent = Object.assign(header, members)
// Comes after the assignment, so that the members are on the window by the time loading starts.
whenParsed(startAutoLoad)

import { beginAt } from '#core/page/keep-place.ts'
import { endLeftStart } from '#web/live/left-start.ts'
import { setupNotifications } from './bell.ts'
import { byId } from './elements.ts'
import { onClick } from './go.ts'
import { setupMobileMenu } from './mobile-menu.ts'
import { setupNavigation, updateActiveNavLink } from './navigation.ts'
import { refreshAvatar } from './profile.ts'
import { setupUserProfile } from './profile-menu.ts'
import { setupScheduleBadge } from './schedule-badge.ts'
import { showVariant, takeOver } from './session.ts'
import { initStealthIndicator } from './stealth.ts'
import { setupDarkMode } from './theme.ts'

/** Markup whose controls work. */
const started = new WeakSet<Element>()

/** What belongs to a person. */
function setUpForMember() {
  if (!takeOver()) return
  void setupUserProfile()
  setupNotifications()
  setupScheduleBadge()
  void initStealthIndicator()
  // Wherever they have gone meanwhile.
  void endLeftStart()
}

export function applyAuthState() {
  const root = byId('app-header')
  if (!root) return
  showVariant()
  // The session was restored, or has changed hands, since the header started.
  if (started.has(root)) setUpForMember()
}

export const setupGuestActions = () =>
  void onClick(
    byId('guest-login-btn'),
    () => {
      location.href = '/get-app/'
    },
    false,
  )

/** Whoever uses keys need not pass the whole bar on every page. */
function setupSkip() {
  byId('skip-to-content')?.addEventListener('click', () => {
    const content = document.querySelector('main')
    if (content) beginAt(content)
  })
}

/** Interface sounds come with the header, to every page that lacks them. */
function loadSounds() {
  if (window.SoundUtils || window._soundUtilsLoading) return
  window._soundUtilsLoading = true
  const script = document.createElement('script')
  script.src = '/js/shared/utils/sound.js'
  document.head.append(script)
}

export async function init() {
  showVariant()
  setupSkip()
  setupDarkMode()
  setupNavigation()
  setupMobileMenu()
  setupGuestActions()
  const root = byId('app-header')
  if (root) started.add(root)
  setUpForMember()
  updateActiveNavLink()
  for (const event of ['profile-photo-updated', 'lu:network-online'] as const)
    window.addEventListener(event, refreshAvatar)
  loadSounds()
}

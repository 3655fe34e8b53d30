import { readonly, ref } from 'vue'
import type { RouteLocationNormalizedLoaded } from 'vue-router'
import { hasValidSession } from '../boot/guard.ts'
import type { RouteName } from '../boot/route-table.ts'

export const TAB_NAMES = [
  'explorer',
  'inbox',
  'games',
  'messages',
  'schedule',
  'parties',
  'profile',
  'live',
] as const satisfies RouteName[]
export type TabName = (typeof TAB_NAMES)[number]

const isTabRoute = (name: unknown): name is TabName => TAB_NAMES.includes(name as TabName)

/** The tab that lies under the current screen. */
const baseTabName = ref<TabName | null>(null)
/** The person is still signing in or up, also while they read the terms on the way. */
let isJoining = false

function syncFromRoute({ name, meta }: Pick<RouteLocationNormalizedLoaded, 'name' | 'meta'>) {
  const isOpen = meta.auth === false && meta.navLevel !== 'auth'
  if (!isOpen) isJoining = meta.navLevel === 'auth' || meta.navLevel === 'onboarding'
  if (meta.navLevel === 'tab' && isTabRoute(name)) baseTabName.value = name
  else if (meta.navLevel === 'auth') baseTabName.value = null
  // Somebody who only reads the terms has no explorer to go back to. Any other screen opens for members alone, also
  // when their token has run out and there is no network to renew it.
  else if (meta.subPage && (!isOpen || (hasValidSession() && !isJoining))) baseTabName.value ??= 'explorer'
}

/** Screens lie over each other: a tab at the bottom, and what was opened from it on top. */
export const useStackNav = () => ({
  stackNavEnabled: true,
  baseTabName: readonly(baseTabName),
  isTabRoute,
  syncFromRoute,
  TAB_NAMES,
})

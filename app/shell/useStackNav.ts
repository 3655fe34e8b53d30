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

function syncFromRoute({ name, meta }: Pick<RouteLocationNormalizedLoaded, 'name' | 'meta'>) {
  if (meta.navLevel === 'tab' && isTabRoute(name)) baseTabName.value = name
  else if (meta.navLevel === 'auth') baseTabName.value = null
  // Somebody who only reads the terms has no explorer to go back to. Any other screen opens for members alone, also
  // when their token has run out and there is no network to renew it.
  else if (meta.subPage && (meta.auth !== false || hasValidSession())) baseTabName.value ??= 'explorer'
}

/** Screens lie over each other: a tab at the bottom, and what was opened from it on top. */
export const useStackNav = () => ({
  stackNavEnabled: true,
  baseTabName: readonly(baseTabName),
  isTabRoute,
  syncFromRoute,
  TAB_NAMES,
})

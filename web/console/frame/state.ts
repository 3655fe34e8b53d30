import { reactive } from 'vue'
import type { OwnProfile } from '#core/records/profile.ts'

/** The console may lie at an address of its own: `/admin`, or `/admin-` and a few letters. */
export const baseOf = (path: string): string => path.match(/^\/admin(-[a-z0-9]+)?(?=\/)/)?.[0] ?? '/admin'

/** What every page of the console has. Each visit of a page begins with a fresh one. */
export const frame = reactive({
  /** Until the administrator is known and the page's first data has come. */
  loading: true,
  /** Nobody could say who is signed in. */
  failed: false,
  /** Another page has taken its place. */
  isLeft: false,
  isDark: document.documentElement.classList.contains('dark'),
  adminBase: baseOf(location.pathname),
  /** The one administrator who looks after the others. */
  isSuperAdmin: false,
  me: null as OwnProfile | null,
  /** Milliseconds since the epoch; moves once a minute. */
  now: Date.now(),
})

/** How long ago something was. A page that shows it keeps it true. */
export const ageOf = (date: string | null | undefined) =>
  frame.now ? window.AdminUtils!.relativeTime(date) : ''

/** Lets an administrator in, then loads what the page shows. */
export async function enter(load?: () => unknown) {
  frame.loading = true
  frame.failed = false
  const me = (await window.AdminAuth?.ensureAdmin()) ?? null
  if (frame.isLeft) return
  if (!me) {
    // Otherwise the browser is on its way elsewhere.
    frame.failed = !window.ProfileCache?._redirecting && !window.ProfileCache?.isCacheValid()
    return
  }
  frame.me = me
  frame.isSuperAdmin = Number(me.user_id) === 1
  try {
    await load?.()
  } finally {
    frame.loading = false
  }
}

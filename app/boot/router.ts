import { createRouter, type RouteRecordRaw } from 'vue-router'
import { OFFLINE } from '#core/errors/offline.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { useToast } from '#ui/useToast.ts'
import { useNetwork } from '../native/network.ts'
import { authGuard, isRenewing } from './guard.ts'
import { type Screens, table } from './route-table.ts'
import { personalHistory, wayBackCleared } from './way-back.ts'

/** What a subject says in `app/<subject>/routes.ts`: its screens, and routes beyond the table if it has any. */
interface SubjectRoutes {
  default?: Screens
  moreRoutes?: RouteRecordRaw[]
}
const subjects = Object.values(import.meta.glob<SubjectRoutes>('../*/routes.ts', { eager: true }))
const built: Screens = Object.assign({}, ...subjects.map(subject => subject.default))

const redirects: RouteRecordRaw[] = [
  { path: '/', redirect: '/explorer' },
  { path: '/home', redirect: '/explorer' },
  { path: '/spotlight', redirect: { name: 'live' } },
  { path: '/discovery', redirect: '/explorer' },
  { path: '/discovery/:rest(.*)', redirect: to => to.path.replace('/discovery/', '/explorer/') },
  { path: '/discovery-preferences', redirect: '/explorer-preferences' },
  { path: '/:unknown(.*)*', redirect: '/explorer' },
]

const screens = table.map(
  (row): RouteRecordRaw => ({
    ...row,
    component: built[row.name]!,
    beforeEnter:
      row.name === 'onboarding'
        ? () => (localStorage.getItem(sessionKeys.onboardingCompleted) ? { name: 'explorer' } : undefined)
        : undefined,
  }),
)

/** The app's one router. The path stands in the fragment, so the page itself stays at "/". */
export const router = createRouter({
  history: personalHistory(),
  routes: [...screens, ...subjects.flatMap(subject => subject.moreRoutes ?? []), ...redirects],
  scrollBehavior: (to, from, saved) =>
    saved ?? (to.meta.showTabs && from.meta.showTabs ? false : { left: 0, top: 0 }),
})
router.beforeEach(async () => {
  await wayBackCleared()
})
router.beforeEach(authGuard)
// A screen is fetched when it is first opened.
router.onError(() =>
  useToast().showOnce(
    useNetwork().online.value ? 'This screen could not be loaded. Please try again.' : OFFLINE,
    'error',
  ),
)

// Whoever taps again while the way back still waits for the backend means the same step, not one more.
const { back } = router
router.back = () => {
  const isOnTheWay = isRenewing() && window.history.state?.current !== router.currentRoute.value.fullPath
  if (!isOnTheWay) back()
}

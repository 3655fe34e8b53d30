import type { RouteLocationRaw } from 'vue-router'
import { makeRoom } from '#ui/sheets.ts'
import { router } from '../boot/router.ts'
import { untilUnlocked } from '../lock/useAppLock.ts'
import { checkAuth } from '../session/check-auth.ts'
import { holdScreen } from '../shell/held-screen.ts'

/** Somebody who is signing up goes on with that, and with all that they have typed. */
function isSigningUp(): boolean {
  const { name, meta } = router.currentRoute.value
  return meta.navLevel === 'auth' && name !== 'welcome' && name !== 'login' && !checkAuth()
}

/** Opens where a link leads. Where nobody is signed in, the sign-in comes first. */
export async function go(to: RouteLocationRaw): Promise<void> {
  if (!(await untilUnlocked()) || isSigningUp()) return
  makeRoom()
  await holdScreen()
  await router.push(to)
}

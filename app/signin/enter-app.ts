import { router } from '../boot/router.ts'
import { NEW_TERMS, resolvePostLoginRoute } from './post-login-route.ts'

/** Leads somebody who has just signed in on from there. Whoever has gone somewhere else meanwhile stays, but for new terms. */
export async function enterApp(): Promise<void> {
  const next = await resolvePostLoginRoute()
  if (next === NEW_TERMS || router.currentRoute.value.meta.navLevel === 'auth') await router.replace(next)
}

import type { RouteLocationResolved, Router } from 'vue-router'

/** Where one step back in the browser's history leads; nothing when the app began here. */
export function previousRoute(router: Router): RouteLocationResolved | undefined {
  const { back } = window.history.state ?? {}
  return typeof back === 'string' ? router.resolve(back) : undefined
}

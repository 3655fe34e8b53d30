import type { RouteLocationRaw, RouteLocationResolved, Router } from 'vue-router'

/** Where one step back in the browser's history leads; nothing when the app began here, as a push or a link opens it. */
export function previousRoute(router: Router): RouteLocationResolved | undefined {
  const { back } = window.history.state ?? {}
  return typeof back === 'string' ? router.resolve(back) : undefined
}

/** Leaves the screen for the one before; `otherwise` takes its place where there is none. */
export function stepBack(router: Router, otherwise: RouteLocationRaw): void {
  if (previousRoute(router)) router.back()
  else void router.replace(otherwise)
}

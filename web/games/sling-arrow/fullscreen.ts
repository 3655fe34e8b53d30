/** The app's player has the whole screen already. */
const EMBED = new URLSearchParams(location.search).get('embed') === '1'

type Root = HTMLElement & { webkitRequestFullscreen?: () => void }

/** Only inside a tap or a key press; a refusal changes nothing. */
export function goFullscreen() {
  if (EMBED || document.fullscreenElement) return
  const root: Root = document.documentElement
  try {
    if (root.requestFullscreen) root.requestFullscreen().catch(() => {})
    else root.webkitRequestFullscreen?.()
  } catch {}
}

/** Once, at the first tap or key. A touch counts when it ends: browsers refuse it before. */
export function fullscreenAtFirstTap() {
  const events = ['click', 'keydown'] as const
  const first = () => {
    for (const event of events) document.removeEventListener(event, first, true)
    goFullscreen()
  }
  for (const event of events) document.addEventListener(event, first, true)
}

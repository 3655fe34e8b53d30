import { element, whenParsed } from '../frame/dom.ts'

const BANNER = 'lu-offline-banner'

/** Turns the loss and return of the network into window events, and answers them. */
export function followNetwork() {
  const relay = (from: 'offline' | 'online') =>
    window.addEventListener(from, () => window.dispatchEvent(new CustomEvent(`lu:network-${from}`)))
  const answer = (offline: boolean) => {
    // Requests are queued, or replayed, before the connection is touched.
    window.ApiUtils?.setOffline(offline)
    window.GlobalSocketManager?.setOffline(offline)
    if (!window.__LU_MOBILE_SPA__)
      document.getElementById(BANNER)?.classList.toggle('lu-offline-banner--visible', offline)
  }
  window.addEventListener('lu:network-offline', () => answer(true))
  window.addEventListener('lu:network-online', () => answer(false))
  relay('offline')
  relay('online')
}

/** The app has a banner of its own. */
export function addOfflineBanner() {
  if (window.__LU_MOBILE_SPA__ || document.getElementById(BANNER)) return
  const banner = element('div', '', 'No internet connection. Waiting for network...')
  banner.id = BANNER
  banner.ariaLive = 'polite'
  banner.ariaAtomic = 'true'
  whenBody(() => document.body.prepend(banner))
}

/** Where the bubble of a minimized call shows. It stays while views change around it. */
export function addCallBubbleHost() {
  if (window.__LU_MOBILE_SPA__) return
  whenBody(() => {
    if (document.getElementById('video-call-pip-portal')) return
    const host = element('div')
    host.id = 'video-call-pip-portal'
    document.body.append(host)
  })
}

const whenBody = (run: () => void) => (document.body ? run() : whenParsed(run))

/** The first four build on each other, so they load one after the other; the rest load together. */
const base = [
  '/js/shared/utils/config.js',
  '/js/shared/utils/auth.js',
  '/js/shared/utils/api.js',
  '/js/shared/utils/profile-cache.js',
]
const others = [
  '/js/shared/games-catalog.js',
  '/js/shared/utils/toast.js',
  '/js/shared/utils/sound.js',
  '/js/shared/utils/avatar.js',
  '/js/shared/utils/global-socket.js',
  '/js/shared/utils/call-manager.js',
  '/js/call-sounds.js',
  '/js/shared/utils/feature-gates.js',
  '/js/shared/components/date-feedback-modal.js',
  '/js/shared/components/party-feedback-modal.js',
  '/js/shared/components/report-modal.js',
  '/js/shared/components/gate-modal.js',
]

/** Loads the modules that the app shares with the web site. Each installs a window global. */
export async function loadSharedScripts(): Promise<void> {
  window.__LU_MOBILE_SPA__ = true
  const isBuilt = (address: string) => __SHARED_SCRIPTS__.includes(address)
  for (const address of base.filter(isBuilt)) await loadScript(address)
  await Promise.all(others.filter(isBuilt).map(loadScript))
}

/** A module that can't be loaded is skipped: whoever uses one checks that it is there. */
export function loadScript(address: string): Promise<void> {
  if (document.querySelector(`script[src="${address}"]`)) return Promise.resolve()
  return new Promise(resolve => {
    const script = document.createElement('script')
    script.src = address
    script.onload = () => resolve()
    script.onerror = () => {
      console.warn(`[Mobile SPA] Could not load ${address} — skipping`)
      resolve()
    }
    document.head.append(script)
  })
}

import { sessionKeys } from '#core/storage/session.ts'
import {
  baseModules,
  memberModules,
  otherModules,
  profileModule,
  realtimeClient,
  realtimeModule,
} from './shared-modules.ts'

/** The deck, where most starts lead, needs no module for members. */
const startsOnDeck = () => /^(#\/?(explorer)?)?$/.test(location.hash)

/** Loads the modules that the app shares with the web site, as far as this build has them. Each installs a window global. */
export async function loadSharedScripts(): Promise<void> {
  window.__LU_MOBILE_SPA__ = true
  const signedIn =
    localStorage.getItem(sessionKeys.accessToken) || localStorage.getItem(sessionKeys.refreshToken)
  // The client library needs none of the others, and the realtime module waits for it by itself.
  if (signedIn) void loadScript(realtimeClient)
  const isBuilt = (address: string) => __SHARED_SCRIPTS__.includes(address)
  for (const address of baseModules.filter(isBuilt)) await loadScript(address)
  const now = signedIn ? [...otherModules, profileModule, realtimeModule] : otherModules
  const members = [realtimeClient, profileModule, realtimeModule, ...memberModules]
  const waits = signedIn && !startsOnDeck()
  await Promise.all([...now, ...(waits ? memberModules : [])].filter(isBuilt).map(loadScript))
  addEventListener(
    'lu:pre-launch-exit',
    () => members.filter(address => address === realtimeClient || isBuilt(address)).forEach(loadScript),
    { once: true },
  )
}

/** What was asked for, so that whoever needs a script that is still on its way waits for it too. */
const asked = new Map<string, Promise<void>>()

/** Milliseconds before another try: in a browser, one lost answer would leave the app without a module. */
const PAUSES = [300, 1500]

/**
 * A module that can't be loaded after several tries is skipped: whoever uses one checks that it is there. It may be
 * asked for again.
 */
export function loadScript(address: string): Promise<void> {
  const before = asked.get(address)
  if (before) return before
  if (document.querySelector(`script[src="${address}"]`)) return Promise.resolve()
  const loading = load(address)
  asked.set(address, loading)
  return loading
}

async function load(address: string) {
  for (const pause of [...PAUSES, null]) {
    if (await addScript(address)) return
    if (pause) await new Promise(done => setTimeout(done, pause))
  }
  console.warn(`[Mobile SPA] Could not load ${address} — skipping`)
  asked.delete(address)
}

/** Resolves with whether it has run. */
const addScript = (address: string) =>
  new Promise<boolean>(resolve => {
    const script = document.createElement('script')
    script.src = address
    script.onload = () => resolve(true)
    script.onerror = () => {
      script.remove()
      resolve(false)
    }
    document.head.append(script)
  })

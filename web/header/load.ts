import { within } from '#core/time/within.ts'
import { byId } from './elements.ts'
import { refreshAvatar } from './profile.ts'
import { applyAuthState, init } from './start.ts'
import { header } from './state.ts'
import { setupDarkMode } from './theme.ts'

/** Milliseconds that a page waits for its header. One that comes later still finds its place. */
const PATIENCE = 3000

const findContainer = () => byId('app-header-container')

/** One load for each container, whoever asks for it; a page that is swapped in brings a new one. */
const loads = new WeakMap<Element, Promise<void>>()

function load(container: Element): Promise<void> {
  const running = loads.get(container) ?? fetchInto(container).catch(() => {})
  loads.set(container, running)
  return running
}

async function fetchInto(container: Element) {
  const reply = await fetch('/components/header.html')
  if (!reply.ok) return
  const markup = await reply.text()
  if (!container.isConnected || container.children.length) return
  container.innerHTML = markup
  await init()
}

async function autoLoad() {
  const container = findContainer()
  if (!container) setupDarkMode()
  else if (!container.children.length) await load(container)
}

export function startAutoLoad() {
  header._autoLoadPromise = autoLoad()
  // What the network has swallowed comes back with it.
  window.addEventListener('lu:network-online', () => {
    const container = findContainer()
    if (!container || container.children.length) return
    loads.delete(container)
    void load(container)
  })
}

export async function ensureLoaded() {
  const container = findContainer()
  if (!container) return
  if (!container.children.length) await within(PATIENCE, load(container))
  applyAuthState()
  void refreshAvatar()
}

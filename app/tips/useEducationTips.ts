import { shallowReadonly, shallowRef } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { fetchDismissedTips, sendDismissedTip } from '#core/tips/api.ts'
import { sameSession } from '../session/same-session.ts'

/** Tips that the person has dismissed, as the screens see them. */
const dismissed = shallowRef<ReadonlySet<string>>(new Set(readKeys(sessionKeys.dismissedTips)))
/** The backend's list on its way, or there, since the last sign-out: everybody waits for the same answer. */
let loading: Promise<void> | null = null

atSessionEnd(() => {
  loading = null
  dismissed.value = new Set()
})

function readKeys(name: string): string[] {
  try {
    const keys: unknown = JSON.parse(localStorage.getItem(name) ?? '[]')
    return Array.isArray(keys) ? keys : []
  } catch {
    return []
  }
}
function keep(keys: Iterable<string>) {
  dismissed.value = new Set(keys)
  localStorage.setItem(sessionKeys.dismissedTips, JSON.stringify([...dismissed.value]))
}
const keepUnsent = (keys: string[]) => localStorage.setItem(sessionKeys.unsentTips, JSON.stringify(keys))

/** Puts the backend's list in place. What it hasn't heard of yet stays dismissed and is sent again. */
export function seedDismissedTips(keys: string[]) {
  loading ??= Promise.resolve()
  const unsent = readKeys(sessionKeys.unsentTips).filter(key => !keys.includes(key))
  keepUnsent(unsent)
  keep([...keys, ...unsent])
  for (const key of unsent) void send(key)
}

async function init(): Promise<void> {
  // A visitor has no list, and asking for one would count as a lost session.
  if (window.ApiUtils && localStorage.getItem(sessionKeys.accessToken)) loading ??= load()
  await loading
}

async function load() {
  const isSame = sameSession()
  const before = dismissed.value
  try {
    const keys = await fetchDismissedTips()
    if (!isSame()) return
    // The list may be older than what was dismissed during the wait.
    const since = [...dismissed.value].filter(key => !before.has(key))
    seedDismissedTips(keys)
    keep([...dismissed.value, ...since])
  } catch {
    // The device's copy holds for the rest of the session.
  }
}

async function dismiss(key: string) {
  keep([...dismissed.value, key])
  keepUnsent([...new Set([...readKeys(sessionKeys.unsentTips), key])])
  const sent = send(key)
  // What is written offline waits for the network. Nobody should wait with it.
  if (!window.ApiUtils?._isOffline) await sent
}

async function send(key: string) {
  const isSame = sameSession()
  try {
    await sendDismissedTip(key)
    if (isSame()) keepUnsent(readKeys(sessionKeys.unsentTips).filter(other => other !== key))
  } catch {
    // It stays in the list of unsent ones.
  }
}

/** One-time advice: which of it the person has dismissed. */
export const useEducationTips = () => ({
  dismissed: shallowReadonly(dismissed),
  isDismissed: (key: string) => dismissed.value.has(key),
  dismiss,
  init,
})

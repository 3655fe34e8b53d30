import type { NetworkPlugin } from '@capacitor/network'
import { readonly, ref } from 'vue'
import { isNative, platform, plugin } from './phone.ts'

const online = ref(true)
/** As the phone names it: "wifi", "cellular", "none" or "unknown". */
const connectionType = ref('unknown')

function tell() {
  // For a visitor, the module that answers the event comes late.
  window.ApiUtils?.setOffline(!online.value)
  window.dispatchEvent(new CustomEvent(online.value ? 'lu:network-online' : 'lu:network-offline'))
}

function take(status: { connected: boolean; connectionType?: string }) {
  const type = status.connectionType || 'unknown'
  // Android doubts networks that keep it from its maker's servers. Ours may be reached all the same.
  online.value = status.connected || (isNative() && platform() === 'android' && type !== 'none')
  connectionType.value = type
}

async function followPhone() {
  const network = plugin<NetworkPlugin>('Network')
  take(await network.getStatus())
  await network.addListener('networkStatusChange', status => {
    take(status)
    tell()
  })
}

function followBrowser() {
  const look = () =>
    take({ connected: navigator.onLine, connectionType: navigator.onLine ? 'unknown' : 'none' })
  look()
  for (const change of ['online', 'offline'])
    window.addEventListener(change, () => {
      look()
      tell()
    })
}

async function follow() {
  try {
    if (isNative()) await followPhone()
    else followBrowser()
  } catch {
    followBrowser()
  }
  if (!online.value) tell()
}
void follow()

/**
 * The shared modules hear of every change, but they load long after the app knows that it has started without a
 * network.
 */
export function tellSharedModules(): void {
  if (online.value) return
  window.ApiUtils?.setOffline(true)
  window.GlobalSocketManager?.setOffline(true)
}

/** Whether the phone has a network, and over what. */
export const useNetwork = () => ({
  online: readonly(online),
  isOnline: readonly(online),
  connectionType: readonly(connectionType),
})

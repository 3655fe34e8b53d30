import { useNetwork } from './network.ts'

/** Calls back when the person looks at the app again, once the phone is on a network. */
export function onReturn(callback: () => void): void {
  let waits = false
  function look() {
    waits = false
    if (document.visibilityState !== 'visible') return
    if (useNetwork().online.value) callback()
    else waits = true
  }
  document.addEventListener('visibilitychange', look)
  window.addEventListener('lu:network-online', () => waits && look())
}

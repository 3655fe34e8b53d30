import { readonly, ref } from 'vue'

const isOnline = ref(navigator.onLine)
/** As the phone names it: "wifi", "cellular", "none" or "unknown". */
const connectionType = ref('unknown')

const look = () => {
  isOnline.value = navigator.onLine
}
window.addEventListener('online', look)
window.addEventListener('offline', look)

/** Whether the device has a network. */
export const useNetwork = () => ({ isOnline: readonly(isOnline), connectionType: readonly(connectionType) })

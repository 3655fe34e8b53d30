import { readonly, ref } from 'vue'

/** A yes or no that belongs to this device: one for the whole app, and it survives a sign-out. */
export function deviceFlag(key: string, otherwise: boolean) {
  const value = ref(localStorage.getItem(key) === String(!otherwise) ? !otherwise : otherwise)
  function set(wanted: unknown) {
    value.value = !!wanted
    localStorage.setItem(key, String(value.value))
  }
  return { value: readonly(value), set }
}

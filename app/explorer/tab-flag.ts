import { type Ref, readonly, ref } from 'vue'

/** Something that holds until the app is closed or the person signs out, and how to set it. */
export function tabFlag(key: string): [flag: Readonly<Ref<boolean>>, set: () => void] {
  const read = () => {
    try {
      return sessionStorage.getItem(key) === '1'
    } catch {
      return false
    }
  }
  const flag = ref(read())
  window.addEventListener('lu:logout', () => {
    flag.value = false
    try {
      // A session that the backend ended leaves this storage as it is.
      sessionStorage.removeItem(key)
    } catch {
      // Nothing was stored.
    }
  })
  const set = () => {
    flag.value = true
    try {
      sessionStorage.setItem(key, '1')
    } catch {
      // It holds while the page lives.
    }
  }
  return [readonly(flag), set]
}

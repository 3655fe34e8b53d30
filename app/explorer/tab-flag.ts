import { type Ref, readonly, ref } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'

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
  atSessionEnd(() => {
    flag.value = false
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

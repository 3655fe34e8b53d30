import { type Ref, ref, shallowRef } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'

/** State that belongs to whoever is signed in: it starts anew when the session ends. Made once, outside components. */
export function personal<T>(make: () => T): Ref<T> {
  const state = ref(make()) as Ref<T>
  atSessionEnd(() => {
    state.value = make()
  })
  return state
}

/** The same for lists and records that are replaced as a whole, never changed inside. */
export function shallowPersonal<T>(make: () => T): Ref<T> {
  const state = shallowRef(make()) as Ref<T>
  atSessionEnd(() => {
    state.value = make()
  })
  return state
}

import { onScopeDispose, ref, watch } from 'vue'
import { useRouter } from 'vue-router'

/** Milliseconds. */
const SHOWN = 5000

/** The challenge that the address names, for as long as it is to be seen. `show` makes sure that it can be. */
export function useNamedChallenge(show: () => void) {
  const router = useRouter()
  const named = ref<number>()
  let forgetting: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(forgetting))

  watch(
    () => {
      const { name, query } = router.currentRoute.value
      return name === 'games' ? String(query.invite ?? '') : ''
    },
    invite => {
      const id = Number.parseInt(invite, 10)
      if (!id) return
      named.value = id
      clearTimeout(forgetting)
      forgetting = setTimeout(() => {
        named.value = undefined
      }, SHOWN)
      show()
      const { invite: _, ...query } = router.currentRoute.value.query
      void router.replace({ name: 'games', query })
    },
    { immediate: true },
  )
  return named
}

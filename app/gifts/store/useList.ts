import { ref, shallowRef } from 'vue'

/** A list that a screen shows. Empty while it can't be read. */
export function useList<Item>(fetch: () => Promise<Item[]>, isLoadingAtFirst = false) {
  const list = shallowRef<Item[]>([])
  const loading = ref(isLoadingAtFirst)
  let loads = 0
  async function load() {
    const mine = ++loads
    loading.value = true
    const found = await fetch().catch(() => [])
    if (mine !== loads) return
    list.value = found
    loading.value = false
  }
  return { list, loading, load }
}

import { ref, shallowRef } from 'vue'

/** A list that a screen shows. What can't be read again stays as it was. */
export function useList<Item>(fetch: () => Promise<Item[]>, isLoadingAtFirst = false) {
  const list = shallowRef<Item[]>([])
  const loading = ref(isLoadingAtFirst)
  const failed = ref(false)
  let loads = 0
  async function load() {
    const mine = ++loads
    loading.value = true
    const found = await fetch().catch(() => null)
    if (mine !== loads) return
    if (found) list.value = found
    failed.value = !found
    loading.value = false
  }
  return { list, loading, failed, load }
}

import { computed, ref, shallowRef } from 'vue'
import { MAX_STATUSES } from '#core/find-me/own-statuses.ts'
import { useReconnect } from '../realtime/on-reconnect.ts'
import { fetchMyStatuses, fetchStatuses, saveMyStatuses } from './api.ts'

/** Reads something once. What couldn't be had can be asked for again. */
function once<T>(read: () => Promise<T>, warning: string) {
  const answer = shallowRef<T>()
  const isLoading = ref(false)
  async function load() {
    if (answer.value !== undefined || isLoading.value) return
    isLoading.value = true
    try {
      answer.value = await read()
    } catch (error) {
      console.warn(warning, error)
    }
    isLoading.value = false
  }
  return { answer, isLoading, load }
}

/** What people can say they are open to, and what the person themselves does say. */
export function useStatuses() {
  const catalog = once(fetchStatuses, '[FindMe] statuses load failed:')
  /** What others see. */
  const told = once<readonly string[]>(fetchMyStatuses, '[FindMe] my-statuses load failed:')
  /** What is chosen on this screen, once it differs from that. */
  const chosen = shallowRef<readonly string[]>()
  const myStatuses = computed(() => chosen.value ?? told.answer.value ?? [])
  const isSaving = ref(false)
  const hasFailed = ref(false)

  const emojis = computed(() => {
    const all = Object.values(catalog.answer.value ?? {}).flat()
    // Of two with one name, the first one counts.
    return new Map(all.reverse().map(({ name, emoji }) => [name, emoji]))
  })

  const load = () => Promise.all([catalog.load(), told.load()])
  useReconnect(load)

  return {
    statusCatalog: computed(() => catalog.answer.value ?? {}),
    catalogLoading: catalog.isLoading,
    /** Both lists are there. A change of a list that nobody has read would replace it. */
    isKnown: computed(() => !!catalog.answer.value && !!told.answer.value),
    isLoading: computed(() => catalog.isLoading.value || told.isLoading.value),
    myStatuses,
    /** Others may not see yet what is chosen here. */
    isUnsaved: computed(
      () => hasFailed.value || String(myStatuses.value) !== String(told.answer.value ?? []),
    ),
    isSaving,
    hasFailed,
    load,
    emojiOf: (name?: string) => emojis.value.get(name ?? '') ?? '',
    toggleMine(name: string) {
      const now = myStatuses.value
      if (now.includes(name)) chosen.value = now.filter(other => other !== name)
      else if (now.length < MAX_STATUSES) chosen.value = [...now, name]
    },
    /** Returns whether others see it now. */
    async save(): Promise<boolean> {
      const names = myStatuses.value
      isSaving.value = true
      hasFailed.value = false
      try {
        await saveMyStatuses(names)
        told.answer.value = names
      } catch (error) {
        console.warn('[FindMe] save statuses failed:', error)
        hasFailed.value = true
      }
      isSaving.value = false
      return !hasFailed.value
    },
  }
}
export type Statuses = ReturnType<typeof useStatuses>

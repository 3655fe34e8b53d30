import { computed, ref, shallowRef } from 'vue'
import { searchPeople } from '#core/discovery/api.ts'
import type { DiscoverySearchRequest, DiscoveryUserCard } from '#core/records/discovery.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'

/** A shorter page is the last one. */
const FULL_PAGE = 10

export type Candidate = DiscoveryUserCard & { profile_secure_id: string }
export type RecipientTab = 'queue' | 'already'

/** People nearby to write to, and who of them is chosen. `isReached` tells who has been written to before. */
export function useRecipients(
  criteria: () => DiscoverySearchRequest,
  isReached: (person: Candidate) => boolean,
) {
  const people = shallowRef<Candidate[]>([])
  /** From the beginning, since nobody knows before the first answer. */
  const isLoading = ref(true)
  const hasFailed = ref(false)
  const hasMore = ref(true)
  const tab = ref<RecipientTab>('queue')
  const { selection } = useHaptics()

  const queue = computed(() => people.value.filter(person => !isReached(person)))
  const already = computed(() => people.value.filter(isReached))

  const picked = ref<string[]>([])
  /** Whoever has been reached meanwhile isn't written to again. */
  const chosen = computed(() => {
    const waiting = new Set(queue.value.map(person => person.profile_secure_id))
    return picked.value.filter(id => waiting.has(id))
  })
  const isAllChosen = computed(() => !!queue.value.length && chosen.value.length === queue.value.length)

  let offset = 0
  let running: Promise<boolean> | undefined

  /** Tells whether the page came. One page at a time: only a new beginning waits for its turn. */
  async function load(reset = false): Promise<boolean> {
    if (running && !reset) return running
    while (running) await running
    running = loadPage(reset)
    const hasCome = await running
    running = undefined
    return hasCome
  }

  async function loadPage(reset: boolean) {
    isLoading.value = true
    if (reset) {
      offset = 0
      people.value = []
      picked.value = []
      hasFailed.value = false
    }
    try {
      const page = (await searchPeople(criteria(), { offset }))?.users ?? []
      const known = new Set(people.value.map(person => person.profile_secure_id))
      const isNew = (person: DiscoveryUserCard): person is Candidate =>
        !!person.profile_secure_id && !known.has(person.profile_secure_id)
      people.value = [...people.value, ...page.filter(isNew)]
      hasMore.value = page.length >= FULL_PAGE
      offset += page.length
      return true
    } catch (error) {
      if (Object(error).status === 429) useToast().show('Too many requests, please wait a moment', 'error')
      else if (!people.value.length) hasFailed.value = true
      return false
    } finally {
      isLoading.value = false
    }
  }

  /** For when nobody knows who was reached: whoever was is no longer chosen then. */
  async function lookAgain() {
    const before = picked.value
    await load(true)
    picked.value = before
  }

  function toggle(id: string) {
    void selection()
    picked.value = chosen.value.includes(id)
      ? chosen.value.filter(other => other !== id)
      : [...chosen.value, id]
  }
  function toggleAll() {
    void selection()
    picked.value = isAllChosen.value ? [] : queue.value.map(person => person.profile_secure_id)
  }
  function clear() {
    picked.value = []
  }

  return {
    people,
    isLoading,
    hasFailed,
    hasMore,
    tab,
    queue,
    already,
    chosen,
    isAllChosen,
    load,
    lookAgain,
    toggle,
    toggleAll,
    clear,
  }
}
export type Recipients = ReturnType<typeof useRecipients>

import { computed, ref, shallowRef } from 'vue'
import { saveOwnStatuses } from '#core/find-me/api.ts'
import { catalogue, MAX_STATUSES, ownStatuses, switchStatus } from '#core/find-me/own-statuses.ts'
import { useCurrent } from '#ui/useCurrent.ts'

/** What people can say they are open to, and what the person themselves does say. */
export function useStatuses() {
  useCurrent([catalogue, ownStatuses])
  /** What is chosen on this screen, once it differs from what others see. */
  const chosen = shallowRef<readonly string[]>()
  const myStatuses = computed(() => chosen.value ?? ownStatuses.value.value ?? [])
  const isSaving = ref(false)
  const hasFailed = ref(false)

  const emojis = computed(() => {
    const all = Object.values(catalogue.value.value ?? {}).flat()
    // Of two with one name, the first one counts.
    return new Map(all.reverse().map(({ name, emoji }) => [name, emoji]))
  })

  return {
    statusCatalog: computed(() => catalogue.value.value ?? {}),
    catalogLoading: catalogue.isLoading,
    /** Both lists are there. A change of a list that nobody has read would replace it. */
    isKnown: computed(() => !!catalogue.value.value && !!ownStatuses.value.value),
    isLoading: computed(() => catalogue.isLoading.value || ownStatuses.isLoading.value),
    myStatuses,
    /** Others may not see yet what is chosen here. */
    isUnsaved: computed(
      () => hasFailed.value || String(myStatuses.value) !== String(ownStatuses.value.value ?? []),
    ),
    isSaving,
    hasFailed,
    load: () => Promise.all([catalogue.read(), ownStatuses.read()]),
    emojiOf: (name?: string) => emojis.value.get(name ?? '') ?? '',
    toggleMine(name: string) {
      const names = switchStatus(myStatuses.value, name)
      if (names.length <= MAX_STATUSES) chosen.value = names
    },
    /** Returns whether others see it now. */
    async save(): Promise<boolean> {
      const names = myStatuses.value
      isSaving.value = true
      hasFailed.value = false
      try {
        await ownStatuses.attempt(
          () => saveOwnStatuses(names),
          now => String(now) === String(names),
        )
        ownStatuses.become(names)
        if (chosen.value === names) chosen.value = undefined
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

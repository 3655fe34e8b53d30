import { computed, watch } from 'vue'
import { type PartyRelation, relationTo } from '#core/parties/relation.ts'
import { isCheckinOpen, isPast, timingLabel } from '#core/parties/timing.ts'
import { useClock } from '#ui/useClock.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { galleryOf, partyOf, storiesOf } from '../own-parties.ts'

/**
 * The one party of its page, and what the caller is to it. Whoever opened the page may have `known` that already: it
 * counts until the party itself says something.
 */
export function useParty(id: number, known?: PartyRelation) {
  const own = partyOf(id)
  const { value: party, error, isLoading, read } = own
  const now = useClock()
  // Whoever opens the page wants to know how it is now.
  own.expire()
  useCurrent(
    [own],
    computed(() => id > 0),
  )

  const timing = computed(() => {
    const shown = party.value ?? {}
    return {
      isPast: isPast(shown, now.value),
      isCheckinOpen: isCheckinOpen(shown, now.value),
      label: timingLabel(shown, now.value),
    }
  })
  // Nobody says so when a guest comes.
  watch(now, () => party.value?.is_host && timing.value.isCheckinOpen && own.refresh())

  // What people show of it: stories while it is on, a gallery for those who were there.
  const stories = storiesOf(id)
  const gallery = galleryOf(id)
  const hasGallery = computed(
    () => timing.value.isPast && !!(party.value?.is_host || party.value?.is_approved_guest),
  )
  useCurrent(
    [stories],
    computed(() => !!party.value),
  )
  useCurrent([gallery], hasGallery)

  return {
    id,
    party,
    state: computed(() => {
      if (party.value) return 'ready'
      if (party.value === null || id <= 0) return 'missing'
      return error.value && !isLoading.value ? 'failed' : 'loading'
    }),
    timing,
    relation: computed(() => (party.value ? relationTo(party.value, known) : null)),
    read,
    expire: own.expire,
    stories,
    gallery,
    hasGallery,
  }
}
export type PartyOnPage = ReturnType<typeof useParty>

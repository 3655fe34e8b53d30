import { computed } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { readingsById } from '#core/page/reading.ts'
import { fetchPerson } from '#core/person/api.ts'
import { useCurrent } from '#ui/useCurrent.ts'

export type PersonState = 'loading' | 'ready' | 'failed' | 'missing'

/** Public profiles. */
const personOf = readingsById(fetchPerson)

/** Somebody's public profile for the screen that shows it. */
export function usePerson(profileSecureId: string) {
  const its = personOf(profileSecureId)
  const { value: known, error, read, expire, change } = its
  // Nobody tells when a profile changes, not even one's own: what is known shows until the answer comes.
  expire()
  useCurrent([its])
  const state = computed<PersonState>(() => {
    // An empty reply arrives as an empty record.
    if (known.value) return Object.keys(known.value).length ? 'ready' : 'missing'
    if (known.value === null) return 'missing'
    if (!error.value) return 'loading'
    // Trying again brings nobody back who has left.
    return (error.value as ApiErrorShape).status === 404 ? 'missing' : 'failed'
  })
  return { person: computed(() => known.value ?? null), state, read, expire, change }
}

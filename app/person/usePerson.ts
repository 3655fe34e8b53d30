import { ref, shallowRef } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { PublicProfile } from '#core/records/people.ts'
import { fetchPerson } from './api.ts'

export type PersonState = 'loading' | 'ready' | 'failed' | 'missing'

/** An empty reply arrives as an empty record. */
const isSomebody = (found: PublicProfile | null) => !!found && Object.keys(found).length > 0

/** Somebody's public profile for the screen that shows it. */
export function usePerson(profileSecureId: string) {
  const person = shallowRef<PublicProfile | null>(null)
  const state = ref<PersonState>('loading')

  async function load() {
    state.value = 'loading'
    try {
      const found = await fetchPerson(profileSecureId)
      person.value = found
      state.value = isSomebody(found) ? 'ready' : 'missing'
    } catch (error) {
      console.error('[ProfileDetail] load failed:', error)
      // Trying again brings nobody back who has left.
      state.value = (error as ApiErrorShape).status === 404 ? 'missing' : 'failed'
    }
  }

  /** Reads again what is shown. Without an answer, it stays as it is. */
  async function refresh() {
    const found = await fetchPerson(profileSecureId).catch(() => null)
    if (isSomebody(found)) person.value = found
  }
  return { person, state, load, refresh }
}

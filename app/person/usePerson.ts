import { ref, shallowRef } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { PublicProfile } from '#core/records/people.ts'
import { loadPerson } from './requests.ts'

export type PersonState = 'loading' | 'ready' | 'failed' | 'missing'

/** Somebody's public profile for the screen that shows it. */
export function usePerson(profileSecureId: string) {
  const person = shallowRef<PublicProfile | null>(null)
  const state = ref<PersonState>('loading')

  async function load() {
    state.value = 'loading'
    try {
      const found = await loadPerson(profileSecureId)
      person.value = found
      // An empty reply arrives as an empty record.
      state.value = found && Object.keys(found).length ? 'ready' : 'missing'
    } catch (error) {
      console.error('[ProfileDetail] load failed:', error)
      // Trying again brings nobody back who has left.
      state.value = (error as ApiErrorShape).status === 404 ? 'missing' : 'failed'
    }
  }
  return { person, state, load }
}

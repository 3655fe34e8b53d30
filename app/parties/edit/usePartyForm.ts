import { ref, shallowRef, watch } from 'vue'
import { isDecided } from '#core/errors/unclear.ts'
import { changesIn } from '#core/page/party-draft.ts'
import type { Party } from '#core/records/parties.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { fetchParty } from '../page/api.ts'
import { useSay } from '../page/say.ts'
import type { KeptDraft } from './draft.ts'
import { emptyForm, formOf } from './form.ts'

/** The form of a party, or with 0 of a new one. Whatever its host changes is kept on the device at once. */
export function usePartyForm(party: number, draft: KeptDraft) {
  const { say } = useSay()
  const isLeft = useIsLeft()
  const form = ref(emptyForm())
  /** Nothing is typed before the party is there: it would be lost, or saved over it. */
  const state = ref<'loading' | 'ready' | 'failed' | 'missing'>('loading')
  /** The form has what its host wrote another time. */
  const isRecalled = ref(false)
  /** As the server has it. */
  const saved = shallowRef<Party>()
  let before = emptyForm()

  async function read(): Promise<'ready' | 'failed' | 'missing'> {
    before = emptyForm()
    if (!party) return 'ready'
    try {
      const found = await fetchParty(party)
      if (!found || found.is_host === false) return 'missing'
      saved.value = found
      before = formOf(found)
      return 'ready'
    } catch (error) {
      if (!isLeft()) say('Failed to load party data', 'error')
      return isDecided(error) ? 'missing' : 'failed'
    }
  }
  async function load() {
    state.value = 'loading'
    const outcome = await read()
    const { changes } = draft.read()
    form.value = { ...structuredClone(before), ...changes }
    isRecalled.value = Object.keys(changes).length > 0
    state.value = outcome
  }
  watch(
    form,
    now => {
      if (state.value === 'ready') draft.keep({ changes: changesIn(now, before) })
    },
    { deep: true },
  )

  return {
    form,
    state,
    isRecalled,
    saved,
    load,
    startOver() {
      form.value = structuredClone(before)
      isRecalled.value = false
    },
  }
}

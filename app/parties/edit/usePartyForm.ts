import { computed, ref, watch } from 'vue'
import { changesIn } from '#core/parties/own-edit.ts'
import type { Party } from '#core/records/parties.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { partyOf } from '../own-parties.ts'
import { useSay } from '../page/say.ts'
import type { KeptDraft } from './draft.ts'
import { emptyForm, formOf } from './form.ts'

/** The form of a party, or with 0 of a new one. Whatever its host changes is kept on the device at once. */
export function usePartyForm(party: number, draft: KeptDraft) {
  const { say } = useSay()
  const own = partyOf(party)
  const form = ref(emptyForm())
  /** Nothing is typed before the party is there: it would be lost, or saved over it. */
  const isFilled = ref(false)
  /** The form has what its host wrote another time. */
  const isRecalled = ref(false)
  let before = emptyForm()

  function fill(found?: Party) {
    before = found ? formOf(found) : emptyForm()
    const { changes } = draft.read()
    form.value = { ...structuredClone(before), ...changes }
    isRecalled.value = Object.keys(changes).length > 0
    isFilled.value = true
  }
  async function load() {
    isFilled.value = false
    if (!party) fill()
    else if (!(await own.read())) say('Failed to load party data', 'error')
  }
  // What is read later changes nothing under the host's hands.
  watch(own.value, found => found?.is_host && !isFilled.value && fill(found), { flush: 'sync' })
  if (party) useCurrent([own])
  watch(
    form,
    now => {
      if (isFilled.value) draft.keep({ changes: changesIn(now, before) })
    },
    { deep: true },
  )

  return {
    form,
    state: computed(() => {
      if (isFilled.value) return 'ready'
      if (own.isLoading.value) return 'loading'
      return own.error.value ? 'failed' : 'missing'
    }),
    isRecalled,
    /** As the server has it. */
    saved: own.value,
    load,
    /** What its host has edited. */
    changes: () => changesIn(form.value, before),
    startOver() {
      form.value = structuredClone(before)
      isRecalled.value = false
    },
  }
}

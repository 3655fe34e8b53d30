import { computed, ref } from 'vue'
import { findOwnParty, makeParty, saveChanges } from '#core/parties/own-edit.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import { within } from '#core/time/within.ts'
import { useGeolocation } from '../../native/geolocation.ts'
import { useHaptics } from '../../native/haptics.ts'
import { shallowPersonal } from '../../session/personal.ts'
import { sameSession } from '../../session/same-session.ts'
import { refusedGate, useFeatureGates } from '../../trust/useFeatureGates.ts'
import { useSay } from '../page/say.ts'
import type { KeptDraft } from './draft.ts'
import {
  type ConfirmedLocation,
  type Fault,
  faultsIn,
  formOf,
  locationAt,
  type PartyForm,
  requestOf,
} from './form.ts'
import { refusalOf } from './refusal.ts'
import type { ChosenPhotos } from './useChosenPhotos.ts'

/** Milliseconds: how long a line stays that asks for something, and how long a host waits for their position or a form. */
const LONGER = 5000
const FIX = 5000
const PATIENCE = 4000

const NOWHERE = 'Location is required. Please select an address or enable location access.'

type Phase = 'saving' | 'uploading'
/** What is under way, by the party's id; a new one's is 0. It goes on when the screen is left. */
const working = shallowPersonal<Record<number, Phase | undefined>>(() => ({}))

/** Saves a party, or with 0 a new one. */
export function useSaving(party: number, draft: KeptDraft, photos: ChosenPhotos) {
  const { tap, notification } = useHaptics()
  const { say, sayFailed } = useSay()
  const gates = useFeatureGates()
  const isMine = sameSession()
  /** The closed feature that the host is told about. */
  const gate = ref<GatedFeature | null>(null)
  /** What keeps the form from being sent. */
  const faults = ref<Fault[]>([])
  const phase = computed(() => working.value[party])
  const begin = (next?: Phase) => {
    working.value = { ...working.value, [party]: next }
  }

  async function positionHere(): Promise<ConfirmedLocation | undefined> {
    const here = await useGeolocation().getCurrentPosition({ timeout: FIX })
    return here && locationAt(here.lat, here.lng)
  }

  /** The server has it. Should the app end now, its photos wait for it, or the draft tells of both. */
  async function finish(id: number | undefined) {
    void notification('success')
    say(party ? 'Party updated!' : 'Party created!', 'success')
    const handed = await photos.handTo(id)
    draft.drop()
    return handed
  }
  async function upload(handed: Awaited<ReturnType<typeof finish>>) {
    if (await photos.send(handed)) say('Some photos failed to upload', 'warning', LONGER)
  }

  async function send(form: PartyForm, changes: Partial<PartyForm>): Promise<boolean> {
    const location = form.location ?? (await positionHere())
    // Whoever has signed in meanwhile doesn't host it.
    if (!isMine()) return false
    if (!location) {
      faults.value = [{ field: 'search', text: NOWHERE }]
      say(NOWHERE, 'error')
      return false
    }
    if (party)
      await saveChanges(party, now => {
        const merged = { ...formOf(now), ...changes }
        return requestOf(merged, merged.location ?? location)
      })
    const id = party || (await makeParty(requestOf(form, location), draft))
    // The draft tells its host the next time.
    if (!isMine()) return false
    if (photos.photos.value.length) begin('uploading')
    await upload(await finish(id))
    return isMine()
  }

  return {
    gate,
    faults,
    phase,
    /** Somebody types: what they have put right needs no line any more. */
    recheck(form: PartyForm) {
      const left = new Set(faultsIn(form).map(({ field }) => field))
      faults.value = faults.value.filter(({ field }) => left.has(field))
    },
    /** A new party that was sent without an answer may be there: nobody is to write it anew. */
    async settle() {
      const { sent } = draft.read()
      if (party || !sent || phase.value) return
      const id = await within(
        PATIENCE,
        findOwnParty(sent).catch(() => undefined),
      )
      if (!id || !isMine()) return
      await photos.recall()
      void upload(await finish(id))
    },
    /** `changes`: what its host has edited. Tells whether it is saved. */
    async save(form: PartyForm, changes: Partial<PartyForm>): Promise<boolean> {
      if (phase.value) return false
      if (gates.loaded.value && !gates.canHostParty.value) {
        gate.value = 'host_party'
        return false
      }
      faults.value = faultsIn(form, Date.now(), changes)
      if (faults.value[0]) {
        say(faults.value[0].text, 'error')
        return false
      }
      begin('saving')
      void tap()
      try {
        return await send(form, changes)
      } catch (error) {
        gate.value = refusedGate(error, 'host_party')
        if (gate.value || !isMine()) return false
        void notification('error')
        sayFailed(error, party ? 'Failed to update party' : 'Failed to create party', refusalOf)
        return false
      } finally {
        if (isMine()) begin()
      }
    },
  }
}
export type Saving = ReturnType<typeof useSaving>

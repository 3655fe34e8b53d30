import { ref, shallowRef } from 'vue'
import { unclearOr } from '#core/errors/unclear.ts'
import { fetchInterests, saveInterests, saveOwnProfile } from '#core/profile/api.ts'
import { changedFields } from '#core/settings/changed-fields.ts'
import { within } from '#core/time/within.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { sameSession } from '../../session/same-session.ts'
import { useProfile } from '../../session/useProfile.ts'
import { useFeatureGates } from '../../trust/useFeatureGates.ts'
import type { GateVisit } from '../useGateVisit.ts'
import { changesOf, formOf, type ProfileForm } from './form.ts'

/** Milliseconds to wait for the list of interests where the profile has one, too. */
const PATIENCE = 2000

export function useProfileEditor({ address }: Pick<GateVisit, 'address'>) {
  const { show } = useToast()
  const { tap, notification } = useHaptics()
  const { profile, invalidateCache } = useProfile()
  const isMine = sameSession()

  const isOpen = ref(false)
  const isOpening = ref(false)
  const isSaving = ref(false)
  const form = ref<ProfileForm>({})
  const interests = shallowRef<string[]>([])
  /** What the list was at first; nothing if nobody could tell. */
  let before: string[] | undefined
  let profileBefore: ReturnType<typeof changesOf> = {}

  async function open() {
    // A form that wasn't filled from a profile would empty it.
    if (!profile.value || isOpening.value || isOpen.value) return
    void tap()
    const { value: here } = address
    isOpening.value = true
    const { interests: known } = profile.value
    const reading = fetchInterests().then(
      lists => lists?.interests ?? [],
      () => known,
    )
    before = (await (known ? within(PATIENCE, reading) : reading)) ?? known
    isOpening.value = false
    if (!isMine() || !profile.value || address.value !== here) return
    form.value = formOf(profile.value)
    profileBefore = changesOf(form.value)
    interests.value = [...(before ?? [])]
    isOpen.value = true
  }

  async function save() {
    if (isSaving.value) return
    isSaving.value = true
    void tap()
    const sent = changesOf(form.value)
    const changes = changedFields(sent, profileBefore)
    // A list that nobody has touched may be one that could not be read, or that has changed on another device.
    const isTouched = JSON.stringify(interests.value) !== JSON.stringify(before ?? [])
    const list = isTouched ? { interests: interests.value } : {}
    const outcomes = await Promise.allSettled([
      saveOwnProfile(changes),
      list.interests && saveInterests(list),
    ])
    isSaving.value = false
    if (!isMine()) return
    const failed = outcomes.find(outcome => outcome.status === 'rejected')
    if (failed) {
      void notification('error')
      show(unclearOr(failed.reason, 'Could not save changes. Please try again.'), 'error')
      return
    }
    invalidateCache({ ...changes, ...list })
    void useFeatureGates().renew()
    profileBefore = sent
    before = list.interests ?? before
    // Whoever has gone on typing goes on.
    const isSame = JSON.stringify(changesOf(form.value)) === JSON.stringify(sent)
    isOpen.value = !isSame || (!!list.interests && interests.value !== list.interests)
    void notification('success')
    show('Profile updated', 'success')
  }

  return { isOpen, isOpening, isSaving, form, interests, open, save }
}
export type ProfileEditor = ReturnType<typeof useProfileEditor>

import { shortText } from '#core/errors/short-text.ts'
import { reading } from '#core/page/reading.ts'
import { fetchOwnProfile, type ProfileChanges, saveInterests, sendOwnProfile } from '#core/profile/api.ts'
import { changedFields } from '#core/settings/changed-fields.ts'
import { useToast } from '#ui/useToast.ts'
import { failureText, forms } from '#web/settings/ask.ts'
import { tellProfileChanged, updateCompleteness } from '../changed.ts'
import { type InterestList, state } from '../state.ts'
import { profileOf } from './form.ts'
import { addInterest, listsOf, loadInterests, savedInterests } from './interests.ts'

const SAVED = 'Profile updated successfully!'
/** Milliseconds that the page says so. */
const PRAISE = 3000

function fail(text: string) {
  state.profileError = text
  useToast().show(text, 'error')
}

/** Each field that was refused has an entry with its own words. */
function wordsOf(detail: unknown) {
  return Array.isArray(detail) ? detail.map(entry => entry?.msg ?? '').join(' ') : detail
}

/** Whether it was taken; a session that is over leads to the sign-in. */
async function taken(saving: Promise<unknown>, refusal: (error: unknown) => string) {
  try {
    await saving
    return true
  } catch (error) {
    const text = failureText(error, refusal(error))
    if (text) fail(text)
    return false
  }
}

/** Tells what came of a change whose answer was lost. */
const ownProfile = reading(fetchOwnProfile)
const saveFields = (changes: ProfileChanges) =>
  taken(
    ownProfile.attempt(
      () => sendOwnProfile(changes, forms),
      now => !Object.keys(changedFields(changes, now ?? {})).length,
    ),
    error => shortText(wordsOf(Object(error).detail), 'Failed to save profile'),
  )
/** Sends those lists that were changed here. */
function saveLists(lists: ReturnType<typeof listsOf>) {
  const changesOf = (known = listsOf({})) =>
    Object.fromEntries(
      Object.entries(lists).filter(
        ([type, list]) => JSON.stringify(list) !== JSON.stringify(known[type as InterestList]),
      ),
    )
  const changes = changesOf(savedInterests.value.value)
  return taken(
    savedInterests.attempt(
      () => saveInterests(changes, forms),
      now => !Object.keys(changes).some(type => type in changesOf(now)),
    ),
    () => 'Failed to save interests',
  )
}

let praise: ReturnType<typeof setTimeout> | undefined

export async function saveProfile() {
  if (state.profileSaving || !state.isFilled) return
  state.profileSaving = true
  state.profileError = state.profileSuccess = ''
  // A word that stands in the input was meant to be one of them.
  if (state.showAddInterest) addInterest(state.showAddInterest)
  const sent = { ...state.profileForm }
  const changes = changedFields(profileOf(sent), profileOf(state.snapshot))
  try {
    if (!(await saveFields(changes))) return
    // Lists that could not be read can't have been changed here either, and empty ones would wipe them.
    if (!savedInterests.value.value) await loadInterests()
    if (state.interestsEdited) {
      const lists = listsOf(state.userInterests)
      if (!(await saveLists(lists))) return
      savedInterests.become(lists)
      state.interestsEdited = JSON.stringify(lists) !== JSON.stringify(listsOf(state.userInterests))
    }
    state.profileSuccess = SAVED
    state.snapshot = sent
    tellProfileChanged()
    await updateCompleteness()
    useToast().show(SAVED, 'success')
    clearTimeout(praise)
    praise = setTimeout(() => {
      state.profileSuccess = ''
    }, PRAISE)
  } finally {
    state.profileSaving = false
  }
}

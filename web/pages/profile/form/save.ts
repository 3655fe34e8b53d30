import { shortText } from '#core/errors/short-text.ts'
import { changedFields } from '#core/settings/changed-fields.ts'
import { useToast } from '#ui/useToast.ts'
import { storedToken } from '#web/session/tokens.ts'
import { goToSignIn } from '#web/settings/ask.ts'
import { sendInterests, sendProfile } from '../api.ts'
import { tellProfileChanged, updateCompleteness } from '../changed.ts'
import { state } from '../state.ts'
import { profileOf } from './form.ts'
import { addInterest, listsOf, loadInterests } from './interests.ts'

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
async function taken(
  request: Promise<Response>,
  refused: string,
  read: (detail: unknown) => unknown = detail => detail,
) {
  const token = storedToken()
  const began = Date.now()
  const reply = await request
  if (reply.ok) return true
  if (reply.status === 401) {
    goToSignIn(token, began)
    return false
  }
  const body: { detail?: unknown } | null = await reply.json().catch(() => null)
  fail(shortText(read(body?.detail), refused))
  return false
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
    if (!(await taken(sendProfile(changes), 'Failed to save profile', wordsOf))) return
    // Lists that could not be read can't have been changed here either, and empty ones would wipe them.
    if (!state.interestsKnown) await loadInterests()
    if (state.interestsEdited) {
      const lists = listsOf(state.userInterests)
      if (!(await taken(sendInterests(lists), 'Failed to save interests'))) return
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
  } catch {
    fail('Network error. Please try again.')
  } finally {
    state.profileSaving = false
  }
}

import { shallowReactive } from 'vue'
import { useToast } from '#ui/useToast.ts'
import { fetchIsShown, saveIsShown } from './api.ts'

const initial = () => ({
  /** Somebody is signed in, who can choose. */
  isOffered: false,
  isShown: false,
})
export const privacy = shallowReactive(initial())

/** Changes so far, and what the backend is known to have. */
let changes = 0
let saved = false

/** For tests. */
export function resetPrivacy() {
  changes = 0
  saved = false
  Object.assign(privacy, initial())
}

export async function offerPrivacy() {
  // Visitors are welcome here: nobody is sent to the sign-in.
  if (!(await window.ProfileCache?.getProfile({ skipAuthRedirect: true }))) return
  privacy.isOffered = true
  const isShown = await fetchIsShown().catch(() => undefined)
  if (isShown === undefined) return
  saved = isShown
  // Unless they were quicker.
  if (!changes) privacy.isShown = isShown
}

export async function changePrivacy(isShown: boolean) {
  const change = ++changes
  privacy.isShown = isShown
  try {
    await saveIsShown(isShown)
    saved = isShown
    useToast().show(
      isShown ? 'You will appear on the leaderboard' : 'You are now hidden from the leaderboard',
      'success',
    )
  } catch {
    useToast().show('Failed to save preference', 'error')
    if (change === changes) privacy.isShown = saved
  }
}

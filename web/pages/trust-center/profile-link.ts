/*
 * Copies the address of the person's own profile, made of this site's origin and their secure id,
 * and tells the outcome in a toast.
 */
import { useToast } from '#ui/useToast.ts'
import { copyText } from '#web/frame/copy-text.ts'
import { state } from './state.ts'

export async function copyProfileLink() {
  const { show, showOnce } = useToast()
  const { profileSecureId } = state.own
  // An absent or empty id ends here, so that no link ending in `undefined` gets copied.
  if (!profileSecureId) return show('Profile link not available', 'error')
  try {
    await copyText(`${location.origin}/profile/${profileSecureId}`)
    showOnce('Profile link copied!', 'success', 2000)
  } catch {
    show('Could not copy link. Please try again.', 'error')
  }
}

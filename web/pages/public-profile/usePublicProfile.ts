/*
 * Holds the state of somebody's public profile page and the actions on it. `start` first makes
 * sure that the visitor is signed in, then loads the person whose id is in the address; it is
 * handed back and not run here. It ends in a profile, `notFound` or `errorMsg`, except when the
 * way to the sign-in has begun: then `loading` stays on.
 */
import { computed, ref, shallowRef } from 'vue'
import { fetchPerson } from '#core/person/api.ts'
import type { PublicProfile } from '#core/records/people.ts'
import { useToast } from '#ui/useToast.ts'
import { copyText } from '#web/frame/copy-text.ts'
import { goTo } from '#web/navigation/go-to.ts'
import { secureIdIn } from './person.ts'

/** Characters of an error that the page still shows. */
const LIMIT = 120
/** What the shared module says then. */
const SIGN_IN = 'Authentication required'
const FAILED = 'Something went wrong loading this profile.'

export function usePublicProfile() {
  const { show, showOnce } = useToast()
  const loading = ref(true)
  const notFound = ref(false)
  const errorMsg = ref('')
  const profile = shallowRef<PublicProfile>()
  const profileSecureId = secureIdIn(location.pathname)
  const currentUserId = ref<number>()

  // False until both ids are known. An id that is no number becomes NaN, which also counts as
  // unknown.
  const isOwnProfile = computed(
    () => !!profile.value && !!currentUserId.value && Number(profile.value.user_id) === currentUserId.value,
  )

  async function start() {
    loading.value = true
    errorMsg.value = ''
    // An address without an id is settled here, without asking the service.
    if (!profileSecureId) {
      notFound.value = true
      loading.value = false
      return
    }
    try {
      const me = await window.ProfileCache?.ensureAuthenticated()
      if (!me) {
        // Otherwise, the way to the sign-in has begun.
        if (window.ProfileCache?._redirecting) return
        errorMsg.value = FAILED
        loading.value = false
        return
      }
      // Accepts either spelling of the field.
      currentUserId.value = Number(me.user_id ?? (me as { UserId?: number }).UserId)
    } catch (error) {
      console.error('[PublicProfile] Auth check failed:', error)
      errorMsg.value = 'Authentication failed. Please try logging in again.'
      loading.value = false
      return
    }
    await loadProfile(profileSecureId)
  }

  async function loadProfile(id: string) {
    loading.value = true
    notFound.value = false
    errorMsg.value = ''
    try {
      // An empty answer becomes undefined, the same as before loading.
      profile.value = (await fetchPerson(id)) ?? undefined
    } catch (error) {
      console.error('[PublicProfile] Load error:', error)
      // Anything can be thrown, so the message is used only if it is a text.
      const { message } = Object(error) as Partial<Error>
      const words = typeof message === 'string' ? message : ''
      // Either the message or the status may tell that there is no such person.
      if (/404|not found/i.test(words) || (error as { status?: number } | null)?.status === 404)
        notFound.value = true
      // The shared module is leading to the sign-in: the page goes on loading.
      else if (words === SIGN_IN) return
      else errorMsg.value = words && words.length <= LIMIT ? words : FAILED
    }
    loading.value = false
  }

  function sendMessage() {
    // Nobody can write to themselves, so the page says so and stays.
    if (isOwnProfile.value) return showOnce("That's your own profile.", 'info')
    goTo('messages', { with: profileSecureId })
  }

  async function copyLink() {
    // Built from the id, so a page opened as `/profile/view/{id}/` is shared by its short address.
    const link = `${location.origin}/profile/${profileSecureId}`
    try {
      await copyText(link)
      showOnce('Profile link copied!', 'success')
    } catch {
      show('Failed to copy link', 'error')
    }
  }

  return {
    loading,
    notFound,
    errorMsg,
    profile,
    profileSecureId,
    isOwnProfile,
    start,
    sendMessage,
    copyLink,
    goHome: () => goTo('home'),
  }
}

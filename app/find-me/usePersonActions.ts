/*
 * Keeps track of the person selected on the map and of the sheets about them, and leads on to
 * their chat, a game or their profile. Opening a chat needs a request first, so openingChat marks
 * whom it is for, and clearing or replacing it calls the navigation off.
 */
import { ref, shallowRef } from 'vue'
import { useRouter } from 'vue-router'
import { fetchPerson } from '#core/person/api.ts'
import type { FindMeUser } from '#core/records/find-me.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'

/** What can be done with somebody on the map. */
export function usePersonActions() {
  const router = useRouter()
  const toast = useToast()
  const isLeft = useIsLeft()
  const { impact } = useHaptics()
  const selectedUser = shallowRef<FindMeUser | null>(null)
  const isPersonOpen = ref(false)
  const isPickerOpen = ref(false)
  /** Whose chat is being opened. Whoever does something else meanwhile stays here. */
  const openingChat = shallowRef<FindMeUser | null>(null)

  function open(user: FindMeUser) {
    openingChat.value = null
    selectedUser.value = user
    isPersonOpen.value = true
  }

  async function message() {
    void impact('medium')
    const user = selectedUser.value
    // The row may lack the id, and without it there is nobody to fetch.
    if (!user?.profile_secure_id) return
    isPersonOpen.value = false
    openingChat.value = user
    // A failed request becomes null and ends in the same message as an answer without a user_id.
    const person = await fetchPerson(user.profile_secure_id).catch(() => null)
    // Compares the row object itself: if Ann was asked for and Ben opened meanwhile, openingChat
    // is null and Ann's answer is dropped.
    if (isLeft() || openingChat.value !== user) return
    openingChat.value = null
    if (!person?.user_id) return toast.show('Could not open chat. Please try again.', 'error')
    await router.push({
      name: 'chat',
      params: { otherUserId: String(person.user_id), profileSecureId: user.profile_secure_id },
      query: { name: person.nick_name || '', avatar: person.primary_photo_url || '' },
    })
  }
  function play() {
    void impact('medium')
    if (selectedUser.value?.profile_secure_id) isPickerOpen.value = true
  }
  function viewProfile() {
    void impact('medium')
    const profileSecureId = selectedUser.value?.profile_secure_id
    if (!profileSecureId) return
    isPersonOpen.value = false
    void router.push({ name: 'profile-detail', params: { profileSecureId } })
  }

  return {
    selectedUser,
    isPersonOpen,
    isPickerOpen,
    openingChat,
    open,
    stayHere() {
      openingChat.value = null
    },
    message,
    play,
    viewProfile,
    /** By now, somebody else may be looked at. */
    onInvited(user: FindMeUser) {
      // An invite to Ann leaves the sheet open if it shows Ben by now.
      if (user === selectedUser.value) isPersonOpen.value = false
    },
  }
}

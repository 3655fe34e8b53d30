import { useRouter } from 'vue-router'
import { fetchPerson } from '#core/person/api.ts'
import { STEPS_MISSING } from '#core/trust/gates.ts'
import { useLater } from '#ui/useLater.ts'
import { useToast } from '#ui/useToast.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import { conversations } from './own-conversations.ts'

/** Milliseconds, so that the notice doesn't come with the screen's own movement. */
const SETTLE = 300

/** What the address asks of the list when somebody arrives: to open a chat, or to take up what a gate interrupted. */
export function useArrival() {
  const router = useRouter()
  const toast = useToast()
  const later = useLater()
  /** A screen that lies over the list may carry the same words, meant for itself. */
  const queryOf = (name: 'start' | 'resumeAction') => {
    const route = router.currentRoute.value
    const word = route.name === 'inbox' || route.name === 'messages' ? route.query[name] : undefined
    return typeof word === 'string' ? word : ''
  }

  interface Other {
    id: number
    name?: string
    avatar?: string | null
    existing?: '1'
  }
  async function find(profileSecureId: string): Promise<Other | null> {
    await conversations.refresh()
    const known = conversations.value.value?.find(
      ({ other_profile_secure_id }) => other_profile_secure_id === profileSecureId,
    )
    if (known)
      return {
        id: known.other_user_id,
        name: known.other_user_name,
        avatar: known.other_user_avatar,
        existing: '1',
      }
    const person = await fetchPerson(profileSecureId).catch(() => null)
    return person?.user_id
      ? { id: person.user_id, name: person.nick_name, avatar: person.primary_photo_url }
      : null
  }

  let isOpening = false
  /** Opens the chat with the person whom the address names. The way back leads past the list. */
  async function openStart() {
    const start = queryOf('start')
    if (!start || isOpening) return
    isOpening = true
    const other = await find(start)
    isOpening = false
    // Somebody who has gone on meanwhile isn't called back.
    if (queryOf('start') !== start) return
    if (!other) return toast.show('Could not open chat. Please try again.', 'error')
    const { id, name, avatar, existing } = other
    await router.replace({
      name: 'chat',
      params: { otherUserId: id, profileSecureId: start },
      query: { name: name ?? '', avatar: avatar ?? '', existing },
    })
  }

  async function resume() {
    const action = queryOf('resumeAction')
    if (!action) return
    const { path, query } = router.currentRoute.value
    const { resumeAction: _, ...rest } = query
    await router.replace({ path, query: rest })
    const { refresh, canMessage } = useFeatureGates()
    await refresh(true)
    later(() => {
      if (action !== 'message') toast.show('Verification complete!', 'success')
      else if (canMessage.value) toast.show('Verified! You can now send messages.', 'success')
      else toast.show(STEPS_MISSING, 'info')
    }, SETTLE)
  }

  return {
    openStart,
    start: () => queryOf('start'),
    async arrive() {
      await openStart()
      await resume()
    },
  }
}

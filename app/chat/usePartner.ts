import { onScopeDispose, reactive } from 'vue'
import { fetchPresence } from '#core/chat/api.ts'
import { fetchPerson } from '#core/person/api.ts'
import { listen } from '#core/realtime/listen.ts'
import type { PresenceStatus } from '#core/records/discovery.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { photoAddress } from '../person/photo-address.ts'
import { useSocket } from '../realtime/useSocket.ts'

/** The other person of an open chat, as its header shows them. */
export interface ChatPartner {
  name: string
  /** A full address, or empty. */
  avatar: string
  online: boolean
  inCall: boolean
  lastSeen: string | null
  userId: number | null
  /** Names them to all but the chat itself. Where the address doesn't tell it, their messages do. */
  secureId: string
}

interface Known {
  otherUserId: string
  profileSecureId: string
  name?: string
  avatar?: string
}

export function usePartner({ otherUserId, profileSecureId, name = '', avatar = '' }: Known) {
  const isLeft = useIsLeft()
  const partner = reactive<ChatPartner>({
    name,
    avatar: photoAddress(avatar) ?? '',
    online: false,
    inCall: false,
    lastSeen: null,
    userId: Number.parseInt(otherUserId, 10) || null,
    secureId: profileSecureId,
  })

  let isAsking = false
  let isKnown = false
  /** Fills in what the screen before didn't know. `writtenBy` is the secure id in their latest message. */
  async function fillIn(writtenBy = '') {
    partner.secureId ||= writtenBy
    if (isAsking || isKnown || !partner.secureId || (partner.name && partner.avatar)) return
    isAsking = true
    try {
      const person = await fetchPerson(partner.secureId)
      partner.name ||= person?.nick_name || 'User'
      partner.avatar ||= photoAddress(person?.primary_photo_url) ?? ''
      isKnown = true
    } catch {
      // The next reload tries again.
    }
    isAsking = false
  }

  function setPresence({ online, status, last_seen }: PresenceStatus) {
    partner.online = !!online || status === 'online'
    partner.inCall = status === 'in_call'
    if (last_seen) partner.lastSeen = last_seen
  }
  /** `isFresh`: what was known of the last visit no longer counts. */
  async function askPresence(isFresh = false) {
    const presence = await fetchPresence(otherUserId).catch(() => null)
    if (!presence || isLeft()) return
    if (isFresh) partner.lastSeen = null
    setPresence(presence)
  }

  onScopeDispose(
    listen(useSocket(), {
      connect: () => askPresence(),
      user_status_changed(change) {
        if (Number(change.user_id) === partner.userId) setPresence(change)
      },
    }),
  )
  void fillIn()

  return { partner, fillIn, askPresence }
}

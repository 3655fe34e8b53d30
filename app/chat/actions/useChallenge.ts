/*
 * Sends a game invite to the chat partner, accepts invites that stand in the thread, and rereads
 * the thread when one of them is cancelled or declined. Sending goes through a sheet whose open
 * and busy flags are shared with the caller. Accepting works on the thread's own message object,
 * marks it at once and takes the mark back if the request fails. The window events lead to a
 * reload only when the thread holds the invite they name.
 */
import { ref } from 'vue'
import { useRouter } from 'vue-router'
import { challengeOf } from '#core/chat/challenge.ts'
import { failureText } from '#core/errors/unclear.ts'
import type { GameCatalogEntry } from '#core/globals/games.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import type { GameInviteNotice } from '#core/records/games.ts'
import { useToast } from '#ui/useToast.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useGames } from '../../games/useGames.ts'
import { useHaptics } from '../../native/haptics.ts'
import { sameSession } from '../../session/same-session.ts'
import type { Thread } from '../thread/useThread.ts'
import type { ChatPartner } from '../usePartner.ts'

/** Games against the other person of the chat. `reload` reads the thread anew. */
export function useChallenge(partner: Pick<ChatPartner, 'secureId'>, thread: Thread, reload: () => unknown) {
  const router = useRouter()
  const toast = useToast()
  const haptics = useHaptics()
  const { sendInvite, acceptInvite } = useGames()
  const isOpen = ref(false)
  const isSending = ref(false)

  function open() {
    void haptics.tap()
    isOpen.value = true
  }

  async function challenge({ id, label }: GameCatalogEntry) {
    if (isSending.value) return
    isSending.value = true
    try {
      await sendInvite({ invited_profile_secure_id: partner.secureId, game_name: id, via_chat: true })
      isOpen.value = false
      void haptics.notification('success')
      toast.show(`🎮 Challenge sent — ${label}!`, 'success')
      reload()
    } catch (error) {
      toast.show(failureText(error, 'Could not send the challenge'), 'error')
    } finally {
      isSending.value = false
    }
  }

  async function accept({ id }: ChatMessage) {
    const message = thread.find(id)
    // The fallback object covers both an id that the thread doesn't hold and a message without a
    // challenge; either way invite_id is undefined and the next line returns.
    const { invite_id } = (message && challengeOf(message)) ?? {}
    if (!message || !invite_id || message._gameAccepted) return
    // Set before the request, so a second tap during the wait stops at the check above. The catch
    // block clears it, which makes another try possible.
    message._gameAccepted = true
    void haptics.impact('medium')
    // Taken before the await, because isSame() has to compare with the session in which the invite
    // was accepted, not the one present when the answer arrives.
    const isSame = sameSession()
    try {
      const { match_id, game } = await acceptInvite(invite_id)
      // The other one waits there, also for whoever has left the chat meanwhile.
      if (match_id && game && isSame())
        void router.push({ name: 'game-player', params: { gameId: game }, query: { match: match_id } })
    } catch (error) {
      message._gameAccepted = false
      if ((error as ApiErrorShape).status === 404) {
        message.game_invite_status = 'expired'
        toast.show('This game invite is no longer available', 'info')
      } else toast.show(failureText(error, 'Invite is no longer available'), 'error')
    }
  }

  // Answered in the banner above the chat, or by the other person.
  const showOutcome = ({ detail }: CustomEvent<GameInviteNotice>) => {
    // Both ids are compared as text, so 12 matches '12'. A message without an invite gives '' and
    // a notice without an id gives 'undefined', which don't match each other.
    const isHere = thread.messages.value.some(
      message => String(challengeOf(message)?.invite_id ?? '') === String(detail?.id),
    )
    if (isHere) void reload()
  }
  useWindowEvent('games:invite-cancelled', showOutcome)
  useWindowEvent('games:invite-declined', showOutcome)

  return { isOpen, isSending, open, challenge, accept }
}
export type Challenge = ReturnType<typeof useChallenge>

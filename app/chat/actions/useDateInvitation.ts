/*
 * Holds the form for a date invitation, sends it, and puts the resulting message into the thread
 * once the backend has given an invitation id. If a trust gate refuses, the filled form is kept
 * under the partner's id and the gate is opened; a later setup for the same partner starts with
 * that form, already open. Opening or closing the sheet drops what was kept.
 */
import { reactive, ref, watch } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import { useToast } from '#ui/useToast.ts'
import { inviteToDate } from '../../dates/own-dates.ts'
import { useHaptics } from '../../native/haptics.ts'
import { personal } from '../../session/personal.ts'
import { refusedGate } from '../../trust/useFeatureGates.ts'
import type { ChatSending } from '../sending/useSending.ts'
import type { Thread } from '../thread/useThread.ts'
import type { ChatPartner } from '../usePartner.ts'

/**
 * A function, so that each caller gets an object of its own; a shared one would carry text from
 * one form into another.
 */
const emptyWish = () => ({ time: '', place: '', note: '' })
/** What a trust gate kept back, by the other person's id. The sheet is open again when the person comes from the gate. */
const heldWishes = personal(() => new Map<string, ReturnType<typeof emptyWish>>())

/** Asks the other person of the chat out. */
export function useDateInvitation(
  partner: Pick<ChatPartner, 'secureId'>,
  thread: Thread,
  { isConnected, placeholder }: ChatSending,
  openGate: (closed: { feature: GatedFeature }) => void,
) {
  const toast = useToast()
  const haptics = useHaptics()
  const isSending = ref(false)
  const held = heldWishes.value.get(partner.secureId)
  const wish = reactive(held ?? emptyWish())
  const isOpen = ref(!!held)
  // Runs on changes only, so a form restored as open at setup keeps its held wish until the sheet
  // is closed.
  watch(isOpen, () => {
    heldWishes.value.delete(partner.secureId)
  })

  function open(): boolean {
    if (!isConnected.value) {
      toast.show('Date invites need a live connection. Try again when you are back online.', 'warning')
      return false
    }
    void haptics.tap()
    // Emptied in place, because the caller holds this same reactive object; a new one would leave
    // the form bound to the old.
    Object.assign(wish, emptyWish())
    isOpen.value = true
    return true
  }

  async function send() {
    if (!wish.time || isSending.value) return
    isSending.value = true
    // A snapshot to compare with after the request: if the form was edited during the wait, the
    // texts differ and the sheet stays open.
    const typed = JSON.stringify(wish)
    // A place is optional: '  ' is trimmed to nothing and goes out as 'TBD', for both name and
    // address.
    const place = wish.place.trim() || 'TBD'
    const message = wish.note.trim()
    // The other person reads the time as it stands here, without a zone.
    const proposed_datetimes = [wish.time]
    const locations = [{ name: place, address: place }]
    try {
      const { invitation_id } = await inviteToDate({
        receiver_profile_secure_id: partner.secureId,
        proposed_datetimes,
        locations,
        ...(message && { message }),
        from_chat: true,
      })
      // What was typed since then is another wish.
      if (typed === JSON.stringify(wish)) isOpen.value = false
      toast.show('📅 Date invitation sent!', 'success')
      void haptics.impact('medium')
      // Added only after the request has succeeded, so unlike a gift it needs no removal on
      // failure, and its status is 'sent' from the start.
      thread.put({
        ...placeholder('invitation', { content: '📅 Date Invitation', type: 'schedule_invitation' }),
        status: 'sent',
        reactions: [],
        invitation_data: {
          invitation_id,
          status: 'Pending',
          proposed_datetimes,
          locations,
          message: message || null,
        },
      })
    } catch (error) {
      const feature = refusedGate(error, 'schedule_date')
      if (feature) {
        // Stored while the sheet is still open. Closing it afterwards on this screen would run the
        // watcher and delete the entry again.
        heldWishes.value.set(partner.secureId, wish)
        openGate({ feature })
      } else toast.show(failureText(error, 'Failed to send invitation'), 'error')
    } finally {
      isSending.value = false
    }
  }

  return { isOpen, isSending, wish, open, send }
}
export type DateInvitationForm = ReturnType<typeof useDateInvitation>

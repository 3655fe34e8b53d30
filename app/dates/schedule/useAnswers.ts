import { ref, shallowReactive, shallowRef } from 'vue'
import { yesTo } from '#core/dates/answers.ts'
import { failureText } from '#core/errors/unclear.ts'
import type { DateInvitation, DateLocation } from '#core/records/dates.ts'
import { useNews } from '#ui/useNews.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useFeatureGates } from '../../trust/useFeatureGates.ts'
import { acceptInvitation, rejectInvitation } from '../api.ts'
import { remindOf } from '../reminders.ts'
import type { Schedule } from './useSchedule.ts'

/** What somebody chose, of what was offered. */
export interface Choice {
  time: string
  place: DateLocation | null
}

export type Answer = 'accept' | 'decline'

/** Answers to invitations, from the first look to the backend's word. */
export function useAnswers({ received, load, removeReceived }: Schedule) {
  const { tap, notification } = useHaptics()
  const gates = useFeatureGates()
  const reviewed = shallowRef<DateInvitation | null>(null)
  const isGated = ref(false)
  const refused = shallowRef<DateInvitation | null>(null)
  const asksToDecline = ref(false)
  /** For whoever doesn't see the invitation go. */
  const { news, tell } = useNews()
  /** On their way. */
  const answering = shallowReactive(new Map<DateInvitation['invitation_id'], Answer>())

  function review(invitation: DateInvitation) {
    if (answering.has(invitation.invitation_id)) return
    if (gates.loaded.value && !gates.canAcceptDate.value) {
      isGated.value = true
      return
    }
    void tap()
    reviewed.value = invitation
  }
  function askToDecline(invitation: DateInvitation) {
    if (answering.has(invitation.invitation_id)) return
    void notification('warning')
    refused.value = invitation
    asksToDecline.value = true
  }

  async function answer(id: DateInvitation['invitation_id'], choice?: Choice) {
    void tap()
    answering.set(id, choice ? 'accept' : 'decline')
    const invitation = received.value.find(({ invitation_id }) => invitation_id === id)
    try {
      if (choice) {
        const { selected_datetime: time, selected_location } = yesTo(invitation, choice.time, choice.place)
        // Before it is sent: an answer that comes to nothing may still have made a date.
        if (time)
          remindOf({
            partner: invitation?.sender_profile_secure_id,
            name: invitation?.sender_nickname,
            time,
          })
        await acceptInvitation(id, time, selected_location)
      } else await rejectInvitation(id)
      removeReceived(id)
      tell(`${invitation?.sender_nickname ?? 'Invitation'}: ${choice ? 'accepted' : 'declined'}`)
      void load()
    } catch (error) {
      await load()
      useToast().show(failureText(error, 'Could not respond to invitation'), 'error')
    }
    answering.delete(id)
  }

  function accept(choice: Choice) {
    const id = reviewed.value?.invitation_id
    reviewed.value = null
    if (id !== undefined) void answer(id, choice)
  }
  function decline() {
    const id = reviewed.value?.invitation_id
    reviewed.value = null
    if (id !== undefined) void answer(id)
  }
  function confirmDecline() {
    asksToDecline.value = false
    if (refused.value) void answer(refused.value.invitation_id)
  }

  return {
    reviewed,
    isGated,
    asksToDecline,
    answering,
    news,
    review,
    askToDecline,
    accept,
    decline,
    confirmDecline,
  }
}

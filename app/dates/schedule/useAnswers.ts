import { ref, shallowRef, watch } from 'vue'
import { yesTo } from '#core/dates/answers.ts'
import { failureText } from '#core/errors/unclear.ts'
import type { DateInvitation, DateLocation } from '#core/records/dates.ts'
import { underWay } from '#ui/under-way.ts'
import { useNews } from '#ui/useNews.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useFeatureGates } from '../../trust/useFeatureGates.ts'
import { acceptInvitation, received, rejectInvitation } from '../own-dates.ts'
import { question } from '../question.ts'
import { remindOf } from '../reminders.ts'

/** What somebody chose, of what was offered. */
export interface Choice {
  time: string
  place: DateLocation | null
}

export type Answer = 'accept' | 'decline'

/** Answers to invitations, from the first look to the backend's word. */
export function useAnswers() {
  const { tap, notification } = useHaptics()
  const gates = useFeatureGates()
  const reviewed = shallowRef<DateInvitation | null>(null)
  const isGated = ref(false)
  const refusal = question<DateInvitation>()
  /** For whoever doesn't see the invitation go. */
  const { news, tell } = useNews()
  const accepting = underWay<DateInvitation['invitation_id']>()
  const declining = underWay<DateInvitation['invitation_id']>()
  const answering = ({ invitation_id: id }: DateInvitation): Answer | undefined =>
    accepting.has(id) ? 'accept' : declining.has(id) ? 'decline' : undefined

  // Another device was quicker: what lies open here could only be answered in vain.
  watch(
    () => received.value.value?.find(one => one.invitation_id === reviewed.value?.invitation_id)?.status,
    (status, before) => {
      if (before !== 'Pending' || !status || answering(reviewed.value!)) return
      reviewed.value = null
      if (status !== 'Withdrawn') useToast().show('This invitation was already responded to.', 'info')
    },
    { flush: 'sync' },
  )

  function review(invitation: DateInvitation) {
    if (answering(invitation)) return
    if (gates.loaded.value && !gates.canAcceptDate.value) {
      isGated.value = true
      return
    }
    void tap()
    reviewed.value = invitation
  }
  function askToDecline(invitation: DateInvitation) {
    if (answering(invitation)) return
    void notification('warning')
    refusal.ask(invitation)
  }

  /** The sheet with the invitation goes by itself: until then, a second tap reaches no other one beneath. */
  async function answer(invitation: DateInvitation, choice?: Choice) {
    refusal.isOpen.value = false
    void tap()
    const { invitation_id: id, sender_nickname: name, sender_profile_secure_id: partner } = invitation
    try {
      if (choice) {
        const yes = yesTo(invitation, choice.time, choice.place)
        // Before it is sent: an answer that comes to nothing may still have made a date.
        if (yes.selected_datetime) remindOf({ partner, name, time: yes.selected_datetime })
        await accepting.run(id, () => acceptInvitation(id, yes))
      } else await declining.run(id, () => rejectInvitation(id))
      tell(`${name ?? 'Invitation'}: ${choice ? 'accepted' : 'declined'}`)
    } catch (error) {
      useToast().show(failureText(error, 'Could not respond to invitation'), 'error')
    }
  }

  return { reviewed, isGated, refusal, answering, news, review, askToDecline, answer }
}

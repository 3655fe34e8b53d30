/*
 * Runs what a person does with agreed dates and with sent invitations: cancel, withdraw, complete,
 * rate and give. The first two ask through a question before anything is sent. Requests run under
 * the id of their date or invitation, so a list can show which one is busy. Failures are caught
 * here and end in a toast, while rating and giving only note the chosen date for their sheets.
 */
import { ref, shallowRef } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import type { DateInvitation, ScheduledDate } from '#core/records/dates.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { cancelDate, completeDate, withdrawInvitation } from '../own-dates.ts'
import { question } from '../question.ts'

/** What can be done with dates that were agreed on, and with invitations of one's own. */
export function useDateActions() {
  const { tap, notification } = useHaptics()
  const fail = (error: unknown, line: string) => useToast().show(failureText(error, line), 'error')

  const leaving = question<ScheduledDate>()
  const cancelling = underWay<ScheduledDate['scheduled_date_id']>()
  function askToCancel(date: ScheduledDate) {
    void notification('warning')
    leaving.ask(date)
  }
  // The sheet stays open while the request runs, and also when it fails, so that the person can
  // try again from there.
  const cancel = (date: ScheduledDate) =>
    cancelling.run(date.scheduled_date_id, async () => {
      try {
        await cancelDate(date.scheduled_date_id)
        // Compares the very object: if the question is about another date by now, its sheet stays
        // open.
        leaving.closeFor(date)
        void notification('success')
      } catch (error) {
        fail(error, 'Failed to cancel date. Please try again.')
      }
    })

  const takingBack = question<DateInvitation>()
  const withdrawing = underWay<DateInvitation['invitation_id']>()
  function askToWithdraw(invitation: DateInvitation) {
    void notification('warning')
    takingBack.ask(invitation)
  }
  // Unlike with cancelling, the sheet closes before the request is sent, so a failure shows in the
  // toast alone.
  function withdraw({ invitation_id: id }: DateInvitation) {
    takingBack.isOpen.value = false
    return withdrawing.run(id, async () => {
      try {
        await withdrawInvitation(id)
        void notification('success')
      } catch (error) {
        fail(error, 'Failed to withdraw invitation. Please try again.')
      }
    })
  }

  const completing = underWay<ScheduledDate['scheduled_date_id']>()
  const complete = ({ scheduled_date_id: id }: ScheduledDate) =>
    completing.run(id, async () => {
      // Felt at once, before the backend has answered. A failure is told afterwards by the toast.
      void notification('success')
      try {
        await completeDate(id)
      } catch (error) {
        fail(error, 'Failed to mark date as completed. Please try again.')
      }
    })

  const rated = shallowRef<ScheduledDate | null>(null)
  const isGiving = ref(false)
  const receiver = shallowRef<ScheduledDate | null>(null)

  return {
    leaving,
    cancelling,
    askToCancel,
    cancel,
    takingBack,
    withdrawing,
    askToWithdraw,
    withdraw,
    completing,
    complete,
    rated,
    rate(date: ScheduledDate) {
      void tap()
      rated.value = date
    },
    isGiving,
    receiver,
    // The receiver is set before the sheet opens, so the sheet never opens for the one before.
    give(date: ScheduledDate) {
      void tap()
      receiver.value = date
      isGiving.value = true
    },
  }
}

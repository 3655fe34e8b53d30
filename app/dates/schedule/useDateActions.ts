import { ref, shallowReactive, shallowRef } from 'vue'
import { isDecided, isUnclear, UNCLEAR } from '#core/errors/unclear.ts'
import type { DateInvitation, ScheduledDate } from '#core/records/dates.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useLocalNotifications } from '../../native/local-notifications.ts'
import { cancelDate, completeDate, withdrawInvitation } from '../api.ts'
import type { Schedule } from './useSchedule.ts'

/** What can be done with dates that were agreed on, and with invitations of one's own. */
export function useDateActions({ load, removeSent }: Schedule) {
  const { tap, notification } = useHaptics()
  function fail(error: unknown, line: string) {
    useToast().show(isUnclear(error) ? UNCLEAR : line, 'error')
    // A refusal may mean that it had been done before.
    if (isDecided(error)) void load()
  }

  const leaving = shallowRef<ScheduledDate | null>(null)
  const asksToCancel = ref(false)
  const isCancelling = ref(false)
  function askToCancel(date: ScheduledDate) {
    void notification('warning')
    leaving.value = date
    asksToCancel.value = true
  }
  async function cancel() {
    if (!leaving.value || isCancelling.value) return
    isCancelling.value = true
    try {
      await cancelDate(leaving.value.scheduled_date_id)
      void useLocalNotifications().cancelDateReminder(leaving.value.scheduled_date_id)
      asksToCancel.value = false
      void notification('success')
      void load()
    } catch (error) {
      fail(error, 'Failed to cancel date. Please try again.')
    }
    isCancelling.value = false
  }

  const takenBack = shallowRef<DateInvitation | null>(null)
  const asksToWithdraw = ref(false)
  const withdrawing = shallowReactive(new Set<DateInvitation['invitation_id']>())
  function askToWithdraw(invitation: DateInvitation) {
    void notification('warning')
    takenBack.value = invitation
    asksToWithdraw.value = true
  }
  async function withdraw() {
    asksToWithdraw.value = false
    const id = takenBack.value?.invitation_id
    if (id === undefined || withdrawing.has(id)) return
    withdrawing.add(id)
    try {
      await withdrawInvitation(id)
      removeSent(id)
      void notification('success')
    } catch (error) {
      fail(error, 'Failed to withdraw invitation. Please try again.')
    }
    withdrawing.delete(id)
  }

  const completing = shallowReactive(new Set<ScheduledDate['scheduled_date_id']>())
  async function complete({ scheduled_date_id: id }: ScheduledDate) {
    if (completing.has(id)) return
    completing.add(id)
    void notification('success')
    try {
      await completeDate(id)
      await load()
    } catch (error) {
      fail(error, 'Failed to mark date as completed. Please try again.')
    }
    completing.delete(id)
  }

  const rated = shallowRef<ScheduledDate | null>(null)
  const isGiving = ref(false)
  const receiver = shallowRef<ScheduledDate | null>(null)

  return {
    leaving,
    asksToCancel,
    isCancelling,
    askToCancel,
    cancel,
    asksToWithdraw,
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
    give(date: ScheduledDate) {
      void tap()
      receiver.value = date
      isGiving.value = true
    },
  }
}

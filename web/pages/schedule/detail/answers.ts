import { reactive } from 'vue'
import { isUnclear } from '#core/errors/unclear.ts'
import type { DateInvitation, ScheduledDate } from '#core/records/dates.ts'
import type { ToastType } from '#ui/useToast.ts'
import { useToast } from '#ui/useToast.ts'
import { rejectInvitation, acceptInvitation as sendYes } from '#web/dates/api.ts'
import { askFirst } from '#web/modal/ask-first.ts'
import { cancelDate, completeDate, withdraw } from '../api.ts'
import type { ScheduleItem } from '../lists/item.ts'
import { loadScheduleData } from '../load.ts'
import { sayFailed } from '../say-failed.ts'
import { state } from '../state.ts'
import { closeDetail, closeDetailOf } from './detail.ts'

type Action = 'accept' | 'decline' | 'cancel' | 'withdraw' | 'complete'

/** What is on its way, so many times: a second press sends it again. */
export const underway = reactive<Record<Action, number>>({
  accept: 0,
  decline: 0,
  cancel: 0,
  withdraw: 0,
  complete: 0,
})

type Status = (DateInvitation | ScheduledDate)['status']

/** What is said, and how the invitation or date stands afterwards. */
const outcomes: Record<Action, [done: string, type: ToastType, failed: string, status: Status]> = {
  accept: ['Invitation accepted!', 'success', 'Failed to accept invitation', 'Accepted'],
  decline: ['Invitation declined', 'info', 'Could not decline invitation', 'Rejected'],
  cancel: ['Date cancelled', 'info', 'Could not cancel this date', 'Cancelled'],
  withdraw: ['Invitation withdrawn', 'success', 'Could not withdraw invitation', 'Withdrawn'],
  complete: ['Date marked as completed', 'success', 'Failed to complete date', 'Completed'],
}

/** How the invitation or date that an action is about stands in the lists. */
function statusOf(action: Action, id: number): Status | undefined {
  if (action === 'cancel' || action === 'complete')
    return state.scheduledDates.find(({ scheduled_date_id }) => scheduled_date_id === id)?.status
  const invitations = [...state.receivedInvitations, ...state.sentInvitations]
  return invitations.find(({ invitation_id }) => invitation_id === id)?.status
}

/** Does it, tells how that went, and reads the lists anew. `after` is for when it has worked. */
async function act(action: Action, id: number, send: () => Promise<unknown>, after?: () => void) {
  const [done, type, failed, status] = outcomes[action]
  underway[action]++
  try {
    await send().catch(async error => {
      // Only the answer may have got lost: then the lists tell.
      if (isUnclear(error)) await loadScheduleData()
      if (!isUnclear(error) || statusOf(action, id) !== status) throw error
    })
    useToast().show(done, type)
    after?.()
  } catch (error) {
    if (action === 'complete') console.error('Error completing date:', error)
    sayFailed(error, failed)
  } finally {
    underway[action]--
    // A refusal may mean that it had been done before.
    void loadScheduleData()
  }
}

/** Whether the person means it. */
const confirms = (message: string, title: string, confirmText: string) =>
  askFirst(message, title, { confirmText, cancelText: 'Keep' })

export async function acceptInvitation() {
  if (window.FeatureGates?.canDo('accept_date') === false) {
    closeDetail()
    return window.GateModal?.open({ feature: 'accept_date', resumeAction: 'schedule' })
  }
  const { selectedItem: item, modalSelectedTime: time, modalSelectedLocation: place } = state
  if (!item || !time || !place) return useToast().show('Please select a time and location', 'warning')
  await act(
    'accept',
    item.id,
    () => sendYes(item.id, { selected_datetime: time, selected_location: place }),
    () => {
      closeDetailOf(item)
      state.activeTab = 'upcoming'
    },
  )
}

export async function rejectCurrentInvitation() {
  const item = state.selectedItem
  const question = 'Are you sure you want to decline this invitation?'
  if (!item || !(await confirms(question, 'Decline invitation', 'Decline'))) return
  await act(
    'decline',
    item.id,
    () => rejectInvitation(item.id),
    () => closeDetailOf(item),
  )
}

export async function cancelScheduledDate() {
  const item = state.selectedItem
  const question = 'Are you sure you want to cancel this date?'
  if (!item || !(await confirms(question, 'Cancel date', 'Cancel date'))) return
  await act(
    'cancel',
    item.id,
    () => cancelDate(item.id),
    () => closeDetailOf(item),
  )
}

export async function withdrawInvitation(id: number) {
  const question = 'Cancel this invitation? The recipient will no longer be able to accept it.'
  if (await confirms(question, 'Withdraw Invitation', 'Withdraw'))
    await act('withdraw', id, () => withdraw(id))
}

/** The open date, or the one of a card. */
export const markDateComplete = (item: ScheduleItem) =>
  act(
    'complete',
    item.id,
    () => completeDate(item.id),
    () => closeDetailOf(item),
  )

/*
 * Carries out the answers that a person can give to an invitation or a date. Declining, cancelling
 * and withdrawing ask for confirmation first; accepting needs a chosen time and place. They all
 * end in `act`, which sends the request under the item's id, reports the outcome in a toast and
 * closes the dialog if it still shows that item.
 */
import {
  cancelDate,
  completeDate,
  rejectInvitation,
  acceptInvitation as sendYes,
  withdrawInvitation as withdraw,
} from '#core/dates/own-dates.ts'
import { underWay } from '#ui/under-way.ts'
import type { ToastType } from '#ui/useToast.ts'
import { useToast } from '#ui/useToast.ts'
import { askFirst } from '#web/modal/ask-first.ts'
import type { ScheduleItem } from '../lists/item.ts'
import { sayFailed } from '../say-failed.ts'
import { state } from '../state.ts'
import { closeDetail, closeDetailOf } from './detail.ts'

/**
 * Keys both records below, so a new action doesn't compile until it has its tracker and its
 * messages.
 */
type Action = 'accept' | 'decline' | 'cancel' | 'withdraw' | 'complete'

/** By the ids of invitations and dates. */
export const underway: Record<Action, ReturnType<typeof underWay<number>>> = {
  accept: underWay(),
  decline: underWay(),
  cancel: underWay(),
  withdraw: underWay(),
  complete: underWay(),
}

const outcomes: Record<Action, [done: string, type: ToastType, failed: string]> = {
  accept: ['Invitation accepted!', 'success', 'Failed to accept invitation'],
  decline: ['Invitation declined', 'info', 'Could not decline invitation'],
  cancel: ['Date cancelled', 'info', 'Could not cancel this date'],
  withdraw: ['Invitation withdrawn', 'success', 'Could not withdraw invitation'],
  complete: ['Date marked as completed', 'success', 'Failed to complete date'],
}

/** Does it, tells how that went, and closes its dialog: whether that was still open. */
const act = (action: Action, item: ScheduleItem, send: () => Promise<unknown>) =>
  underway[action].run(item.id, async () => {
    const [done, type, failed] = outcomes[action]
    try {
      // The toast and the closing wait for this: a refused request jumps to the catch and leaves
      // the dialog open for another try.
      await send()
      useToast().showOnce(done, type)
      return closeDetailOf(item)
    } catch (error) {
      // Nothing is returned from here, so callers see undefined, which counts as not closed.
      sayFailed(error, failed)
    }
  })

/** Whether the person means it. */
const confirms = (message: string, title: string, confirmText: string) =>
  askFirst(message, title, { confirmText, cancelText: 'Keep' })

export async function acceptInvitation() {
  // Only an explicit false stops the answer; if the gates aren't loaded, the result is undefined
  // and the person goes on. The dialog closes before the gate's own opens.
  if (window.FeatureGates?.canDo('accept_date') === false) {
    closeDetail()
    return window.GateModal?.open({ feature: 'accept_date', resumeAction: 'schedule' })
  }
  // Read once before the request, so a later change of the selection can't alter what is sent.
  const { selectedItem: item, modalSelectedTime: time, modalSelectedLocation: place } = state
  if (!item || !time || !place) return useToast().show('Please select a time and location', 'warning')
  const yes = { selected_datetime: time, selected_location: place }
  // The tab changes only if the request succeeded and this invitation was still open. Somebody who
  // has moved on to another item stays where they are.
  if (await act('accept', item, () => sendYes(item.id, yes))) state.activeTab = 'upcoming'
}

export async function rejectCurrentInvitation() {
  // Held in a constant, because another item may be selected by the time the question is answered.
  const item = state.selectedItem
  const question = 'Are you sure you want to decline this invitation?'
  if (item && (await confirms(question, 'Decline invitation', 'Decline')))
    await act('decline', item, () => rejectInvitation(item.id))
}

export async function cancelScheduledDate() {
  const item = state.selectedItem
  const question = 'Are you sure you want to cancel this date?'
  if (item && (await confirms(question, 'Cancel date', 'Cancel date')))
    await act('cancel', item, () => cancelDate(item.id))
}

/**
 * Takes its item from the caller, so it also works without an open dialog.
 */
export async function withdrawInvitation(item: ScheduleItem) {
  const question = 'Cancel this invitation? The recipient will no longer be able to accept it.'
  if (await confirms(question, 'Withdraw Invitation', 'Withdraw'))
    await act('withdraw', item, () => withdraw(item.id))
}

/** The open date, or the one of a card. */
export const markDateComplete = (item: ScheduleItem) => act('complete', item, () => completeDate(item.id))

/*
 * Keeps the alerts of one open conversation in a record by message id, which `onSafetyAlert` fills
 * one at a time and `loadPersistedAlerts` from a list. Both pass over alerts that were closed
 * before, which a list of ids in `localStorage` tells. The two handlers for the alert's buttons
 * lead to the global report form, to the sheet for blocking, or from one to the other. Closing an
 * alert takes it out of the record and adds its id to the stored list.
 */
import { type MaybeRef, type Ref, ref, unref } from 'vue'
import { type ReportContext, readAlert, readReportContext, type ShownAlert } from '#core/chat/alerts.ts'
import type { ChatMessage, MessageSafetyAlert } from '#core/records/chat.ts'
import type { ModerationCategory } from '#core/records/reports.ts'
import { chatKeys } from '#core/storage/chat.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import type { ChatPartner } from '../usePartner.ts'

type MessageId = ChatMessage['id']
export type SafetyPartner = Pick<ChatPartner, 'userId' | 'name' | 'secureId'>

/** The alerts that somebody has closed in one conversation. They stay closed for good. */
function dismissedAlerts(partnerId: number | null) {
  // The list belongs to a pair: the signed-in person and the partner. Two accounts on one device
  // don't close each other's alerts.
  const key = `${chatKeys.dismissedAlerts}${whoIsHere()}_${partnerId}`
  const read = (): string[] => {
    try {
      // A missing entry, broken JSON or anything but an array counts as an empty list. Ids become
      // strings here and in `has` and `add`, so that 12 and "12" are the same message.
      const ids: unknown = JSON.parse(localStorage.getItem(key) ?? '[]')
      return Array.isArray(ids) ? ids.map(String) : []
    } catch {
      return []
    }
  }
  return {
    has: (id: MessageId) => read().includes(String(id)),
    add(id: MessageId) {
      const ids = read()
      if (ids.includes(String(id))) return
      try {
        localStorage.setItem(key, JSON.stringify([...ids, String(id)]))
      } catch {
        // Without storage it stays closed as long as the chat is open.
      }
    },
  }
}

/** What the backend finds suspicious in an open conversation, and what its reader can do about it. */
export function useMessageAlerts(partner: MaybeRef<SafetyPartner>, showBlockReasonSheet: Ref<boolean>) {
  const messageAlerts = ref<Record<MessageId, ShownAlert>>({})
  const dismissed = () => dismissedAlerts(unref(partner).userId)

  function onSafetyAlert(given: MessageSafetyAlert | null | undefined) {
    const alert = readAlert(given)
    // A second alert for the same message replaces the first.
    if (alert && !dismissed().has(alert.message_id)) messageAlerts.value[alert.message_id] = alert
  }

  function loadPersistedAlerts(list: unknown) {
    if (!Array.isArray(list)) return
    for (const given of list) {
      const id = readAlert(given)?.message_id
      // What already stands under a message is kept, so a list that comes late doesn't overwrite
      // an alert received in the meantime.
      if (id && !messageAlerts.value[id]) onSafetyAlert(given)
    }
  }

  function dismissMessageAlert(id: MessageId) {
    delete messageAlerts.value[id]
    dismissed().add(id)
  }

  /** Opens the report form about a message, filled in. Tells whether there is one. */
  function report(
    context: ReportContext | null,
    profileSecureId: string | undefined,
    onSubmitted: () => void,
  ) {
    const { userId, name } = unref(partner)
    // The form is a global that may not be there. False tells the caller to offer blocking
    // instead.
    if (!window.ReportModal) return false
    window.ReportModal.open({
      userId: context?.sender_user_id ?? userId,
      profileSecureId,
      userNickname: name || 'User',
      prefill: context && {
        message_id: context.message_id,
        category: context.category as ModerationCategory,
        excerpt: context.excerpt,
      },
      onSubmitted,
    })
    return true
  }

  const askToBlock = () => {
    showBlockReasonSheet.value = true
  }
  const contextOf = (id: MessageId, given?: ReportContext | null) => {
    const alert = messageAlerts.value[id]
    return readReportContext(given ?? alert?.report_context, {
      message_id: id,
      category: alert?.category,
      sender_user_id: unref(partner).userId,
    })
  }

  function onAlertReport(id: MessageId) {
    // The alert goes away only once the report is submitted. Whoever closes the form without
    // sending it still finds the alert.
    if (!report(contextOf(id), unref(partner).secureId, () => dismissMessageAlert(id))) askToBlock()
  }
  function onAlertBlockAndReport(id: MessageId, given?: ReportContext | null) {
    // This has to come before the alert is dismissed: `contextOf` reads the category and the
    // report context from the record that dismissing empties.
    const context = contextOf(id, given)
    dismissMessageAlert(id)
    // With a form, the sheet for blocking follows after the report is submitted. Without a form or
    // a partner id it opens at once.
    if (!unref(partner).userId || !report(context, undefined, askToBlock)) askToBlock()
  }

  return {
    messageAlerts,
    onSafetyAlert,
    loadPersistedAlerts,
    dismissMessageAlert,
    onAlertReport,
    onAlertBlockAndReport,
  }
}

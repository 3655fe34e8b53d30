import { readAlert, type ShownAlert } from '#core/chat/alerts.ts'
import { fetchAlerts } from '#core/chat/api.ts'
import type { ConversationSummary, MessageSafetyAlert } from '#core/records/chat.ts'
import { chatKeys } from '#core/storage/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { ofConversation, sameOpening, whenOpened } from '../of-conversation.ts'
import { state } from '../state.ts'
import { isModerated } from './moderation.ts'

export const alerts = ofConversation(() => ({
  /** By the id of the message that each is about. */
  messageAlerts: {} as Readonly<Record<string, ShownAlert>>,
}))

const dismissedKey = (partnerId: unknown) => `${chatKeys.dismissedAlerts}${state.currentUser.id}_${partnerId}`

/** Messages whose alerts were closed in the conversation with that person. They stay closed for good. */
export function dismissedAlerts(partnerId: unknown): string[] {
  try {
    const ids: unknown = JSON.parse(localStorage.getItem(dismissedKey(partnerId)) ?? '[]')
    return Array.isArray(ids) ? ids.map(String) : []
  } catch {
    return []
  }
}
export function keepDismissed(partnerId: unknown, messageId: unknown) {
  const ids = new Set([...dismissedAlerts(partnerId), String(messageId)])
  try {
    localStorage.setItem(dismissedKey(partnerId), JSON.stringify([...ids]))
  } catch {
    // Without storage it stays closed as long as the conversation is open.
  }
}

const add = (shown: ShownAlert[]) => {
  const entries = shown.map(alert => [String(alert.message_id), alert])
  alerts.messageAlerts = { ...alerts.messageAlerts, ...Object.fromEntries(entries) }
}

/** The event of a new one. */
export function hearAlert(given: MessageSafetyAlert) {
  const alert = readAlert(given)
  if (!alert) return
  if (given.for_sender) {
    if (given.warning) useToast().show(given.warning, 'warning')
    return
  }
  const partnerId = given.sender_id ?? state.selectedConversation?.other_user_id
  if (!isModerated.value || dismissedAlerts(partnerId).includes(String(alert.message_id))) return
  add([alert])
}

/** Those of a conversation, also of messages that came while its reader was elsewhere. It works without them. */
export async function loadSafetyAlerts({ other_user_id }: Pick<ConversationSummary, 'other_user_id'>) {
  const isSame = sameOpening()
  const dismissed = dismissedAlerts(other_user_id)
  const reply = await fetchAlerts(other_user_id, dismissed).catch(() => null)
  if (!isSame() || !Array.isArray(reply)) return
  const isNew = ({ message_id }: ShownAlert) =>
    !alerts.messageAlerts[message_id] && !dismissed.includes(String(message_id))
  add(
    reply
      .map(readAlert)
      .filter(alert => alert !== null)
      .filter(isNew),
  )
}
whenOpened(loadSafetyAlerts)

/** Closes the alert of a message in the conversation with that person, for good. */
export function dismissSafetyAlert(messageId: ShownAlert['message_id'], partnerId: number) {
  const { [String(messageId)]: _, ...others } = alerts.messageAlerts
  alerts.messageAlerts = others
  keepDismissed(partnerId, messageId)
}

import { type Ref, ref } from 'vue'
import type { ChatMessage } from '#core/records/chat.ts'
import { useSocketEvent } from '../../realtime/useSocket.ts'
import { alertsWith } from './alert-cache.ts'
import { useChatBlock } from './useChatBlock.ts'
import { type SafetyPartner, useMessageAlerts } from './useMessageAlerts.ts'
import { useModeration } from './useModeration.ts'

interface Options {
  otherUserId: string
  partner: SafetyPartner
  /** The chat's options menu, which blocking and reporting close. */
  showMoreMenu: Ref<boolean>
  /** The person wants no alerts any more. */
  onAlertsOff?: () => void
}

/**
 * Everything that protects somebody in an open chat. `ChatSafety` draws its sheet and its bar, `SafetyAlert` the card
 * under a message.
 */
export function useChatSafety({ otherUserId, partner, showMoreMenu, onAlertsOff }: Options) {
  const blocking = useChatBlock({ partner, showMoreMenu })
  const alerts = useMessageAlerts(partner, blocking.showBlockReasonSheet)
  const moderation = useModeration(() => {
    alerts.messageAlerts.value = {}
    onAlertsOff?.()
  })
  /** Messages whose alert is explained. */
  const explained = ref(new Set<ChatMessage['id']>())

  void alertsWith(otherUserId).then(alerts.loadPersistedAlerts)
  useSocketEvent('message_safety_alert', alert => {
    if (!alert?.for_sender && moderation.aiModerationEnabled.value) alerts.onSafetyAlert(alert)
  })

  return {
    ...blocking,
    ...alerts,
    ...moderation,
    partner,
    explained,
    /** The alert that stands under a message, if any. */
    alertOf: ({ id, is_mine }: ChatMessage) =>
      is_mine || !moderation.aiModerationEnabled.value ? undefined : alerts.messageAlerts.value[id],
  }
}
export type ChatSafety = ReturnType<typeof useChatSafety>

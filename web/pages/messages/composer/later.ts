import { computed, shallowReactive, watch } from 'vue'
import { fetchScheduled, scheduleMessage } from '#core/chat/api.ts'
import { scheduleOnce } from '#core/chat/schedule-once.ts'
import { failureText } from '#core/errors/unclear.ts'
import type { ChatMessage, ScheduledMessage } from '#core/records/chat.ts'
import { fieldTime } from '#core/time/field-time.ts'
import { formatScheduledTime } from '#ui/time.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { ofConversation, sameOpening, whenOpened } from '../of-conversation.ts'
import { isOpen, state } from '../state.ts'
import { changeDraft, draftFor, type Partner } from './drafts.ts'

const MINUTE = 60_000
/** From now: the service takes no others. */
const SOONEST = 6 * MINUTE
const LATEST = 30 * 24 * 60 * MINUTE

export const later = shallowReactive({
  /** Whom the dialog is about. It keeps its person, whichever conversation is open meanwhile. */
  to: null as Partner | null,
  /** Local time without a zone. */
  sendLaterAt: '',
  minScheduleTime: '',
  maxScheduleTime: '',
})
/** By whom the texts are for. */
export const scheduling = underWay<Partner['other_user_id']>()
export const closeSendLater = () => Object.assign(later, { to: null, sendLaterAt: '' })

export function openSendLater() {
  const to = state.selectedConversation
  if (!to) return
  if (!draftFor(to).messageText.trim())
    return useToast().show('Type a message first before scheduling.', 'info')
  const now = new Date()
  Object.assign(later, {
    to,
    sendLaterAt: fieldTime(new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1, 9)),
    minScheduleTime: fieldTime(new Date(now.getTime() + SOONEST)),
    maxScheduleTime: fieldTime(new Date(now.getTime() + LATEST)),
  })
}

const schedule = scheduleOnce({
  ask: scheduleMessage,
  list: ({ recipient_id }) => fetchScheduled(recipient_id),
})

export async function confirmSchedule() {
  const { to, sendLaterAt } = later
  const content = draftFor(to).messageText.trim()
  if (to && sendLaterAt && content)
    await scheduling.run(to.other_user_id, () => send(to, content, sendLaterAt))
}
async function send(to: Partner, content: string, sendLaterAt: string) {
  const toast = useToast()
  try {
    const { scheduled_at } = await schedule({
      recipient_id: to.other_user_id,
      content,
      message_type: 'text',
      scheduled_at: new Date(sendLaterAt).toISOString(),
    })
    toast.show(`Message scheduled for ${formatScheduledTime(scheduled_at)}`, 'success')
    // What was typed since then is another text.
    if (draftFor(to).messageText.trim() === content) changeDraft(to, { messageText: '' })
    // It may be open for somebody else by now.
    if (later.to === to) closeSendLater()
    if (isOpen(to.other_user_id)) await loadScheduledMessages(to)
  } catch (error) {
    console.error('[messages] The message cannot be scheduled:', error)
    toast.show(failureText(error, 'Failed to schedule message'), 'error')
  }
}

const own = ofConversation(() => ({ scheduled: [] as readonly ScheduledMessage[] }))

/** The chat works without them. */
export async function loadScheduledMessages({ other_user_id }: Pick<Partner, 'other_user_id'>) {
  const isSame = sameOpening()
  try {
    const scheduled = await fetchScheduled(other_user_id)
    if (isSame()) own.scheduled = scheduled
  } catch (error) {
    console.warn('[messages] Scheduled messages cannot be listed:', error)
  }
}
whenOpened(loadScheduledMessages)

/** Texts that the service will send, as the thread shows them after all others. */
export const scheduledMessages = computed(() =>
  own.scheduled
    .map(
      ({ scheduled_message_id, content, scheduled_at }): ChatMessage => ({
        id: `sched_${scheduled_message_id}`,
        sender_id: Number(state.currentUser.id),
        recipient_id: state.selectedConversation?.other_user_id ?? 0,
        content,
        message_type: 'text',
        status: 'scheduled',
        created_at: scheduled_at,
        is_mine: true,
      }),
    )
    .sort((a, b) => a.created_at!.localeCompare(b.created_at!)),
)

/** For the thread: one that has been sent stands there as a message, and must not stand there twice. */
export const useScheduled = () =>
  watch(
    () => state.currentMessages.findLast(({ is_mine }) => is_mine)?.id,
    () => {
      if (own.scheduled.length) void loadScheduledMessages(state.selectedConversation!)
    },
  )

import { isStored } from '#core/chat/thread.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { state } from '../state.ts'
import { timeline } from '../timeline/load.ts'
import { postMessage } from './api.ts'
import { changeDraft, draftFor, type Partner, reply, suggest } from './drafts.ts'
import { beginSending, dropSending, endSending, failureLine, findSending, keepFailed } from './outgoing.ts'
import { endTyping } from './typing.ts'

/** The first words to somebody have to be earned; a conversation that has begun goes on. */
const mayWrite = ({ last_message_content }: Partner) =>
  window.FeatureGates?.canDo('message') !== false ||
  !!last_message_content ||
  timeline.loadingFirst ||
  state.currentMessages.length > 0

/** Sends what stands in the composer. */
export async function sendMessage() {
  const to = state.selectedConversation
  if (to && !mayWrite(to)) return window.GateModal?.open({ feature: 'message', resumeAction: 'message' })
  const content = draftFor(to).messageText.trim()
  if (!to || !content) return
  endTyping()
  changeDraft(to, { messageText: '', keptEmoticons: [] })
  const { replyToMessage } = reply
  reply.replyToMessage = null

  const message = beginSending(to, { content, message_type: 'text', reply_data: replyToMessage })
  const answered = replyToMessage && isStored(replyToMessage) && { reply_to_id: replyToMessage.id }
  try {
    const { client_id, recipient_id } = message
    const sent = await postMessage({ recipient_id, content, message_type: 'text', client_id, ...answered })
    endSending(to, message, sent, content)
  } catch (error) {
    if (!findSending(message)) return
    keepFailed(message)
    useToast().show(failureLine(error, 'Failed to send message'), 'error')
  }
}

/** A text goes back to the composer; whatever wasn't typed goes out again. */
export function retryFailedMessage(message: Readonly<ChatMessage>) {
  const failed = findSending(message)
  if (!failed) return
  if (failed.again) return failed.again()
  dropSending(failed.message)
  suggest(failed.to, message.content)
}

import { state } from '../state.ts'
import { timeline } from '../timeline/load.ts'
import { deliver } from './deliver.ts'
import { changeDraft, draftFor, type Partner, reply } from './drafts.ts'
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
  await deliver(to, { content, message_type: 'text', reply_data: replyToMessage })
}

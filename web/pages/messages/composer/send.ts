import { state } from '../state.ts'
import { timeline } from '../timeline/load.ts'
import { deliver } from './deliver.ts'
import { changeDraft, draftFor, type Partner } from './drafts.ts'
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
  const { messageText, replyToMessage } = draftFor(to)
  const content = messageText.trim()
  if (!to || !content) return
  endTyping()
  changeDraft(to, { messageText: '', keptEmoticons: [], replyToMessage: null })
  await deliver(to, { content, message_type: 'text', reply_data: replyToMessage })
}

import { received, temporaryId } from '#core/chat/thread.ts'
import { shortText } from '#core/errors/short-text.ts'
import { isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { isFile, unsentFiles } from '#core/page/unsent-files.ts'
import { unsentConversations, unsentMessages } from '#core/page/unsent-messages.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { newClientId } from '#core/text/client-id.ts'
import { updateConversationAfterSend } from '../conversations/list.ts'
import { whenOpened } from '../of-conversation.ts'
import { isOpen, state } from '../state.ts'
import { putMessage, removeMessage } from '../timeline/messages.ts'
import { scrollToBottom } from '../timeline/scroll.ts'
import { closeSearch } from '../timeline/search.ts'
import type { Partner } from './drafts.ts'

export type Placeholder = ChatMessage & { client_id: string }

/** Whom something is for. The conversation may be missing from the list. */
type Addressee = Pick<Partner, 'other_user_id' | 'other_profile_secure_id'>

export interface Outgoing {
  to: Addressee
  message: Placeholder
  /** Sends it once more. Without it, its text goes back to the composer. */
  again?: () => unknown
}

/** Kinds whose content is all there is to send. They are kept on the device, too, and outlive the page. */
const WRITTEN = ['text', 'gif', 'sticker'] as const
export type WrittenKind = (typeof WRITTEN)[number]
const isWritten = ({ message_type }: ChatMessage) => WRITTEN.some(kind => kind === message_type)

/**
 * What the service hasn't confirmed, by client id, in the order in which it was written. It shows whenever its
 * conversation is open.
 */
const outgoing = new Map<string, Outgoing>()

const keptFor = ({ other_user_id, other_profile_secure_id }: Addressee) =>
  unsentMessages(Number(state.currentUser.id), String(other_user_id), other_profile_secure_id)
/** Voice notes. Other files are chosen again. */
export const keptFiles = () => unsentFiles(Number(state.currentUser.id))

function remember(sending: Outgoing) {
  const { to, message, again } = sending
  outgoing.set(message.client_id, sending)
  if (isWritten(message)) keptFor(to).keep(message, !!again)
}
function forget(clientId: string | undefined) {
  const known = outgoing.get(clientId ?? '')
  if (!known) return
  outgoing.delete(known.message.client_id)
  const { to, message } = known
  if (isWritten(message)) keptFor(to).drop(message.client_id)
  if (isFile(message)) void keptFiles().drop(message.client_id)
}
whenOpened(({ other_user_id }) => {
  for (const { to, message } of outgoing.values()) if (to.other_user_id === other_user_id) putMessage(message)
})

function show({ to, message }: Outgoing) {
  if (isOpen(to.other_user_id)) putMessage(message)
}

/** Shows a message as one that is being sent. `kind` is part of its id. */
export function beginSending(
  to: Partner,
  message: Pick<ChatMessage, 'content' | 'message_type'> & Partial<ChatMessage>,
  kind?: string,
): Placeholder {
  const placeholder: Placeholder = {
    sender_id: Number(state.currentUser.id),
    recipient_id: to.other_user_id,
    status: 'sending',
    created_at: new Date().toISOString(),
    reactions: [],
    ...message,
    id: temporaryId(kind),
    client_id: newClientId(),
  }
  const sending = { to, message: placeholder }
  remember(sending)
  show(sending)
  if (isOpen(to.other_user_id)) {
    // Among what was found, it wouldn't show.
    closeSearch()
    scrollToBottom()
  }
  return placeholder
}

/** The service has it. `preview` is its line in the list of conversations. */
export function endSending(
  to: Addressee,
  message: ChatMessage,
  reply: Partial<ChatMessage>,
  preview: string,
) {
  forget(message.client_id)
  const { delivered, ...stored } = received(reply)
  const { id, created_at, client_id, sender_id, recipient_id } = message
  if (isOpen(to.other_user_id))
    putMessage({
      ...message,
      ...stored,
      id: stored.id ?? id,
      created_at: stored.created_at ?? created_at,
      client_id,
      sender_id,
      recipient_id,
      status: delivered ? 'delivered' : 'sent',
    })
  updateConversationAfterSend(preview, to)
}

/** It has come by another way: its writer's own copy was quicker than the reply. */
export const confirmSent = forget

function change({ client_id }: Placeholder, status: 'sending' | 'failed', again?: () => unknown) {
  const known = outgoing.get(client_id)
  if (!known) return
  const changed: Outgoing = { ...known, message: { ...known.message, status }, again }
  remember(changed)
  show(changed)
}
/** Leaves it in its conversation, to be tried again. */
export const keepFailed = (message: Placeholder, again?: () => unknown) => change(message, 'failed', again)
export const markSending = (message: Placeholder) => change(message, 'sending')

/** Nothing when the service has it after all: its writer's own copy has come, and only the answer got lost. */
export const findSending = ({ client_id }: Pick<ChatMessage, 'client_id'>) => outgoing.get(client_id ?? '')
export function dropSending({ id, client_id }: Placeholder) {
  forget(client_id)
  removeMessage(id)
}

/** For the session's end: what still fails then mustn't be kept once more. */
export const forgetOutgoing = () => outgoing.clear()

/** What was written and the service may not have. It hasn't refused it. */
export const waitingMessages = () =>
  [...outgoing.values()].filter(
    ({ message, again }) => isWritten(message) && (message.status === 'sending' || again),
  )

/** Takes up what an earlier page has left. */
export function takeUp(sending: Outgoing) {
  if (outgoing.has(sending.message.client_id)) return
  outgoing.set(sending.message.client_id, sending)
  show(sending)
}

/** The same for what was written. */
export function restoreWritten() {
  for (const { otherUserId, profileSecureId } of unsentConversations()) {
    const to = { other_user_id: Number(otherUserId), other_profile_secure_id: profileSecureId }
    for (const message of keptFor(to).list()) {
      const status = message.status === 'failed' ? 'failed' : 'sending'
      takeUp({ to, message: { reactions: [], ...message, status } })
    }
  }
}

let uploading = 0
/** What its writer's own copies of files do once they are wanted. */
const held: (() => unknown)[] = []
/**
 * For the time of an upload. The writer's own copy of a file doesn't tell of which one it is, and comes first: it waits
 * for the reply, or the file would stand there twice for a moment.
 */
export async function holdingCopies(upload: () => Promise<unknown>) {
  uploading++
  await upload()
  uploading--
  if (!uploading) for (const run of held.splice(0)) run()
}
/** Tells whether this own message has to wait. */
export function holdCopy({ client_id }: Pick<ChatMessage, 'client_id'>, run: () => unknown): boolean {
  if (!uploading || client_id) return false
  held.push(run)
  return true
}

/** What went wrong, for a toast: the service's own short words, the given ones, or that no answer came through. */
export function failureLine(error: unknown, refused: string): string {
  const { status, detail } = error as ApiErrorShape
  return status && !isUnclear(error) ? shortText(detail, refused) : 'Network error. Please try again.'
}

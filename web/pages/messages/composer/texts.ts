import { isStored } from '#core/chat/thread.ts'
import { isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { ReplyPreview } from '#core/records/chat.ts'
import { userIdOf } from '#core/session/claims.ts'
import { useToast } from '#ui/useToast.ts'
import { storedToken } from '#web/session/tokens.ts'
import { state } from '../state.ts'
import { postMessage } from './api.ts'
import type { Partner } from './drafts.ts'
import {
  beginSending,
  endSending,
  failureLine,
  findSending,
  keepFailed,
  markSending,
  type Outgoing,
  restoreTexts,
  waitingTexts,
} from './outgoing.ts'

type PersonId = Partner['other_user_id']

/** People to whom texts are going out. */
const busy = new Set<PersonId>()

/** Sends a text behind those to the same person that wait already. */
export function sendText(to: Partner, content: string, reply_data: ReplyPreview | null) {
  beginSending(to, { content, message_type: 'text', reply_data })
  return sendWaiting(to.other_user_id)
}

/** Sends what waits for somebody, oldest first, until there is no answer: so it arrives once, and as it was written. */
async function sendWaiting(id: PersonId, tell = true) {
  if (busy.has(id)) return
  busy.add(id)
  const next = () => waitingTexts().find(({ to }) => to.other_user_id === id)
  for (let text = next(); text; text = next()) if (!(await send(text, tell))) break
  busy.delete(id)
}

/** Tells whether there was an answer. */
async function send({ to, message }: Outgoing, tell: boolean): Promise<boolean> {
  // Another tab may have signed somebody else in: it waits for its writer.
  const here = userIdOf(storedToken())
  if (here !== null && String(here) !== String(state.currentUser.id)) return false
  markSending(message)
  const { client_id, recipient_id, content, reply_data } = message
  const answered = reply_data && isStored(reply_data) && { reply_to_id: reply_data.id }
  const request = { recipient_id, content, message_type: 'text' as const, client_id, ...answered }
  try {
    endSending(to, message, await postMessage(request, { now: true }), content)
  } catch (error) {
    const { status, isOffline } = error as ApiErrorShape
    if (isOffline) return false
    // The service has it after all: its writer's own copy has come.
    if (!findSending(message)) return true
    const mayHaveArrived = !status || isUnclear(error)
    keepFailed(message, mayHaveArrived ? () => sendWaiting(to.other_user_id) : undefined)
    if (tell) useToast().show(failureLine(error, 'Failed to send message'), 'error')
    return !mayHaveArrived
  }
  return true
}

/** The network or the service may be back. Nobody has asked for it now, so failures aren't told. */
export function sendAllTexts() {
  for (const id of new Set(waitingTexts().map(({ to }) => to.other_user_id))) void sendWaiting(id, false)
}

/** At the start of the page: what an earlier one has left goes out. */
export function resumeTexts() {
  restoreTexts()
  sendAllTexts()
}

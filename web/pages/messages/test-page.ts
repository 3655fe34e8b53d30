/*
 * Sets up the messages page for tests: sample people and messages, a signed-in user and a scripted
 * backend. openPage has to run before the first request, since it puts the stubs in place and
 * resets the shared state. The stubbed calls pass through `request`, which notes them and turns
 * what `answer` gives into a response. It doesn't empty localStorage, so a test that depends on
 * stored keys clears them first.
 */
import { vi } from 'vitest'
import type { ApiUtilsModule } from '#core/globals/session.ts'
import { holdWay } from '#core/page/own-way.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { ChatMessage, ConversationSummary } from '#core/records/chat.ts'
import { scriptOutbox } from '#web/outbox/scripted-outbox.ts'
import { tokenOf } from '#web/session/test-page.ts'
import { forgetConversation } from './of-conversation.ts'
import { resetState, state } from './state.ts'

export const ME = 1

export const personOf = (id: number, more: Partial<ConversationSummary> = {}): ConversationSummary => ({
  other_user_id: id,
  other_profile_secure_id: `profile-${id}`,
  other_user_name: `Person ${id}`,
  other_user_avatar: '',
  last_message_content: '',
  last_message_time: '',
  unread_count: 0,
  online: false,
  status: 'offline',
  in_call: false,
  ...more,
})

/** The message that was written in the minute of its id. */
export const messageOf = (
  id: number,
  from: number,
  to: number,
  more: Partial<ChatMessage> = {},
): ChatMessage => ({
  id,
  sender_id: from,
  recipient_id: to,
  content: `${id}`,
  status: 'sent',
  created_at: new Date(id * 60_000).toISOString(),
  ...more,
})

type Answer = (path: string, options?: RequestInit) => unknown

/**
 * A page whose backend gives what `answer` returns: JSON, a status, or an error for a lost connection. Returns what was
 * asked, and the toasts.
 */
export function openPage(answer: Answer) {
  const asked: string[] = []
  async function request(path: string, options?: RequestInit) {
    // Noted before the wait, so a request whose answer never comes is counted too.
    asked.push(`${options?.method ?? 'GET'} ${path}`)
    const given = await answer(path, options)
    // Asked after the wait: a request aborted meanwhile rejects with the abort's reason, whatever
    // the answer was.
    options?.signal?.throwIfAborted()
    if (given instanceof Error) throw given
    // A number is a status, so 404 gives a 404 response, and null or undefined becomes `{}`. A
    // status that allows no body, such as 204, would make the constructor throw.
    return typeof given === 'number' ? new Response('{}', { status: given }) : Response.json(given ?? {})
  }
  async function json(path: string, options?: RequestInit) {
    const reply = await request(path, options)
    if (!reply.ok) throw Object.assign(new Error('Request failed'), { status: reply.status })
    return reply.json()
  }
  tellSessionEnded()
  localStorage.setItem('jwt', tokenOf(ME))
  const toasts: string[] = []
  // Only the text is kept, without kind or duration, and showOnce notes a repeated text again.
  const show = (text: string) => toasts.push(text)
  vi.stubGlobal('ToastUtils', { show, showOnce: show })
  vi.stubGlobal('ApiUtils', {
    request,
    get: json,
    post: (path: string, data: unknown) => json(path, { method: 'POST', body: JSON.stringify(data) }),
    put: (path: string, data: unknown) => json(path, { method: 'PUT', body: JSON.stringify(data) }),
    delete: (path: string) => json(path, { method: 'DELETE' }),
    upload: (path: string, body: FormData) => json(path, { method: 'POST', body }),
  } as unknown as ApiUtilsModule)
  scriptOutbox(() => ({}))
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  // A button of the site led here.
  holdWay()
  forgetConversation()
  resetState()
  // This has to follow resetState, which puts `nobody` here. The id is the one in the stored
  // token.
  state.currentUser = { id: ME, profileSecureId: 'profile-1', nickname: 'Ana', avatarUrl: '' }
  return { asked, toasts }
}

import { isUnclear } from '../errors/unclear.ts'
import type { ApiErrorShape } from '../globals/session.ts'
import type { ChatMessage, ChatMessageType, SendMessageRequest } from '../records/chat.ts'
import { heldCopies } from './held-copies.ts'
import { isStored, received } from './thread.ts'

/** Somebody's own message that the service hasn't confirmed. */
export type UnsentMessage = ChatMessage & { client_id: string }

export interface Outgoing {
  /** The secure id may be unknown. */
  to: { userId: number; secureId: string }
  /**
   * `sending` or `queued`: it goes out by itself. `failed`: its writer was told; it goes out again with the next ones if
   * it `isUnanswered`, otherwise by their hand.
   */
  message: UnsentMessage
  /** A file or voice note, and what goes out beside it. They travel side by side, all else as it was written. */
  file?: File
  fields?: Record<string, string>
  /** It went out, and no answer came: it may have arrived. Sent again under the same name, it arrives once. */
  isUnanswered?: boolean
  /** Its writer doesn't want it any more. It is forgotten as soon as it is certain that the other one hasn't got it. */
  isTakenBack?: boolean
  /** The newest message that the service had when this one was written. */
  after?: number
}

/** Why a message didn't go out when it had its turn. */
export type Failure = ApiErrorShape

/** What the two sides do in their own way. */
export interface SendingHost {
  /** Whether the person who writes here is still the one who is signed in. */
  isWriterHere(): boolean
  isConnected(): boolean
  ask(outgoing: Outgoing): Promise<Partial<ChatMessage> | null | undefined>
  /** The newest messages of a conversation. */
  read(to: Outgoing['to']): Promise<ChatMessage[]>
  unsend(id: ChatMessage['id']): Promise<unknown>
  /** Brings a message into its conversation, if that is open, or up to date there. */
  show(message: ChatMessage, to: Outgoing['to']): void
  hide(message: UnsentMessage, to: Outgoing['to']): void
  /** The service has it. */
  onSent(message: ChatMessage, to: Outgoing['to']): void
  /** Tells whether a refused message stays where it is, for its writer to try again. */
  staysRefused(outgoing: Outgoing, failure: Failure): boolean
  /** It didn't go out, and its writer may look elsewhere by now. */
  onFailed?(outgoing: Outgoing): void
  /** What the device keeps until then. */
  store: { keep(outgoing: Outgoing): unknown; drop(outgoing: Outgoing): unknown }
}

/** Kinds whose content is all there is to send. Others only show here, and are sent by whoever made them. */
const WRITTEN: ChatMessageType[] = ['text', 'gif', 'sticker', 'location']
const isWritten = ({ file, message }: Outgoing) => !file && WRITTEN.includes(message.message_type ?? 'text')
const isRefused = ({ message, isUnanswered }: Outgoing) => message.status === 'failed' && !isUnanswered

export const requestOf = ({ message, to }: Outgoing): SendMessageRequest => {
  const { content, message_type = 'text', client_id, reply_data } = message
  const answered = reply_data && isStored(reply_data) && { reply_to_id: reply_data.id }
  return { recipient_id: to.userId, content, message_type, client_id, ...answered }
}
export function formOf({ message, to, fields }: Outgoing, file: File): FormData {
  const form = new FormData()
  const all = { recipient_id: String(to.userId), ...fields, client_id: message.client_id }
  for (const [name, value] of Object.entries(all)) form.set(name, value)
  form.set('file', file)
  return form
}

/**
 * Everything that one person has written and the service hasn't confirmed: it goes out once each, in order, as soon as
 * there is a way, whichever conversation is open.
 */
export class Sending {
  /** By client id, in the order in which it was written. */
  private readonly all = new Map<string, Outgoing>()
  /** Of files that go out. */
  readonly copies = heldCopies()
  /** The run of messages to each person that is under way. */
  private readonly lanes = new Map<number, Promise<void>>()
  private readonly failures = new Map<string, Failure>()
  /** Gone, by their own names or the service's: echo and reply may still tell of them. */
  private readonly deleted = new Set<string>()
  /** How often the connection has come back. */
  private returns = 0

  constructor(private readonly host: SendingHost) {}

  find = (clientId: string | undefined) => this.all.get(clientId ?? '')
  /** What shows of it in the conversation with that person. */
  to = (userId: number) => [...this.all.values()].filter(one => one.to.userId === userId && !one.isTakenBack)

  /** Shows it, and nothing else. */
  add(one: Outgoing) {
    this.all.set(one.message.client_id, one)
    if (isWritten(one) || one.file) void this.host.store.keep(one)
    this.host.show(one.message, one.to)
  }
  /** Tells why it didn't go out, if it had its turn. */
  async send(one: Outgoing): Promise<Failure | undefined> {
    if (!this.host.isConnected()) one.message = { ...one.message, status: 'queued' }
    this.add(one)
    return this.bring(one)
  }
  async retry(clientId: string): Promise<Failure | undefined> {
    const one = this.find(clientId)
    if (!one) return
    this.mark(one, 'sending')
    return this.bring(one)
  }

  /** What the device has kept from an earlier run. */
  restore(kept: Outgoing[]) {
    for (const one of kept) {
      if (this.find(one.message.client_id)) continue
      this.all.set(one.message.client_id, one)
      if (!one.isTakenBack) this.host.show(one.message, one.to)
    }
  }
  /** There is a way again. */
  resume() {
    this.returns++
    for (const one of [...this.all.values()])
      if (isWritten(one)) void this.flush(one.to.userId)
      else if (one.file && (one.message.status === 'queued' || one.isTakenBack)) void this.attempt(one)
  }
  /** For the end of the session: what the device keeps waits for its writer. */
  clear = () => this.all.clear()
  /** Resolves when everything that is on its way to that person is answered, in one way or another. */
  answered = (userId: number): Promise<unknown> => this.lanes.get(userId) ?? Promise.resolve()

  takeBack(clientId: string) {
    const one = this.find(clientId)
    if (!one) return
    this.host.hide(one.message, one.to)
    if (!one.isUnanswered && !this.isOnTheWay(one)) return this.forget(one)
    one.isTakenBack = true
    void this.host.store.keep(one)
    if (one.file) void this.attempt(one)
    else void this.flush(one.to.userId)
  }

  /** The writer's own copy has come, perhaps before the reply. Tells whether it is still wanted. */
  confirm({ client_id, id }: ChatMessage): boolean {
    if (!client_id) return true
    const one = this.find(client_id)
    if (one) {
      this.forget(one)
      // What was written after it may have waited for this word.
      void this.flush(one.to.userId)
    }
    if (!one?.isTakenBack) return !this.deleted.has(client_id)
    void this.delete(one, id)
    return false
  }

  /** It was unsent, perhaps on another device, before the reply to sending it has come here. */
  hearDeleted = (id: ChatMessage['id']) => void this.deleted.add(String(id))

  /** The service has it, and says so with the stored message or a part of it. */
  settle(one: Outgoing, reply: Partial<ChatMessage> | null | undefined) {
    const { message, to } = one
    const { delivered, ...stored } = received(reply ?? {})
    this.forget(one)
    const isGone = [message.client_id, String(stored.id ?? '')].some(name => this.deleted.has(name))
    // Somebody else may be here by now.
    if (isGone || !this.host.isWriterHere()) return
    if (one.isTakenBack) return void this.delete(one, stored.id)
    const { client_id, sender_id, recipient_id, content, message_type } = message
    const sent: ChatMessage = {
      ...message,
      ...stored,
      id: stored.id ?? message.id,
      created_at: stored.created_at ?? message.created_at,
      status: delivered ? 'delivered' : (stored.status ?? 'sent'),
      reactions: stored.reactions ?? [],
      reply_data: stored.reply_data ?? message.reply_data,
      ...{ client_id, sender_id, recipient_id, content, message_type },
    }
    this.host.show(sent, to)
    this.host.onSent(sent, to)
  }
  drop(one: Outgoing) {
    this.forget(one)
    this.host.hide(one.message, one.to)
  }

  private readonly onTheWay = new Set<string>()
  private isOnTheWay = ({ message }: Outgoing) => this.onTheWay.has(message.client_id)

  private async bring(one: Outgoing): Promise<Failure | undefined> {
    const { client_id } = one.message
    this.failures.delete(client_id)
    if (one.file) await this.attempt(one)
    else await this.flush(one.to.userId)
    const failure = this.failures.get(client_id)
    this.failures.delete(client_id)
    return failure
  }

  /** Sends what waits for somebody, oldest first, until there is no answer. */
  flush(userId: number): Promise<void> {
    const known = this.lanes.get(userId)
    if (known) return known
    const waiting = () =>
      [...this.all.values()].filter(one => one.to.userId === userId && isWritten(one) && !isRefused(one))
    const lane = (async () => {
      // Not before the lane is known.
      await null
      for (let [next] = waiting(); next; [next] = waiting()) if (!(await this.attempt(next))) break
      this.lanes.delete(userId)
      for (const one of waiting()) if (one.message.status === 'sending') this.mark(one, 'queued')
    })()
    this.lanes.set(userId, lane)
    return lane
  }

  /** Tells whether there was an answer. */
  private async attempt(one: Outgoing): Promise<boolean> {
    const { host } = this
    const { client_id } = one.message
    // It waits for its writer.
    if (!host.isWriterHere() || this.isOnTheWay(one)) return false
    if (!host.isConnected()) {
      this.mark(one, 'queued')
      return false
    }
    if (one.isTakenBack) return this.trace(one)
    this.mark(one, 'sending')
    const before = this.returns
    this.onTheWay.add(client_id)
    try {
      const ask = async () => this.settle(one, await host.ask(one))
      await (one.file ? this.copies.during(ask) : ask())
      return true
    } catch (thrown) {
      const failure = Object(thrown) as Failure
      this.onTheWay.delete(client_id)
      // The service has it after all: its writer's own copy has come.
      if (!this.find(client_id)) return true
      if (!host.isWriterHere()) return false
      if (failure.isOffline) {
        this.mark(one, 'queued')
        return false
      }
      one.isUnanswered = !failure.status || isUnclear(thrown)
      // The answer got lost with the old connection.
      if (one.isUnanswered && this.returns > before) return this.attempt(one)
      if (one.isTakenBack) return this.trace(one)
      if (!one.isUnanswered && !host.staysRefused(one, failure)) this.drop(one)
      else this.mark(one, one.isUnanswered && !host.isConnected() ? 'queued' : 'failed')
      this.failures.set(client_id, failure)
      if (host.isConnected()) host.onFailed?.(one)
      return !one.isUnanswered
    } finally {
      this.onTheWay.delete(client_id)
    }
  }

  /** Sent once more only to be deleted, it would reach the other person: the conversation tells whether it is there. */
  private async trace(one: Outgoing): Promise<boolean> {
    const { content, message_type = 'text', sender_id } = one.message
    try {
      const arrived = (await this.host.read(one.to)).find(
        message =>
          Number(message.id) > (one.after ?? Number.POSITIVE_INFINITY) &&
          Number(message.sender_id) === Number(sender_id) &&
          message.content === content &&
          (message.message_type ?? 'text') === message_type,
      )
      if (arrived) await this.host.unsend(arrived.id)
      this.forget(one)
      return true
    } catch {
      return false
    }
  }

  /** Its number is known now. */
  private async delete(one: Outgoing, id: ChatMessage['id'] | undefined) {
    const { client_id } = one.message
    if (id === undefined || this.deleted.has(client_id)) return
    this.deleted.add(client_id)
    try {
      await this.host.unsend(id)
    } catch {
      this.deleted.delete(client_id)
      this.host.show({ ...one.message, id, status: 'sent' }, one.to)
    }
  }

  private forget(one: Outgoing) {
    this.all.delete(one.message.client_id)
    void this.host.store.drop(one)
  }
  private mark(one: Outgoing, status: 'sending' | 'queued' | 'failed') {
    one.message = { ...one.message, status }
    if (isWritten(one)) void this.host.store.keep(one)
    if (!one.isTakenBack) this.host.show(one.message, one.to)
  }
}

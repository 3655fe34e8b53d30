import type { ChatMessage } from '../records/chat.ts'
import { furthest } from './receipts.ts'

// A message can come several times: written here, as the reply to sending it, as the echo to its writer's windows, with
// a page of the conversation. Only the first three know its `client_id`, and no order of them is certain.

/** Begins the id of whatever the backend hasn't stored yet. */
const TEMPORARY = 'temp-'

let lastTime = 0
/** An id for a message that is written now: `temp-gif-1741593600000`. No two are the same. */
export function temporaryId(kind?: string): string {
  lastTime = Math.max(Date.now(), lastTime + 1)
  return `${TEMPORARY}${kind ? `${kind}-` : ''}${lastTime}`
}

/** Whether the backend knows the message by its id. */
export const isStored = ({ id }: Pick<ChatMessage, 'id'>): boolean => !String(id).startsWith(TEMPORARY)

/** A reply or event as a message: some name the id otherwise, or leave it out. */
export const received = <Given extends Partial<ChatMessage>>(given: Given) => {
  const id = given.message_id ?? given.id
  return id === undefined ? given : { ...given, id }
}

const timeOf = ({ created_at }: ChatMessage) => (created_at && Date.parse(created_at)) || 0
/** Oldest first. */
export const byTime = (a: ChatMessage, b: ChatMessage): number =>
  timeOf(a) - timeOf(b) || Number(a.id) - Number(b.id) || 0

/** Names under which a message can come again. */
function namesOf(message: ChatMessage): string[] {
  const names = isStored(message) ? [`id ${message.id}`] : []
  if (message.client_id) names.push(`client ${message.client_id}`)
  const invitation = message.invitation_data?.invitation_id
  if (invitation) names.push(`invitation ${invitation}`)
  // A second try at paying goes out by the first one's name.
  const gift = message.gift_data?.gift_id
  if (gift) names.push(`gift ${gift}`)
  return names
}

/** What two copies of a message say together. */
const together = (known: ChatMessage, news: ChatMessage): ChatMessage => ({
  ...known,
  ...news,
  id: isStored(known) && !isStored(news) ? known.id : news.id,
  client_id: news.client_id ?? known.client_id,
  reply_data: news.reply_data ?? known.reply_data,
  status: furthest(known.status, news.status),
})

/** Puts messages into a thread, where each stands once. New ones come last, known ones keep their place. */
export function join(thread: readonly ChatMessage[], news: readonly ChatMessage[]): ChatMessage[] {
  const joined: (ChatMessage | undefined)[] = [...thread]
  const places = new Map<string, number>()
  const note = (message: ChatMessage, place: number) => {
    for (const name of namesOf(message)) places.set(name, place)
  }
  thread.forEach(note)
  for (const message of news) {
    const copies = new Set(namesOf(message).flatMap(name => places.get(name) ?? []))
    const place = copies.size ? Math.min(...copies) : joined.length
    const whole = [...[...copies].sort((a, b) => a - b).map(copy => joined[copy]!), message].reduce(together)
    for (const copy of copies) joined[copy] = undefined
    joined[place] = whole
    note(whole, place)
  }
  return joined.filter(message => message !== undefined)
}

/** By time; what isn't stored yet comes last, as it was written. */
const inOrder = (thread: ChatMessage[]): ChatMessage[] =>
  thread.sort((a, b) => Number(!isStored(a)) - Number(!isStored(b)) || (isStored(a) ? byTime(a, b) : 0))

/** The thread with an older page of the conversation. */
export const withOlder = (thread: readonly ChatMessage[], page: readonly ChatMessage[]): ChatMessage[] =>
  inOrder(join(thread, page))

/**
 * The thread after its newest messages have been read anew. What is older than them stays for whoever reads there, and
 * so does what came while the reply was on its way. `isAll`: the conversation has no more than these. `before`: the
 * thread as it was when they were asked for.
 */
export function renewed(
  thread: readonly ChatMessage[],
  newest: readonly ChatMessage[],
  isAll: boolean,
  before: readonly ChatMessage[],
): ChatMessage[] {
  const page = [...newest].sort(byTime)
  const [first, last] = [page[0], page.at(-1)]
  const ids = new Set(page.map(({ id }) => String(id)))
  const isKnown = (message: ChatMessage) => ids.has(String(message.id))
  const old = new Set(before.map(({ id }) => String(id)))
  // Between a page and older messages that it doesn't reach, others would be missing for good.
  const reaches = !isAll && thread.some(isKnown)
  const stays = (message: ChatMessage) =>
    // One that is sent stands in the page.
    (!isStored(message) && message.status !== 'sent') ||
    isKnown(message) ||
    !first ||
    !last ||
    // One that was there already has been deleted since.
    (timeOf(message) > timeOf(last) && !old.has(String(message.id))) ||
    (reaches && byTime(message, first) < 0)
  return inOrder(join(thread.filter(stays), page))
}

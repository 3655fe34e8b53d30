import { fetchMessages } from '#core/chat/api.ts'
import { renewed, withOlder } from '#core/chat/thread.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { ofConversation, sameOpening, tellOpened, whenClosed } from '../of-conversation.ts'
import { isOpen, state } from '../state.ts'
import { owned } from './messages.ts'

const MESSAGE_PAGE_SIZE = 30
/** Milliseconds until older messages that didn't come are asked for again, while their reader waits for them. */
const AGAIN = 3000

export const timeline = ofConversation(() => ({
  /** Nothing has come of the thread yet. */
  loadingFirst: true,
  hasFailed: false,
  /** An older page may exist. */
  hasMoreOlder: false,
  loadingOlder: false,
}))

/** What the service counts: neither what is still being sent nor what it will send later. */
const isCounted = ({ id }: Readonly<ChatMessage>) => Number.isInteger(Number(id))
const counted = () => state.currentMessages.filter(isCounted)

function fetchPage(offset: number, signal?: AbortSignal) {
  const { other_user_id, other_profile_secure_id } = state.selectedConversation!
  return fetchMessages(other_user_id, other_profile_secure_id, { limit: MESSAGE_PAGE_SIZE, offset, signal })
}

let running: AbortController | undefined
let newest = Promise.resolve(false)

/** Reads the newest messages of the open conversation, if it is still this person's. A newer load takes over. */
export function loadMessages(userId: unknown): Promise<boolean> {
  if (!isOpen(userId)) return Promise.resolve(false)
  running?.abort()
  running = new AbortController()
  newest = load(running.signal)
  return newest
}
whenClosed(() => running?.abort())

/** Tells whether it could. */
async function load(signal: AbortSignal): Promise<boolean> {
  const isSame = sameOpening()
  const before = [...state.currentMessages]
  try {
    const page = await fetchPage(0, signal)
    if (!isSame()) return false
    if (signal.aborted) return newest
    const isAll = page.length < MESSAGE_PAGE_SIZE
    const first = counted()[0]?.id
    state.currentMessages = renewed(state.currentMessages, page.map(owned), isAll, before)
    // What was known of the beginning holds as long as the thread begins there.
    if (isAll || first !== counted()[0]?.id) timeline.hasMoreOlder = !isAll
    const isLate = timeline.hasFailed
    timeline.hasFailed = false
    timeline.loadingFirst = false
    if (isLate) void tellOpened(state.selectedConversation!)
    return true
  } catch (error) {
    if (!isSame()) return false
    if (signal.aborted) return newest
    console.error('[messages] The thread cannot be loaded:', error)
    // Later loads are the page's own idea: what is shown stays.
    if (!timeline.loadingFirst) return false
    timeline.hasFailed = true
    timeline.loadingFirst = false
    useToast().show('Could not load messages. Please try again.', 'error')
    return false
  }
}

export async function loadMoreOlderMessages() {
  if (!state.selectedConversation || timeline.loadingOlder || !timeline.hasMoreOlder) return
  const isSame = sameOpening()
  timeline.loadingOlder = true
  try {
    // Live messages and unsent ones have moved the older ones since the first page.
    const offset = counted().length
    const page = await fetchPage(offset)
    if (!isSame()) return
    state.currentMessages = withOlder(state.currentMessages, page.map(owned))
    timeline.hasMoreOlder = page.length >= MESSAGE_PAGE_SIZE
  } catch (error) {
    console.error('[messages] Older messages cannot be loaded:', error)
    // Whoever still looks at the beginning would ask again at once.
    await new Promise(resolve => setTimeout(resolve, AGAIN))
  }
  if (isSame()) timeline.loadingOlder = false
}

/** After a first load that failed. */
export function loadFirst() {
  timeline.loadingFirst = true
  return loadMessages(state.selectedConversation?.other_user_id)
}

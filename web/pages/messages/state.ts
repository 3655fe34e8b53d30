import { shallowReactive } from 'vue'
import type { ChatMessage, ConversationSummary } from '#core/records/chat.ts'

export interface CurrentUser {
  /** As the access token names them. */
  id: number | string
  profileSecureId: string
  nickname: string
  avatarUrl: string
}

/** Nobody yet, or a token that can't be read. */
export const nobody: CurrentUser = { id: '', profileSecureId: '', nickname: '', avatarUrl: '' }

const initial = () => ({
  /** The page is still starting. */
  loading: true,
  currentUser: nobody,
  /** The open conversation. It may be missing from the list. */
  selectedConversation: null as Readonly<ConversationSummary> | null,
  /** The open thread, oldest first: see `timeline/messages.ts` for changes. */
  currentMessages: [] as readonly Readonly<ChatMessage>[],
  /** There is no realtime connection. */
  socketDisconnected: false,
})

/**
 * What several features of the page share. The records in it are replaced when something about them changes, never
 * changed inside: only what shows that very record is drawn again.
 */
export const state = shallowReactive(initial())

/** For tests. */
export const resetState = () => Object.assign(state, initial())

/** Whether this is the conversation that is open: to be asked after every wait. */
export const isOpen = (userId: unknown): boolean =>
  !!state.selectedConversation && String(state.selectedConversation.other_user_id) === String(userId)

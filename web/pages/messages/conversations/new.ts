import { shallowReactive } from 'vue'
import { conversationWith } from '#core/chat/own-conversations.ts'
import { newConversation } from '../start/open-named.ts'
import { searchUsers } from './api.ts'
import { selectConversation } from './open.ts'

/** The service finds nobody by fewer letters. */
const LEAST = 2
/** Milliseconds that a search waits for the next letter. */
const PAUSE = 250

/** Somebody who was found by their name. Some answers use shorter names for the fields. */
export interface FoundUser {
  user_id?: number
  id?: number
  profile_secure_id: string
  nick_name?: string
  nickname?: string
  name?: string
  primary_photo_url?: string | null
}
export const nameOf = ({ nick_name, nickname, name }: FoundUser) => nick_name || nickname || name || 'User'

export const compose = shallowReactive({
  showComposeModal: false,
  composeSearch: '',
  composeResults: [] as readonly FoundUser[],
  composeSearching: false,
  hasFailed: false,
})
export const closeCompose = () =>
  Object.assign(compose, {
    showComposeModal: false,
    composeSearch: '',
    composeResults: [],
    composeSearching: false,
    hasFailed: false,
  })

let waiting: ReturnType<typeof setTimeout> | undefined

export function searchUsersForCompose(text: string) {
  compose.composeSearch = text
  clearTimeout(waiting)
  const isWorth = text.trim().length >= LEAST
  compose.composeSearching = isWorth
  if (!isWorth) compose.composeResults = []
  else waiting = setTimeout(search, PAUSE, text)
}
async function search(text: string) {
  const found = await searchUsers(text).catch(() => null)
  // Somebody else is being looked for by now.
  if (text !== compose.composeSearch) return
  if (found) compose.composeResults = found
  compose.hasFailed = !found
  compose.composeSearching = false
}

/** Opens the conversation with somebody, begun or not. */
export function startComposeConversation(user: FoundUser) {
  closeCompose()
  const { profile_secure_id, primary_photo_url = null } = user
  const user_id = (user.user_id ?? user.id)!
  return selectConversation(
    conversationWith(user_id) ??
      newConversation({ user_id, profile_secure_id, nick_name: nameOf(user), primary_photo_url }),
  )
}

import { conversations } from '#core/chat/own-conversations.ts'
import { fetchPerson } from '#core/person/api.ts'
import type { ConversationSummary } from '#core/records/chat.ts'
import type { PublicProfile } from '#core/records/people.ts'
import { selectConversation, showList } from '../conversations/open.ts'
import { state } from '../state.ts'

const WISHES = ['call', 'restore', 'action']

/**
 * What the page's address asks for besides a conversation: a kind of call, "restore" for the call that runs, "gift" for
 * the gifts, or nothing. Whoever loads this page again doesn't call again.
 */
export function takeCall(): string {
  const query = new URLSearchParams(location.search)
  const besides = query.get('action') === 'gift' ? 'gift' : ''
  const wanted = query.get('restore') === '1' ? 'restore' : (query.get('call') ?? besides)
  if (!WISHES.some(name => query.has(name))) return ''
  for (const name of WISHES) query.delete(name)
  const rest = String(query)
  history.replaceState(history.state, '', location.pathname + (rest && `?${rest}`) + location.hash)
  return wanted
}

/** Whom the page's address names: by profile or, in links that people write, by nickname. */
export function namedInAddress(): string {
  const query = new URLSearchParams(location.search)
  return query.get('with') || query.get('start') || ''
}

/** Opens the conversation with that person, also one that nobody has begun yet. Nothing when there is no such person. */
export async function openNamed(name: string) {
  if (!name) return
  const isProfile = /^[\da-f]{32}$/i.test(name)
  const row = conversations.value.value?.find(({ other_profile_secure_id, other_user_name }) =>
    isProfile ? other_profile_secure_id === name : other_user_name.toLowerCase() === name.toLowerCase(),
  )
  if (row) return void selectConversation(row)
  if (!isProfile) return
  try {
    const person = await fetchPerson(name)
    if (person) void selectConversation(newConversation(person))
  } catch (error) {
    console.warn('[messages] This person cannot be looked up:', error)
  }
}

/** After a step in the browser's history. */
export function followAddress() {
  if (!location.pathname.startsWith('/messages')) return
  const name = namedInAddress()
  if (!name) showList()
  else if (state.selectedConversation?.other_profile_secure_id !== name) void openNamed(name)
}

/** Somebody who isn't in the list yet. */
export const newConversation = ({
  user_id,
  profile_secure_id,
  nick_name,
  primary_photo_url,
}: Pick<
  PublicProfile,
  'user_id' | 'profile_secure_id' | 'nick_name' | 'primary_photo_url'
>): ConversationSummary => ({
  other_user_id: user_id,
  other_profile_secure_id: profile_secure_id,
  other_user_name: nick_name || `User ${user_id}`,
  other_user_avatar: primary_photo_url ?? '',
  last_message_content: '',
  last_message_time: '',
  unread_count: 0,
  status: 'offline',
  online: false,
  in_call: false,
})

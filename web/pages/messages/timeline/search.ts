import { ofConversation } from '../of-conversation.ts'
import { state } from '../state.ts'

export const search = ofConversation(() => ({ showMsgSearch: false, msgSearchQuery: '' }))

export function toggleSearch() {
  search.showMsgSearch = !search.showMsgSearch
  search.msgSearchQuery = ''
}
export const closeSearch = () => Object.assign(search, { showMsgSearch: false, msgSearchQuery: '' })

/** The loaded messages that hold the searched text; nothing while there is none to look for. */
export function filteredChatMessages() {
  const words = search.msgSearchQuery.toLowerCase()
  if (!search.showMsgSearch || !words.trim()) return
  return state.currentMessages.filter(({ content }) => content?.toLowerCase().includes(words))
}

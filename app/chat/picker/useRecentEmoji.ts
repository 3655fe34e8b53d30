import { shallowRef } from 'vue'
import { chatKeys } from '#core/storage/chat.ts'

const MOST = 16

function stored(): string[] {
  try {
    const list: unknown = JSON.parse(localStorage.getItem(chatKeys.recentEmoji) ?? '[]')
    return Array.isArray(list) ? list.filter(emoji => typeof emoji === 'string').slice(0, MOST) : []
  } catch {
    return []
  }
}

/** The emoji that somebody has picked lately, the latest first. */
export function useRecentEmoji() {
  const recent = shallowRef(stored())

  function remember(emoji: string) {
    recent.value = [emoji, ...recent.value.filter(other => other !== emoji)].slice(0, MOST)
    try {
      localStorage.setItem(chatKeys.recentEmoji, JSON.stringify(recent.value))
    } catch {
      // They last as long as the chat is open.
    }
  }
  return { recent, remember }
}

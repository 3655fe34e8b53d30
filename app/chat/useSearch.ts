import { computed, ref } from 'vue'
import type { ChatMessage } from '#core/records/chat.ts'

/** Finds a text in the messages that are loaded. */
export function useSearch(messages: () => readonly ChatMessage[]) {
  const isOpen = ref(false)
  const query = ref('')
  /** Nothing while there is nothing to look for. */
  const results = computed(() => {
    const wanted = query.value.trim().toLowerCase()
    if (!wanted) return null
    return messages().filter(
      ({ content, message_type = 'text' }) =>
        typeof content === 'string' && !WORDLESS.has(message_type) && content.toLowerCase().includes(wanted),
    )
  })
  function close() {
    isOpen.value = false
    query.value = ''
  }
  return { isOpen, query, results, close }
}

/** Their content is for machines. */
const WORDLESS = new Set(['location', 'gif', 'gift', 'image'])

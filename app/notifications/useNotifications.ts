import { ref } from 'vue'
import { useApi } from '../session/useApi.ts'

const unreadCount = ref(0)

async function fetchUnreadCount() {
  try {
    const reply = await useApi().get<{ count?: number }>('/api/notifications/unread-count')
    unreadCount.value = reply.count ?? 0
  } catch {
    // The last known count stays.
  }
}

export const useNotifications = () => ({ unreadCount, fetchUnreadCount })

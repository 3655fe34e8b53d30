import { router } from '../boot/router.ts'

/** Whether the chat with this person is open: what comes there is read at once. */
export function isReading(userId: unknown): boolean {
  const { name, params } = router.currentRoute.value
  return name === 'chat' && String(params.otherUserId) === String(userId)
}

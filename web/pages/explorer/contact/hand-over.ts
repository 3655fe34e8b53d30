import { noteWishedCall } from '#web/calls/wished-call.ts'
import { goTo } from '#web/navigation/go-to.ts'

export type CallType = 'audio' | 'video'

/** The messages page opens the conversation and, when asked to, starts the call. */
export function toMessages(profileSecureId: string, call?: CallType) {
  if (call) noteWishedCall(profileSecureId)
  goTo('messages', profileSecureId ? { with: profileSecureId, ...(call && { call }) } : {}, '/messages/')
}

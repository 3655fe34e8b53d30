import { goTo } from '#web/navigation/go-to.ts'

export type CallType = 'audio' | 'video'

/** The messages page opens the conversation and, when asked to, starts the call. */
export const toMessages = (profileSecureId: string, call?: CallType) =>
  goTo('messages', profileSecureId ? { with: profileSecureId, ...(call && { call }) } : {}, '/messages/')

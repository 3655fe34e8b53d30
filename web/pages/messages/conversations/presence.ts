import { shallowReactive } from 'vue'
import { fetchPresence } from '#core/chat/api.ts'
import type { PresenceStatus } from '#core/records/discovery.ts'
import { changePerson } from './list.ts'

/** Milliseconds without news after which somebody no longer counts as typing. */
const TYPING = 3000

/** Who is typing now, by user id, each with the timer that ends it. */
const typing = shallowReactive(new Map<string, ReturnType<typeof setTimeout>>())
export const isTyping = (userId: unknown): boolean => typing.has(String(userId))

export function showTyping(userId: unknown) {
  stopTyping(userId)
  const id = String(userId)
  typing.set(
    id,
    setTimeout(() => typing.delete(id), TYPING),
  )
}
export function stopTyping(userId: unknown) {
  clearTimeout(typing.get(String(userId)))
  typing.delete(String(userId))
}
export function forgetTyping() {
  for (const id of typing.keys()) stopTyping(id)
}

export function updateUserStatus(userId: unknown, { status, online }: PresenceStatus) {
  const now = status || (online === true ? 'online' : 'offline')
  changePerson(userId, { status: now, online: now !== 'offline', in_call: now === 'in_call' })
}

/** A failure leaves it to the next event. */
export async function fetchPartnerStatus(userId: number) {
  const presence = await fetchPresence(userId).catch(() => null)
  if (presence) updateUserStatus(userId, presence)
}

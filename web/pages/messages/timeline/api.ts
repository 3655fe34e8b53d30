/*
 * Reports messages or a whole conversation as read: both wait for `byOwnWill` before the request
 * starts, swallow a decided refusal and pass other errors on.
 */
import * as chat from '#core/chat/api.ts'
import { isDecided } from '#core/errors/unclear.ts'
import { LATER } from '#core/page/service.ts'
import { byOwnWill } from '../start/first-touch.ts'

/** Refused or not, the messages have been seen here. */
async function tell(send: () => Promise<unknown>) {
  await byOwnWill()
  await send().catch(error => {
    if (!isDecided(error)) throw error
  })
}
export const markRead = (ids: number[]) => tell(() => chat.markRead(ids, LATER))
export const markConversationRead = (userId: number) => tell(() => chat.markConversationRead(userId, LATER))

/*
 * Keeps the looks of whoever is signed in, telling them through markRead and again when the
 * network returns.
 */
import { markRead } from '#core/chat/api.ts'
import { makeLooks } from '#core/chat/own-looks.ts'
import { whoIsHere } from '../../session/who-is-here.ts'

export const { look, wasLookedAt, isSpent, tellLooks } = makeLooks({ whoIsHere, tell: id => markRead([id]) })
window.addEventListener('lu:network-online', tellLooks)

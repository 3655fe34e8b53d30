import { makeLooks } from '#core/page/looks.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import { markRead } from '../api.ts'

export const { look, wasLookedAt, isSpent, tellLooks } = makeLooks({ whoIsHere, tell: id => markRead([id]) })
window.addEventListener('lu:network-online', tellLooks)

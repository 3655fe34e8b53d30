import type { LiveChatMessage } from '#core/records/live.ts'
import { slot } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { count, waitFor } from '../limits.ts'
import { isVerifiedGuest } from './audience.ts'
import { type Live, OVER } from './live.ts'
import { runningLive } from './sessions.ts'
import { about, tellRoomOf } from './tell.ts'
import { isGold } from './vip.ts'

const LONGEST = 300
/** Lines of one person in so many seconds. The room shows five: a flood would silence everybody else. */
const USUAL = { most: 8, seconds: 10 }
const SLOW = { most: 1, seconds: 5 }
const RUDE = /\b(idiot|stupid|shut up|ugly|loser|bitch|bastard|fuck\w*|shit\w*|asshole)\b/i
const LINK =
  /\bhttps?:\/\/|\bwww\.|\b[a-z0-9-]+\.((com|net|org|io|co|me|app|link|xyz|gg|ly|tv|ru)\b|[a-z]{2,}\/\S)/i
/** Without invisible letters, and with wide ones made usual: they would hide a word or a link. */
const plainly = (text: string) => text.normalize('NFKC').replace(/\p{Cf}/gu, '')

/** What each person wrote last, to know a line that comes twice. */
const linesOf = slot(() => new Map<Person, LiveChatMessage[]>())

function whyNot(world: World, me: Person, { host, id, wish }: Live, text: string): string | undefined {
  if (me === host) return
  if (wish.mod_verified_only && !isVerifiedGuest(me)) return 'Only verified people can comment here.'
  if (wish.mod_filter_rude && RUDE.test(plainly(text))) return 'Please keep it kind.'
  if (wish.mod_no_links && LINK.test(plainly(text))) return 'No links in this room, please.'
  const limit = { what: `line ${id} ${me.user_id}`, ...(wish.mod_slow_mode ? SLOW : USUAL) }
  const wait = waitFor(world, limit)
  if (wait) return `${wish.mod_slow_mode ? 'Slow mode' : 'Not so fast'}: write again in ${wait} s.`
  count(world, limit)
}

/** Three times the same is kept from the room, without telling the others. */
const isSpam = (earlier: LiveChatMessage[], text: string) =>
  earlier.length > 1 && earlier.slice(-2).every(line => line.text === text)

export function say(world: World, me: Person, id: unknown, connection: string, line: string, msg_id: string) {
  const live = runningLive(world, id)
  const text = line.trim()
  const tell = (answer: object) => world.emitTo(connection, 'live:chat_ack', { msg_id, ...answer })
  const refuse = (reason: string) => tell({ status: 'rejected', reason })
  if (!live) return refuse(OVER)
  if (!live.members.has(connection)) return refuse('Join the session first.')
  if (!text) return refuse('There is nothing to send.')
  if (text.length > LONGEST) return refuse(`At most ${LONGEST} characters, please.`)
  const lines = linesOf(world).get(me) ?? []
  const twin = lines.find(line => line.msg_id === msg_id)
  if (twin) return world.emitTo(connection, 'live:chat_message', twin)
  const reason = whyNot(world, me, live, text)
  if (reason) return refuse(reason)
  const message: LiveChatMessage = {
    ...about(live),
    profile_secure_id: me.profile_secure_id,
    nickname: me.profile.nick_name,
    text,
    msg_id,
    verified_guest: me !== live.host && isVerifiedGuest(me),
    is_vip_gold: isGold(world, live, me),
  }
  const hidden = isSpam(lines, text)
  linesOf(world).set(me, [...lines.slice(-19), message])
  if (hidden) return tell({ shadow: true })
  live.sums.messages++
  live.sums.fans.set(me, (live.sums.fans.get(me) ?? 0) + 1)
  // An acknowledgement before it would make the sender's own window take this for somebody else's line.
  tellRoomOf(world, live, me, 'live:chat_message', message)
}

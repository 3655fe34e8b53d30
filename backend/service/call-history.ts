import type { CallHistoryEntry, CallRejectReason, CallType } from '#core/records/calls.ts'
import { slot } from '../kit.ts'
import { sampleCalls } from '../people/calls.ts'
import type { Person, World } from '../world.ts'
import { isBlocked } from './blocks.ts'
import { messagesOf, tellUnread } from './messages.ts'

/** A call, once it is over. */
export interface PastCall {
  caller: Person
  callee: Person
  type: CallType
  status: string
  /** When it began. */
  at: number
  /** Seconds that the two talked. */
  duration: number
}

const MOST = 50

/** Newest first. */
const callsOf = slot((world): (PastCall & { id: number })[] =>
  sampleCalls(world).map(call => ({ ...call, id: world.newId() })),
)

/** What the conversation says about a call. Others happen without a word: the callee has refused them beforehand. */
const lines: Record<string, string> = {
  missed: 'No answer 📵',
  offline: 'No answer 💤',
  rejected: 'Declined 🚫',
  busy: 'No answer, busy 📞',
  failed: 'Connection lost 📵',
  not_matched: 'You can call once you match with each other 👥',
}
/** How a refused call stands in the history. */
const statuses: Partial<Record<CallRejectReason, string>> = {
  privacy_matches_only: 'not_matched',
  privacy_nobody: 'unavailable',
}
export const statusOf = (reason: CallRejectReason | undefined) =>
  (reason && statuses[reason]) ?? reason ?? 'failed'

function lineOf({ type, status, duration }: PastCall): string | undefined {
  const sign = type === 'video' ? '📹' : '📞'
  if (status !== 'completed') return lines[status] && `${sign} ${lines[status]}`
  const length = duration < 60 ? `${duration} s` : `${Math.round(duration / 60)} min`
  return `${sign} ${type === 'video' ? 'Video' : 'Audio'} call · ${length} ✅`
}

/** Keeps a call that is over, and writes it into the conversation of the two. */
export function noteCall(world: World, call: PastCall) {
  callsOf(world).unshift({ ...call, id: world.newId() })
  const { caller, callee, status } = call
  const content = lineOf(call)
  if (!content) return
  const at = world.now()
  messagesOf(world).push({
    id: world.newId(),
    from: caller,
    to: callee,
    content,
    type: 'call_log',
    at,
    delivered_at: at,
    // Whoever took part knows of it.
    read_at: ['completed', 'rejected'].includes(status) ? at : undefined,
    reactions: new Map(),
  })
  for (const person of [caller, callee])
    world.emit(person, 'call_log_notification', { senderId: caller.user_id, recipientId: callee.user_id })
  tellUnread(world, callee)
}

/** Somebody's calls as that person sees them. What the callee had refused beforehand is the caller's alone. */
export const callsWith = (world: World, me: Person): CallHistoryEntry[] =>
  callsOf(world)
    .filter(call => call.caller === me || (call.callee === me && !!lineOf(call)))
    .filter(({ caller, callee }) => !isBlocked(world, caller, callee))
    .slice(0, MOST)
    .map(({ id, caller, callee, type, status, at, duration }) => {
      const other = caller === me ? callee : caller
      return {
        id,
        caller_id: caller.user_id,
        callee_id: callee.user_id,
        call_type: type,
        call_direction: caller === me ? 'outgoing' : 'incoming',
        status,
        duration,
        created_at: new Date(at).toISOString(),
        other_user_name: other.profile.nick_name,
        other_user_avatar: other.profile.primary_photo_url ?? '',
        other_profile_secure_id: other.profile_secure_id,
      }
    })

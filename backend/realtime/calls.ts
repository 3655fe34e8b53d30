import type { CallRejection, CallType, IncomingCall } from '#core/records/calls.ts'
import type { ServerEvents } from '#core/records/events.ts'
import { events, slot } from '../kit.ts'
import { noteCall, statusOf } from '../service/call-history.ts'
import { policyAgainst, useGift } from '../service/call-policy.ts'
import type { Person, World } from '../world.ts'

/** Shortly before callers give up by themselves, so that the callee learns of a missed call, not of a cancelled one. */
const RING_MS = 55_000
/** How long a call waits for somebody whose connection was lost. */
const GRACE_MS = 20_000

/** Tells a connection what was said before it was made. */
type Repeat = (connection: string) => void

interface Call {
  id: string
  caller: Person
  callee: Person
  type: CallType
  at: number
  answered: boolean
  answeredAt?: number
  /** The connection over which each of the two takes part. The callee has none before the answer. */
  lines: Map<Person, string>
  /** Calls off the end that waits for somebody's return. */
  awaited: Map<Person, () => void>
  stopRinging: () => void
  /** What whoever connects during the ring has to hear, in order. */
  said: Repeat[]
}

const callsOf = slot(() => new Map<string, Call>())

/** What was said to people without a connection. They may be back in a moment, in the same call. */
const unheardOf = slot(() => new Map<Person, Repeat[]>())
function tell<Event extends keyof ServerEvents>(
  world: World,
  to: Person,
  event: Event,
  payload: ServerEvents[Event],
) {
  if (world.online(to)) return world.emit(to, event, payload)
  const unheard = unheardOf(world)
  unheard.set(to, [...(unheard.get(to) ?? []), back => world.emitTo(back, event, payload)])
}

const callsWith = (world: World, person: Person) =>
  [...callsOf(world).values()].filter(({ caller, callee }) => caller === person || callee === person)
const otherIn = ({ caller, callee }: Call, me: Person) => (caller === me ? callee : caller)

/** Whoever lost the connection may have lost the call with it, and can be called again. */
const isBusy = (world: World, person: Person, caller: Person) =>
  callsWith(world, person).some(
    call => otherIn(call, person) !== caller && call.lines.size === (call.answered ? 2 : 1),
  )

function close(world: World, call: Call, status = call.answered ? 'completed' : 'missed') {
  call.stopRinging()
  callsOf(world).delete(call.id)
  const { caller, callee, type, at, answeredAt } = call
  const duration = answeredAt ? Math.round((world.now() - answeredAt) / 1000) : 0
  noteCall(world, { caller, callee, type, status, at, duration })
}

/** A client may have given a call up without a word. Whoever takes up another one has left it for certain. */
function leaveOthers(world: World, me: Person, connection: string, kept?: Call) {
  for (const call of callsWith(world, me)) {
    if (call === kept) continue
    close(world, call)
    tell(world, otherIn(call, me), 'call_ended', { call_id: call.id })
    world.emit(me, 'call_ended', { call_id: call.id }, connection)
  }
}

function whyNot(world: World, caller: Person, callee: Person): CallRejection | undefined {
  const against = policyAgainst(world, caller, callee)
  if (against) return against
  if (!world.online(callee)) return { reason: 'offline' }
  if (isBusy(world, callee, caller)) return { reason: 'busy' }
}

function ring(world: World, call: Call, request: Pick<IncomingCall, 'call_type' | 'offer'>) {
  const { id: call_id, caller, callee } = call
  const { profile } = caller
  const incoming: IncomingCall = {
    call_id,
    caller_id: caller.user_id,
    caller_profile_secure_id: caller.profile_secure_id,
    caller_name: profile.nick_name,
    caller_avatar: profile.primary_photo_url ?? '',
    caller_trust_score: profile.reputation_score ?? null,
    caller_trust_tier: profile.trust_tier ?? '',
    caller_is_verified_identity: !!profile.is_verified_identity,
    caller_liveness_verified: !!profile.liveness_verified,
    ...request,
  }
  call.said.push(connection => world.emitTo(connection, 'incoming_call', incoming))
  world.emit(callee, 'incoming_call', incoming)
  call.stopRinging = world.after(RING_MS, () => {
    close(world, call)
    tell(world, callee, 'call_timeout', { call_id })
    tell(world, caller, 'call_rejected', { call_id, reason: 'timeout' } satisfies CallRejection)
  })
}

export function endCall(world: World, me: Person, call_id: string) {
  const call = callsWith(world, me).find(({ id }) => id === call_id)
  if (!call) return
  close(world, call, !call.answered && me === call.callee ? 'rejected' : undefined)
  // Given up before it was taken: the person's other windows ring no longer.
  if (!call.answered && me === call.callee) world.emit(me, 'call_timeout', { call_id })
  tell(world, otherIn(call, me), 'call_ended', { call_id })
}

export default events(on => {
  on(
    'initiate_call',
    { callee_id: 'number', call_type: 'text', offer: 'record' },
    (me, { callee_id, call_type, offer }, world, connection) => {
      const callee = world.find({ user_id: callee_id })
      const refuse = (why: CallRejection) => world.emitTo(connection, 'call_rejected', why)
      if (!callee || callee === me) return refuse({ reason: 'unavailable' })
      const type = call_type === 'video' ? 'video' : 'audio'
      const at = world.now()
      const refusal = whyNot(world, me, callee)
      if (refusal) {
        noteCall(world, { caller: me, callee, type, status: statusOf(refusal.reason), at, duration: 0 })
        return refuse(refusal)
      }
      leaveOthers(world, me, connection)
      const id = String(world.newId())
      const lines = new Map([[me, connection]])
      const call: Call = {
        id,
        caller: me,
        callee,
        type,
        at,
        answered: false,
        lines,
        awaited: new Map(),
        stopRinging() {},
        said: [],
      }
      callsOf(world).set(id, call)
      world.emitTo(connection, 'call_ringing', { call_id: id })
      ring(world, call, { call_type: type, offer })
    },
  )

  on('answer_call', { call_id: 'text', action: 'text' }, (me, { call_id, action }, world, connection) => {
    const call = callsOf(world).get(call_id)
    if (call?.lines.get(me) === connection) return
    // Too late, or not theirs to answer: otherwise the client would wait for somebody who never comes.
    if (call?.callee !== me || call.answered) return world.emitTo(connection, 'call_ended', { call_id })
    world.emit(me, 'call_answered_elsewhere', { call_id }, connection)
    if (action !== 'accept') {
      close(world, call, 'rejected')
      return tell(world, call.caller, 'call_rejected', { call_id })
    }
    leaveOthers(world, me, connection, call)
    call.stopRinging()
    call.answered = true
    call.answeredAt = world.now()
    call.lines.set(me, connection)
    useGift(world, call.caller, me)
    tell(world, call.caller, 'call_accepted', { call_id })
    world.emitTo(connection, 'call_started', { call_id })
  })

  on('webrtc_signal', { call_id: 'text', type: 'text', data: 'record' }, (me, signal, world, connection) => {
    const call = callsOf(world).get(signal.call_id)
    if (!call || (me !== call.caller && !(me === call.callee && call.answered))) return
    call.lines.set(me, connection)
    if (!call.answered) call.said.push(back => world.emitTo(back, 'webrtc_signal', signal))
    tell(world, otherIn(call, me), 'webrtc_signal', signal)
  })

  on('end_call', { call_id: 'text', duration: 'number' }, (me, { call_id }, world) =>
    endCall(world, me, call_id),
  )

  // A push may have woken the phone, or it was without a network for a moment.
  on('connect', {}, (me, _, world, connection) => {
    for (const repeat of unheardOf(world).get(me) ?? []) repeat(connection)
    unheardOf(world).delete(me)
    for (const { callee, answered, said } of callsWith(world, me))
      if (callee === me && !answered) for (const repeat of said) repeat(connection)
  })

  on('disconnect', {}, (me, _, world, connection) => {
    for (const call of callsWith(world, me)) {
      if (call.lines.get(me) === connection) call.lines.delete(me)
      // A phone that rings may come back as long as the ring lasts.
      if (world.online(me) || (me === call.callee && !call.answered)) continue
      call.awaited.get(me)?.()
      const end = () => {
        if (world.online(me) || callsOf(world).get(call.id) !== call) return
        close(world, call)
        tell(world, otherIn(call, me), 'call_ended', { call_id: call.id })
      }
      call.awaited.set(me, world.after(GRACE_MS, end))
    }
  })
})

import {
  computed,
  type MaybeRefOrGetter,
  readonly,
  ref,
  shallowReadonly,
  shallowRef,
  toValue,
  watch,
} from 'vue'
import type { Listener, Listeners } from '#core/globals/realtime.ts'
import { isSameSession } from '#core/live/same-session.ts'
import { listen } from '#core/realtime/listen.ts'
import type { ClientEvents } from '#core/records/events.ts'
import type {
  LiveNotice,
  LiveSession,
  LiveSessionId,
  LiveTarget,
  StageGuest,
  StageInvite,
} from '#core/records/live.ts'
import { liveKeys } from '#core/storage/live.ts'
import { useCountdown } from '#ui/useCountdown.ts'
import { useLater } from '#ui/useLater.ts'
import { useToast } from '#ui/useToast.ts'
import type { useSocket } from '../../realtime/useSocket.ts'

/** The host's seat included. */
export const STAGE_SEATS = 4
/** Milliseconds for which a new guest is marked as one. */
const NEW_FOR = 2000
/** Seconds that an invitation lasts, where the phone's clock says that it ran out before it came. */
const USUAL = 24

const NO_CONNECTION = 'No connection right now. Try again in a moment.'

/** What a host says about one person of the room. */
type EventAboutOne = {
  [Name in keyof ClientEvents]: ClientEvents[Name] extends LiveTarget ? Name : never
}[keyof ClientEvents]

export type StageSeat = StageGuest & { justJoined?: boolean }

const without = <Entry extends StageGuest>(list: readonly Entry[], id: string): Entry[] =>
  list.filter(one => one.profile_secure_id !== id)
const find = (list: readonly StageGuest[], id: string) => list.find(one => one.profile_secure_id === id)

/** Who is on the stage of the open session, who is invited there, and who has raised a hand. */
export function useStageInvites(
  sessionId: MaybeRefOrGetter<LiveSessionId | undefined>,
  socket: Pick<ReturnType<typeof useSocket>, 'on' | 'off' | 'emit' | 'isConnected'>,
  /** The signed-in person's `profile_secure_id`. */
  me: () => string | undefined,
) {
  const { showOnce } = useToast()
  const later = useLater()
  const countdown = useCountdown()

  const requests = shallowRef<StageGuest[]>([])
  const pendingGuests = shallowRef<StageGuest[]>([])
  const acceptedGuests = shallowRef<StageSeat[]>([])
  const myInvite = shallowRef<StageInvite | null>(null)
  const handRaised = ref(false)
  /** The person has said yes, and the server hasn't let them on the stage yet. */
  let hasAccepted = false
  /** Counts what has changed the lists. */
  let changes = 0

  function dropInvite() {
    myInvite.value = null
    countdown.stop()
  }
  // What one room knows means nothing in the next.
  watch(
    () => toValue(sessionId),
    () => {
      requests.value = pendingGuests.value = acceptedGuests.value = []
      handRaised.value = hasAccepted = false
      dropInvite()
    },
    { flush: 'sync' },
  )

  /** The open session, if it can be told anything now: what happens on a stage is bound to its moment. */
  function reach(): LiveSessionId | undefined {
    const session_id = toValue(sessionId)
    if (session_id === undefined || socket.isConnected()) return session_id
    showOnce(NO_CONNECTION, 'warning')
  }

  /** Tells the server something about one person of the room, if that can be told now. */
  function tell(event: EventAboutOne, target_profile_secure_id: string): boolean {
    const session_id = target_profile_secure_id ? reach() : undefined
    if (session_id === undefined) return false
    socket.emit(event, { session_id, target_profile_secure_id })
    changes++
    return true
  }

  function inviteGuest(id: string, name = 'Guest') {
    if (!tell('live:invite_guest', id)) return
    if (!find(pendingGuests.value, id))
      pendingGuests.value = [...pendingGuests.value, { profile_secure_id: id, name }]
    requests.value = without(requests.value, id)
    showOnce(`Invite sent to ${name}`, 'info')
  }
  function cancelInvite(id: string) {
    if (!tell('live:cancel_invite', id)) return
    pendingGuests.value = without(pendingGuests.value, id)
    showOnce('Invite cancelled', 'info')
  }
  function respond(accept: boolean) {
    if (!myInvite.value) return
    // Whoever says nothing is taken off by the server, too.
    const session_id = accept ? reach() : toValue(sessionId)
    if (session_id === undefined) return
    if (socket.isConnected()) socket.emit('live:guest_response', { session_id, accept })
    if (accept) localStorage.setItem(liveKeys.stage, String(session_id))
    hasAccepted = accept
    dropInvite()
  }
  watch(countdown.left, left => left || respond(false))

  function raiseHand() {
    const session_id = reach()
    if (session_id === undefined) return
    handRaised.value = true
    socket.emit('live:raise_hand', { session_id })
    showOnce('Hand raised — waiting for host', 'info')
  }
  function lowerHand() {
    const session_id = reach()
    if (session_id === undefined) return
    handRaised.value = false
    socket.emit('live:lower_hand', { session_id })
  }

  /** Somebody is no longer invited. Rooms also hear of invitations that others had. */
  function withdraw(id: string): { guest?: StageGuest; wasMine: boolean } {
    const guest = find(pendingGuests.value, id)
    pendingGuests.value = without(pendingGuests.value, id)
    const isMine = !id || id === me()
    const wasMine = isMine && (!!myInvite.value || hasAccepted)
    if (isMine) {
      hasAccepted = false
      dropInvite()
    }
    return { guest, wasMine }
  }

  type StageEvent = Extract<keyof Listeners, `live:${'guest' | 'invite' | 'request'}_${string}`>
  /** Only what is told of the open session. */
  const here =
    <Name extends StageEvent>(act: Listener<Name>): Listener<Name> =>
    event => {
      const id = (event as LiveNotice | undefined)?.session_id
      if (!isSameSession(toValue(sessionId), id)) return
      changes++
      act(event)
    }
  const listeners = {
    'live:guest_invited': here<'live:guest_invited'>(invite => {
      myInvite.value = invite
      // It has done its work.
      handRaised.value = false
      if (!invite.expires_at) return
      const seconds = Math.floor((Date.parse(invite.expires_at) - Date.now()) / 1000)
      countdown.start(seconds > 0 ? seconds : USUAL)
    }),
    'live:guest_joined': here<'live:guest_joined'>(({ profile_secure_id: id, name: told }) => {
      const name = find(pendingGuests.value, id)?.name || told || 'Guest'
      pendingGuests.value = without(pendingGuests.value, id)
      requests.value = without(requests.value, id)
      if (id === me()) {
        handRaised.value = hasAccepted = false
        dropInvite()
      }
      if (find(acceptedGuests.value, id)) return
      acceptedGuests.value = [...acceptedGuests.value, { profile_secure_id: id, name, justJoined: true }]
      later(() => {
        acceptedGuests.value = acceptedGuests.value.map(one =>
          one.profile_secure_id === id ? { ...one, justJoined: false } : one,
        )
      }, NEW_FOR)
      showOnce(`${name} joined the stage`, 'success')
    }),
    'live:guest_declined': here<'live:guest_declined'>(({ profile_secure_id }) => {
      const { guest } = withdraw(profile_secure_id)
      if (guest) showOnce(`${guest.name} declined the invite`, 'info')
      // The host has thought better of it.
      if (profile_secure_id === myInvite.value?.host_profile_secure_id) dropInvite()
    }),
    'live:invite_cancelled': here<'live:invite_cancelled'>(({ profile_secure_id }) => {
      if (withdraw(profile_secure_id).wasMine) showOnce('Invite was cancelled by the host', 'info')
    }),
    'live:invite_expired': here<'live:invite_expired'>(({ profile_secure_id }) => {
      const wasLate = hasAccepted
      const { guest, wasMine } = withdraw(profile_secure_id)
      if (guest) showOnce(`${guest.name}'s invite expired`, 'info')
      else if (wasMine && wasLate) showOnce('The invitation had run out', 'info')
    }),
    'live:request_added': here<'live:request_added'>(({ profile_secure_id, name }) => {
      if (find(requests.value, profile_secure_id)) return
      const raised_at = new Date().toISOString()
      requests.value = [...requests.value, { profile_secure_id, name: name || 'Viewer', raised_at }]
    }),
    'live:request_removed': here<'live:request_removed'>(({ profile_secure_id }) => {
      requests.value = without(requests.value, profile_secure_id)
    }),
    'live:guest_removed': here<'live:guest_removed'>(({ profile_secure_id }) => {
      acceptedGuests.value = without(acceptedGuests.value, profile_secure_id)
      pendingGuests.value = without(pendingGuests.value, profile_secure_id)
    }),
    // Whoever has lost the connection has lost their place in the line, too.
    'live:join_ack': answer => {
      const session_id = toValue(sessionId)
      const isIn = session_id !== undefined && answer?.status !== 'rejected' && !answer?.error
      if (isIn && handRaised.value) socket.emit('live:raise_hand', { session_id })
    },
  } satisfies Listeners

  let stopListening = () => {}
  const bind = () => {
    stopListening = listen(socket, listeners)
  }
  const unbind = () => {
    stopListening()
    countdown.stop()
  }

  /** Takes over what the server says of the stage. Lists that it leaves out stay as they are. */
  function hydrateFromSession(session: Pick<LiveSession, 'guests' | 'pending_guests' | 'requests'> | null) {
    const { guests, pending_guests, requests: raised } = session ?? {}
    if (Array.isArray(pending_guests))
      pendingGuests.value = pending_guests.map(one => ({ ...one, name: one.name || 'Guest' }))
    if (Array.isArray(raised))
      requests.value = raised.map(one => ({ ...one, name: one.name || one.nickname || 'Viewer' }))
    if (Array.isArray(guests))
      acceptedGuests.value = guests.map(one => ({
        ...one,
        name: one.name || 'Guest',
        justJoined: !!acceptedGuests.value.find(known => known.profile_secure_id === one.profile_secure_id)
          ?.justJoined,
      }))
  }

  return {
    requests: shallowReadonly(requests),
    pendingGuests: shallowReadonly(pendingGuests),
    acceptedGuests: shallowReadonly(acceptedGuests),
    myInvite: shallowReadonly(myInvite),
    /** Seconds until the own invitation runs out. */
    countdown: computed(() => (myInvite.value ? countdown.left.value : 0)),
    handRaised: readonly(handRaised),
    openSeats: computed(() =>
      Math.max(0, STAGE_SEATS - 1 - acceptedGuests.value.length - pendingGuests.value.length),
    ),
    /** The host's seat included. */
    filled: computed(() => 1 + acceptedGuests.value.length),
    requestCount: computed(() => requests.value.length),
    /** Tells whether nothing has changed here since: a reply that was on its way meanwhile is older. */
    sameStage() {
      const before = changes
      return () => before === changes
    },
    tell,
    inviteGuest,
    cancelInvite,
    respond,
    raiseHand,
    lowerHand,
    bind,
    unbind,
    hydrateFromSession,
    // For whoever has heard of it by another way than the connection.
    _onGuestInvited: listeners['live:guest_invited'],
    _onGuestJoined: listeners['live:guest_joined'],
    _onGuestDeclined: listeners['live:guest_declined'],
    _onInviteCancelled: listeners['live:invite_cancelled'],
    _onInviteExpired: listeners['live:invite_expired'],
    _onRequestAdded: listeners['live:request_added'],
    _onRequestRemoved: listeners['live:request_removed'],
  }
}
export type Stage = ReturnType<typeof useStageInvites>

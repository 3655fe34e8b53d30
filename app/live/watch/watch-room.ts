import { computed, ref, watch } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { isSameSession } from '#core/live/same-session.ts'
import type { LiveSession } from '#core/records/live.ts'
import { liveKeys } from '#core/storage/live.ts'
import { useCountdown } from '#ui/useCountdown.ts'
import { useTimer } from '#ui/useTimer.ts'
import { call } from '../../calls/state.ts'
import { useConnectionState } from '../../realtime/useConnectionState.ts'
import { useSocketEvent } from '../../realtime/useSocket.ts'
import { usePictureWait } from '../media/usePictureWait.ts'
import type { LiveRoom } from '../room/live-room.ts'
import { useRoomEvent } from '../room/useRoomEvent.ts'
import { useIsAppAway } from '../useIsAppAway.ts'
import type { LiveRooms } from '../useLiveRooms.ts'
import { useLiveSessions } from '../useLiveSessions.ts'

/** Milliseconds until a join that nobody has answered means that the host is away. */
const ANSWER = 8000
/** Milliseconds for which a host may be missing before anybody is told. */
const BLINK = 5000
/** Seconds for which a viewer waits for the host. */
const PATIENCE = 30
/** Milliseconds between two knocks at a door that nobody has opened yet. */
const KNOCK = 10_000

/** Refusals of a room come by an event that other subjects use, too. */
const ABOUT_ROOM = /\b(session|join|live|invalid)/i
const REFUSED = 'Could not join session'

interface Ways {
  /** Out of the room, with a line that says why. */
  leave: (why: string, type?: 'info' | 'error') => void
  /** Out of a room that is over. */
  end: (reason?: string) => void
}

/** What somebody goes through who watches a stream, from the join to the end. Made in the room's `run`. */
export function watchRoom(
  room: LiveRoom,
  { media, me, stage, refreshRoom }: LiveRooms,
  { leave, end }: Ways,
) {
  const { emitJoin } = useLiveSessions()
  const { isConnected } = useConnectionState()
  const { session, isJoined } = room
  const isOnBreak = ref(session.value.status === 'paused')

  // The host's picture.
  const host = computed(() => media.participants.get(session.value.host_profile_secure_id))
  const hostTrack = computed(() => host.value?.videoTrack ?? null)
  const isPictureMissing = usePictureWait(
    () => session.value.video_enabled && !isOnBreak.value,
    () => !!hostTrack.value,
  )

  // The person's own place: before the stage, or on it.
  const isOnStage = computed(() => stage.acceptedGuests.value.some(one => one.profile_secure_id === me.value))
  const isAppAway = useIsAppAway()
  const HERE = String(room.id)
  const LEFT = `left ${room.id}`
  const place = () => localStorage.getItem(liveKeys.stage)
  /** Not with the camera of a device that never said yes. */
  const isOwnPlace = () => place() === HERE || place() === LEFT
  const isElsewhere = () => isOnStage.value && !isOwnPlace()
  /** They have left it, and the server doesn't know yet. */
  const hasLeftStage = ref(place() === LEFT)
  /** Nobody is seen or heard without knowing it, or any longer than they want, whatever the server makes of it. */
  const isSending = computed(() => isOnStage.value && !hasLeftStage.value && !isAppAway.value && isOwnPlace())
  function enterMedia() {
    const { video_enabled, format } = session.value
    // Back from a locked phone, their place may be gone: the next connection tells.
    if (!room.isOpen() || (isSending.value && !isConnected.value)) return
    if (isElsewhere()) return media.stayOut(room.id)
    if (!isOnBreak.value && (video_enabled || format === 'audio'))
      void media.connectLiveRoom(room.id, isSending.value)
  }
  watch(isSending, now => {
    // Where the stage could not be entered, they go back to watching.
    if (now || !media.room.value) void media.leave().then(enterMedia)
    else media.unpublish().catch(error => console.warn('[Live] Could not leave the stage:', error))
  })

  function leaveStage() {
    hasLeftStage.value = true
    localStorage.setItem(liveKeys.stage, LEFT)
    if (isConnected.value) stage.tell('live:remove_guest', me.value ?? '')
  }
  watch(isOnStage, isOn => {
    hasLeftStage.value = isOn && place() === LEFT
    // The next yes may be another device's.
    if (!isOn && isOwnPlace()) localStorage.removeItem(liveKeys.stage)
  })

  // A call is nobody else's business.
  watch(
    () => call.callState !== 'idle',
    isInCall => isInCall && isOnStage.value && leaveStage(),
  )

  // Waiting for a host who is away.
  const isWaiting = ref(false)
  const countdown = useCountdown()
  const knocking = useTimer(() => {
    if (isWaiting.value && !isJoined.value) join()
  }, KNOCK)
  function waitForHost(waits: boolean) {
    if (waits === isWaiting.value) return
    isWaiting.value = waits
    if (waits) countdown.start(PATIENCE)
    else countdown.stop()
  }
  watch(countdown.left, left => {
    if (left || !isWaiting.value) return
    // Without a network, nobody can tell whether the host is back.
    if (isConnected.value) leave('Host is not available. Try another session.')
    else countdown.start(PATIENCE)
  })

  // The way in.
  const answering = useTimer(() => {
    if (isJoined.value || !isConnected.value) return
    if (media.reconnecting.value) answering.start()
    else waitForHost(true)
  }, ANSWER)
  function join() {
    emitJoin(room.id)
    if (isJoined.value) return
    answering.start()
    knocking.start()
  }
  useSocketEvent('live:join_ack', answer => {
    if (answer?.session_id !== undefined && !isSameSession(answer.session_id, room.id)) return
    answering.stop()
    if (answer?.status !== 'rejected' && !answer?.error) {
      isJoined.value = true
      waitForHost(false)
    } else if (answer.host_online === false) waitForHost(true)
    else leave(shortText(answer.error, REFUSED), 'error')
  })
  useSocketEvent('error', told => {
    if (ABOUT_ROOM.test(String(told?.message ?? ''))) leave(shortText(told.message, REFUSED), 'error')
  })

  // Whoever has lost the media server sees nobody, which says nothing about the host.
  const isHostGone = () => !host.value && !!media.room.value && !isOnBreak.value
  const missing = useTimer(() => isHostGone() && waitForHost(true), BLINK)
  watch(
    () => !!host.value,
    isHere => {
      missing.stop()
      if (!isHere) return isJoined.value && isHostGone() && missing.start()
      waitForHost(false)
      if (!isJoined.value) join()
    },
  )

  /** Counts what was told: an answer that was on its way meanwhile is older. */
  let told = 0
  function takeBreak(now: boolean) {
    if (now === isOnBreak.value) return
    isOnBreak.value = now
    if (!now) return enterMedia()
    waitForHost(false)
    void media.leave()
  }
  useRoomEvent(room.id, 'live:session_paused', () => {
    told++
    takeBreak(true)
  })
  useRoomEvent(room.id, 'live:session_resumed', () => {
    told++
    takeBreak(false)
  })
  useRoomEvent(room.id, 'live:session_ended', ({ reason }) => end(reason))
  useRoomEvent(room.id, 'live:guest_joined', () => void catchUp())
  useRoomEvent(room.id, 'live:guest_removed', () => void catchUp())

  /** Reads how the session stands now. False when it is over. */
  async function catchUp(): Promise<boolean> {
    const before = told
    let read: LiveSession | undefined
    try {
      read = await refreshRoom(room)
    } catch (error) {
      return (error as ApiErrorShape | undefined)?.status !== 404
    }
    if (!read) return true
    if (read.status === 'ended' || read.ended_at) return false
    if (before === told) takeBreak(read.status === 'paused')
    return true
  }
  async function check() {
    const isOn = await catchUp()
    if (!isOn && room.isOpen()) end('gone')
  }
  watch(isConnected, async connected => {
    if (!connected) return
    await check()
    if (!room.isOpen() || !isConnected.value) return
    enter()
    enterMedia()
  })

  function enter() {
    join()
    // They may be back before the server has noticed that they were gone.
    if (hasLeftStage.value) leaveStage()
  }
  enter()
  // The list may be a minute old, and nobody on the stage any more whom it saw there.
  const checking = check()
  if (isElsewhere()) void checking.then(enterMedia)
  else enterMedia()

  return {
    isWaiting,
    /** The room can't be followed right now. */
    isCut: computed(() => isWaiting.value || media.reconnecting.value || !isConnected.value),
    secondsLeft: countdown.left,
    isOnBreak,
    isOnStage,
    leaveStage,
    /** For whoever leaves the room. */
    stepDown: () => place() === HERE && leaveStage(),
    hostTrack,
    isPictureMissing,
    isPartyDismissed: ref(false),
  }
}
export type WatchedRoom = ReturnType<typeof watchRoom>

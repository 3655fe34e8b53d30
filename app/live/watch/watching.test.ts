/*
 * Plays the server and the media room against `useWatching`, and checks what a viewer sees, what
 * goes out on the socket and whether camera and microphone are sent. Server events enter through
 * `arrive`, outgoing ones are caught by `emit`, and the answers of `get` stand for what the
 * backend currently says about the session. Timers are fake, so a test moves time itself and calls
 * `settle` before it looks at results that come through promises or watchers. `beforeEach` builds
 * new composables in their own effect scope, connects the socket and leaves `media` as the room
 * that the next media connection gets.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope, nextTick, shallowRef } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { LiveSession } from '#core/records/live.ts'
import { scriptedConnection } from '../../realtime/scripted-connection.ts'
import { attachPending } from '../../realtime/useSocket.ts'
import { useProfile } from '../../session/useProfile.ts'
import { newMediaRoom } from '../media/client.ts'
import { scriptedRoom } from '../media/scripted-room.ts'
import { useLiveRooms } from '../useLiveRooms.ts'
import { useWatching } from './useWatching.ts'

const router = { replace: vi.fn() }
// The mock is hoisted above `router`, which works because the inner arrow reads that constant only
// when `useRouter` is called. The real module's other exports stay.
vi.mock('vue-router', async original => ({ ...(await original<object>()), useRouter: () => router }))
vi.mock('../media/client.ts')

const get = vi.fn()
const showOnce = vi.fn()
const load = vi.fn()
const { connection, arrive } = scriptedConnection()
const emit = vi.fn()
connection.emit = emit
const told = (event: string) => emit.mock.calls.filter(([name]) => name === event).length
const session = (more: Partial<LiveSession> = {}) =>
  ({
    live_session_id: 7,
    host_profile_secure_id: 'host',
    host_nickname: 'Amira',
    video_enabled: true,
    viewer_count: 3,
    status: 'live',
    ...more,
  }) as LiveSession

let scope: EffectScope
let rooms: ReturnType<typeof useLiveRooms>
let watching: ReturnType<typeof useWatching>
let media: ReturnType<typeof scriptedRoom>

async function settle() {
  // Advancing by 0 ms runs pending promises and timers that are already due without moving the
  // clock, so the timed tests keep their sums. The tick afterwards lets Vue's watchers run.
  await vi.advanceTimersByTimeAsync(0)
  await nextTick()
}
/** Joins, is let in, and sees the host. */
async function watch(more?: Partial<LiveSession>) {
  // Must be set before `join`: after the reset in `beforeEach` this mock answers undefined, and
  // the fetched session has to agree with the joined one.
  get.mockResolvedValue(session(more))
  watching.join(session(more))
  arrive('live:join_ack', { session_id: 7 })
  await settle()
  media.enter('host')
  await settle()
}
/**
 * Undefined once nobody is watched, so an expected `false` also proves that the visit goes on.
 */
const isWaiting = () => watching.watched.value?.isWaiting.value
/**
 * The latest toast's text, or undefined if there was none; both toast functions lead to the same
 * mock.
 */
const said = () => showOnce.mock.calls.at(-1)?.[0]

beforeEach(async () => {
  vi.useFakeTimers()
  for (const mock of [get, showOnce, load, emit, router.replace]) mock.mockReset()
  vi.stubGlobal('GlobalSocketManager', { socket: connection })
  vi.stubGlobal('ToastUtils', { showOnce, show: showOnce })
  vi.stubGlobal('ApiUtils', { get, post: async () => ({ url: '', token: '' }) })
  vi.stubGlobal('ProfileCache', { getProfile: async () => ({ profile_secure_id: 'me' }) })
  media = scriptedRoom()
  // Reads `media` at each call, so a test can assign a new scripted room and the next connection
  // gets that one.
  vi.mocked(newMediaRoom).mockImplementation(async () => media.asRoom)
  tellSessionEnded()
  await useProfile().loadProfile()
  // The composables' watchers live in this scope, and stopping it after each test keeps them from
  // reacting to the next one's events.
  scope = effectScope()
  scope.run(() => {
    rooms = useLiveRooms()
    const preview = { session: shallowRef(null), close: () => {} }
    watching = useWatching(rooms, { list: { load }, preview } as never)
  })
  attachPending(connection)
  // The flag changes before the event, so that a handler of `connect` that looks at it finds the
  // connection up.
  connection.connected = true
  arrive('connect')
  await settle()
})
afterEach(() => {
  // Stops the scope while the timers are still fake, so whatever is cleared on disposal is cleared
  // in the clock that made it.
  scope.stop()
  vi.useRealTimers()
})

it('waits for a host who doesn’t answer, and goes after half a minute', async () => {
  get.mockResolvedValue(session())
  watching.join(session())
  // A second join during the first is ignored: only session 7 is asked for.
  watching.join(session({ live_session_id: 8 }))
  expect(emit.mock.calls).toEqual([['live:join', { session_id: 7 }]])
  // No acknowledgement comes. At 7999 ms the viewer isn't told to wait yet, at 8000 they are, and
  // 30 seconds later, 38 after joining, the visit ends with a single `live:leave`.
  await vi.advanceTimersByTimeAsync(7999)
  expect(isWaiting()).toBe(false)
  await vi.advanceTimersByTimeAsync(1)
  expect(isWaiting()).toBe(true)
  await vi.advanceTimersByTimeAsync(30_000)
  expect([rooms.room.value, said()]).toEqual([null, 'Host is not available. Try another session.'])
  expect(told('live:leave')).toBe(1)
})

// A short text from the server is shown as it is, while one of 120 characters gives way to the
// general message. A rejection ends the visit if the host is online; if the host is offline, the
// viewer stays and waits.
it.each([
  [{ error: 'For verified people only' }, 'For verified people only'],
  [{ error: 'x'.repeat(120) }, 'Could not join session'],
  [{ status: 'rejected', host_online: true }, 'Could not join session'],
  [{ status: 'rejected', host_online: false }, undefined],
])('takes a refusal of %j', async (answer, text) => {
  get.mockResolvedValue(session())
  watching.join(session())
  // An answer for session 99 isn't about this visit, so the room must survive it before the real
  // answer arrives.
  arrive('live:join_ack', { session_id: 99, ...answer })
  expect(rooms.room.value).toBeTruthy()
  arrive('live:join_ack', answer)
  await settle()
  // In the last case the waiting begins at once, since no time has passed here, unlike the 8
  // seconds for a host who doesn't answer.
  expect([!!rooms.room.value, said(), isWaiting()]).toEqual(
    text ? [false, text, undefined] : [true, text, true],
  )
})

it('tells a host who is gone from one who blinks, and from a connection of one’s own that is lost', async () => {
  await watch()
  // The host is away for 4000 ms, back for 500, then away again. Were the absence counted from the
  // first exit, 9400 ms would have passed at the first check; it counts from the second, so 4900
  // ms is still a blink and 5100 is not.
  media.exit('host')
  await vi.advanceTimersByTimeAsync(4000)
  media.enter('host')
  await vi.advanceTimersByTimeAsync(500)
  media.exit('host')
  await vi.advanceTimersByTimeAsync(4900)
  expect(isWaiting()).toBe(false)
  await vi.advanceTimersByTimeAsync(200)
  expect(isWaiting()).toBe(true)
  media.enter('host')
  await settle()
  expect(isWaiting()).toBe(false)

  // Losing one's own connection says nothing about the host: even after 40 seconds the visit
  // stands, and a retry without publishing is on offer.
  media.arrive('disconnected')
  await vi.advanceTimersByTimeAsync(40_000)
  expect([isWaiting(), rooms.media.pendingRetry.value]).toEqual([false, { sessionId: 7, publish: false }])
})

it('lets a host have a break, and knows of one that began while the connection was missing', async () => {
  await watch()
  arrive('live:session_paused', { session_id: 7 })
  // Twice as long as an absent host needs to count as gone, yet a break never turns into waiting.
  // The media room is given up meanwhile.
  await vi.advanceTimersByTimeAsync(10_000)
  expect([isWaiting(), rooms.media.room.value]).toEqual([false, null])
  arrive('live:session_resumed', { session_id: 7 })
  await settle()
  expect(rooms.media.room.value).toBeTruthy()

  // The pause happens unseen, so only the session fetched after reconnecting can tell of it. Its
  // count of 12 replaces the 3 from before, and the room is joined a second time.
  get.mockResolvedValue(session({ status: 'paused', viewer_count: 12 }))
  arrive('disconnect')
  await settle()
  arrive('connect')
  await settle()
  expect(watching.watched.value?.isOnBreak.value).toBe(true)
  expect([rooms.room.value?.viewerCount.value, told('live:join')]).toEqual([12, 2])

  // A 404 after reconnecting means that the stream ended while the connection was missing: the
  // viewer is told, and the list is loaded again.
  get.mockRejectedValue(Object.assign(new Error('gone'), { status: 404 }))
  arrive('disconnect')
  await settle()
  arrive('connect')
  await settle()
  expect([rooms.room.value, said(), load.mock.calls.length]).toEqual([null, 'Stream ended', 1])
})

it.each([
  ['admin_action', 'This session was ended by moderation', false],
  ['timeout', 'Host disconnected — session ended', false],
  [undefined, 'The host ended the session', true],
])('an end by %s says "%s"', async (reason, text, hasSummary) => {
  await watch()
  arrive('live:session_ended', { session_id: 7, reason })
  // Checked without settling, so leaving the room, the toast and the choice between summary and
  // list must happen within the event itself.
  expect([rooms.room.value, said(), load.mock.calls.length]).toEqual([null, text, hasSummary ? 0 : 1])
  expect(router.replace.mock.calls).toEqual(
    hasSummary
      ? [
          [
            {
              name: 'go-live-summary',
              params: { id: 7 },
              query: { role: 'viewer', reason: 'host_ended' },
              state: { format: 'solo' },
            },
          ],
        ]
      : [],
  )
})

// Errors arrive without a session id, so the text decides whether the visit ends. The capitals in
// the first case show that their use doesn't matter, and an error that ends nothing shows no toast
// here.
it.each([
  ['This SESSION is full', true],
  ['Invalid request', true],
  ['Your message could not be delivered', false],
  [undefined, false],
])('an error of "%s" ends the visit: %s', async (message, ends) => {
  await watch()
  arrive('error', { message })
  expect([!rooms.room.value, said()]).toEqual([ends, ends ? message : undefined])
})

/** They were invited to the stage, and have said yes here. */
function accept() {
  // The invitation has to arrive first, since `respond` answers the one that is open.
  arrive('live:guest_invited', { session_id: 7, host_profile_secure_id: 'host' })
  rooms.stage.respond(true)
}

it('sends picture and sound from the stage only, and from the device that said yes', async () => {
  await watch()
  accept()
  // Changed before the event, so that a session fetched because of it already lists the new guest.
  get.mockResolvedValue(session({ guests: [{ profile_secure_id: 'me', name: 'Ana' }] }))
  arrive('live:guest_joined', { session_id: 7, profile_secure_id: 'me', name: 'Ana' })
  await settle()
  expect(media.localParticipant.sent).toEqual({ camera: true, microphone: true })
  // A break drops the media room: back from it, a guest is still on the stage.
  arrive('live:session_paused', { session_id: 7 })
  arrive('live:session_resumed', { session_id: 7 })
  await settle()
  expect(rooms.media.isPublishing.value).toBe(true)
  // Nobody is filmed by a locked phone.
  const unlock = (isActive: boolean) => {
    window.dispatchEvent(new CustomEvent('lu:app-state-change', { detail: { isActive } }))
    return settle()
  }
  await unlock(false)
  expect(media.localParticipant.sent).toEqual({ camera: false, microphone: false })
  await unlock(true)
  expect(media.localParticipant.sent).toEqual({ camera: true, microphone: true })

  // Off the stage in the backend's list as well as by the event. Sending stops, but the media room
  // stays, as they go on watching.
  get.mockResolvedValue(session())
  arrive('live:guest_removed', { session_id: 7, profile_secure_id: 'me' })
  await settle()
  expect(media.localParticipant.sent).toEqual({ camera: false, microphone: false })
  expect(rooms.media.room.value).toBeTruthy()

  // Accepted elsewhere.
  localStorage.clear()
  // The same event as before, but with nothing stored here about a yes, so this device sends
  // nothing.
  arrive('live:guest_joined', { session_id: 7, profile_secure_id: 'me', name: 'Ana' })
  await settle()
  expect(media.localParticipant.sent).toEqual({ camera: false, microphone: false })
})

it.each([
  ['who is there with another device', [{ profile_secure_id: 'me', name: 'Ana' }], 0, true],
  ['but lets in whom only an old list saw there', [], 1, false],
])('takes nobody off the stage %s', async (_, guests, connections, isElsewhere) => {
  // Clears the calls counted in earlier tests but keeps the implementation from `beforeEach`; a
  // reset would take that too.
  vi.mocked(newMediaRoom).mockClear()
  get.mockResolvedValue(session({ guests }))
  // The joined session comes from a list and names them as a guest in both cases. What `get`
  // answers decides: a guest there means no connection and `isTakenOver`, an empty list means one
  // connection.
  watching.join(session({ guests: [{ profile_secure_id: 'me', name: 'Ana' }] }))
  await settle()
  expect([vi.mocked(newMediaRoom).mock.calls.length, rooms.media.isTakenOver.value]).toEqual([
    connections,
    isElsewhere,
  ])
})

it('films nobody who has left a stage and is back before the server has noticed', async () => {
  await watch()
  accept()
  const guests = [{ profile_secure_id: 'me', name: 'Ana' }]
  get.mockResolvedValue(session({ guests }))
  arrive('live:guest_joined', { session_id: 7, profile_secure_id: 'me', name: 'Ana' })
  await settle()
  expect(media.localParticipant.sent.camera).toBe(true)
  // Offline before leaving, so the server can't hear of it and still lists them as a guest when
  // they return.
  connection.connected = false
  arrive('disconnect')
  watching.leave()
  // A new room, so the camera's state below belongs to the second visit and not to the one that
  // was filmed.
  media = scriptedRoom()
  connection.connected = true
  arrive('connect')
  await watch({ guests })
  expect([!!rooms.media.room.value, media.localParticipant.sent.camera]).toEqual([true, false])
  expect(emit).toHaveBeenCalledWith('live:remove_guest', { session_id: 7, target_profile_secure_id: 'me' })
})

it('goes back to watching when somebody had no camera for the stage', async () => {
  await watch()
  accept()
  get.mockResolvedValue(session({ guests: [{ profile_secure_id: 'me', name: 'Ana' }] }))
  // Only the next connection gets the room that refuses its tracks. The one after it falls back to
  // `media`, whose `createTracks` must stay untouched because by then they merely watch.
  vi.mocked(newMediaRoom).mockImplementationOnce(async () => {
    const refused = scriptedRoom()
    refused.localParticipant.createTracks.mockRejectedValue(new Error('no camera'))
    return refused.asRoom
  })
  arrive('live:guest_joined', { session_id: 7, profile_secure_id: 'me', name: 'Ana' })
  await settle()
  // The failed attempt leaves no room, only a retry that would publish. Removal from the stage has
  // to replace it with a plain connection.
  expect([rooms.media.room.value, rooms.media.pendingRetry.value?.publish]).toEqual([null, true])
  get.mockResolvedValue(session())
  arrive('live:guest_removed', { session_id: 7, profile_secure_id: 'me' })
  await settle()
  expect([!!rooms.media.room.value, rooms.media.pendingRetry.value]).toEqual([true, null])
  expect(media.localParticipant.createTracks).not.toHaveBeenCalled()
})

it('a report outlives the stream that it is about', async () => {
  await watch()
  rooms.reported.value = session()
  // An end without a reason would lead to the summary, but an open report keeps the viewer here,
  // and its session outlasts the room.
  arrive('live:session_ended', { session_id: 7 })
  expect(rooms.room.value).toBeNull()
  expect(rooms.reported.value).toMatchObject({ host_nickname: 'Amira' })
  expect(router.replace).not.toHaveBeenCalled()
})

it('nobody watches themselves', () => {
  watching.join(session({ host_profile_secure_id: 'me' }))
  expect([rooms.room.value, said()]).toEqual([null, 'You are hosting this session'])
})

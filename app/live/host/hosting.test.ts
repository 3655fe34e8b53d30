/*
 * Runs hosting as a whole, from `useHosting` down to breaks and signs of life, against a scripted
 * socket, a scripted media room and mocked HTTP calls. A test sets what `get` and `patch` answer,
 * usually begins with `host()`, sends events or presses controls, and reads the outcome through
 * `told`, `asked`, `said` and `sent`. Time is fake, so whatever happens after an await needs
 * `settle()` before it can be checked. Each test gets its own effect scope, which stands for one
 * run of the app, while the mocks and `store` are shared.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope, nextTick, ref } from 'vue'
import { tellSessionEnded, tellSessionEnds } from '#core/page/session-end.ts'
import type { LiveSession } from '#core/records/live.ts'
import { useAppLock } from '../../lock/useAppLock.ts'
import { scriptedConnection } from '../../realtime/scripted-connection.ts'
import { attachPending } from '../../realtime/useSocket.ts'
import { useProfile } from '../../session/useProfile.ts'
import { newMediaRoom } from '../media/client.ts'
import { scriptedRoom } from '../media/scripted-room.ts'
import { useStarting } from '../start/useStarting.ts'
import { useLiveRooms } from '../useLiveRooms.ts'
import { useLiveSessions } from '../useLiveSessions.ts'
import { breakLeft } from './useBreak.ts'
import { useHosting } from './useHosting.ts'

const router = { replace: vi.fn(), currentRoute: ref({ query: {} as Record<string, string> }) }
// Vitest lifts this call above the declarations, so `router` may only be read inside the inner
// function, when `useRouter` is called. The rest of vue-router stays real.
vi.mock('vue-router', async original => ({ ...(await original<object>()), useRouter: () => router }))
vi.mock('../media/client.ts')

const get = vi.fn()
const patch = vi.fn()
const show = vi.fn()
const load = vi.fn()
const { connection, arrive } = scriptedConnection()
const emit = vi.fn()
connection.emit = emit
const store = useLiveSessions()
const told = (event: string) => emit.mock.calls.filter(([name]) => name === event).length
/**
 * The last part of each path names the request: "/7/pause" counts as "pause". The order is kept,
 * so a test can check the sequence as well as the number.
 */
const asked = () => patch.mock.calls.map(([path]) => path.split('/').at(-1))
const said = () => show.mock.calls.at(-1)?.[0]
const session = (more: Partial<LiveSession> = {}) =>
  ({
    live_session_id: 7,
    host_profile_secure_id: 'me',
    video_enabled: true,
    status: 'live',
    ...more,
  }) as LiveSession

const isInFront = ref(true)
let scope: EffectScope
let rooms: ReturnType<typeof useLiveRooms>
let hosting: ReturnType<typeof useHosting>
let media: ReturnType<typeof scriptedRoom>
/**
 * Reads `media` anew at each call, because every entry into a media room makes another scripted
 * one. A reference kept from before a break would show the old room.
 */
const sent = () => media.localParticipant.sent
const isPaused = () => hosting.hosted.value?.pause.isPaused.value

async function settle() {
  // Advancing by zero runs timers that are due and lets pending promises go on; `nextTick` then
  // lets Vue's watchers follow.
  await vi.advanceTimersByTimeAsync(0)
  await nextTick()
}
/** The person was hosting before this screen was opened. */
async function host(more?: Partial<LiveSession>) {
  // This answer stays until a test sets another, so later reads, such as those after a reconnect,
  // also find this session.
  get.mockResolvedValue(session(more))
  await hosting.resume()
  await settle()
}
/** Locks the phone, or takes it up again. */
async function goAway(isAway: boolean) {
  window.dispatchEvent(new CustomEvent('lu:app-state-change', { detail: { isActive: !isAway } }))
  await settle()
}
async function reconnect() {
  arrive('disconnect')
  await settle()
  arrive('connect')
  await settle()
}

/** The live screen of a new run of the app. */
function startAnew() {
  scope = effectScope()
  scope.run(() => {
    rooms = useLiveRooms()
    hosting = useHosting(rooms, {
      list: { load },
      preview: { close: () => {} },
      isInFront: () => isInFront.value,
    } as never)
  })
}

beforeEach(async () => {
  vi.useFakeTimers()
  // A reset also drops answers that were queued with `Once` and never used, which would otherwise
  // reach the next test. It takes the default answers too, so they are set again below.
  for (const mock of [get, patch, show, load, emit, router.replace]) mock.mockReset()
  patch.mockResolvedValue({})
  router.replace.mockResolvedValue(undefined)
  router.currentRoute.value = { query: {} }
  vi.stubGlobal('GlobalSocketManager', { socket: connection })
  vi.stubGlobal('ToastUtils', { showOnce: show, show })
  vi.stubGlobal('ApiUtils', { get, patch, post: async () => ({ url: '', token: '' }) })
  vi.stubGlobal('ProfileCache', { getProfile: async () => ({ profile_secure_id: 'me' }) })
  vi.spyOn(console, 'log').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.mocked(newMediaRoom).mockImplementation(async () => {
    media = scriptedRoom()
    return media.asRoom
  })
  tellSessionEnded()
  await useProfile().loadProfile()
  startAnew()
  attachPending(connection)
  connection.connected = true
  arrive('connect')
  await settle()
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

// The created session is in the store and its id matches the address, so `get` isn't needed. The
// second `resume` must not join again. Only `hostSession` leaves the address; other parameters
// stay. One heartbeat goes out at once, the second after 30 seconds.
it('takes over the session that was just created, once', async () => {
  store.activeSession.value = session()
  router.currentRoute.value.query = { hostSession: '7', x: 'y' }
  await hosting.resume()
  await hosting.resume()
  await settle()
  expect([told('live:join'), told('live:host_heartbeat'), get.mock.calls.length]).toEqual([1, 1, 0])
  expect(router.replace.mock.calls[0]).toEqual([{ query: { x: 'y' } }])
  expect(sent()).toEqual({ camera: true, microphone: true })
  await vi.advanceTimersByTimeAsync(30_000)
  expect(told('live:host_heartbeat')).toBe(2)
})

// The store holds 8 and the address names 7, so neither is taken over and the service is asked. An
// audio session goes on air without video, with the microphone alone.
it('finds the session that was hosted before, whatever the address names', async () => {
  store.activeSession.value = session({ live_session_id: 8 })
  router.currentRoute.value.query = { hostSession: '7' }
  await host({ format: 'audio', video_enabled: false })
  expect([rooms.room.value?.id, sent()]).toEqual([7, { camera: false, microphone: true }])
})

// 300 seconds less the 100 that are gone leave 200, and 400 gone stop at 0. A start in the future,
// from a clock that differs, and a missing start, which parses to NaN, both give the full 300.
it.each([
  [100, 200],
  [400, 0],
  [-5, 300],
  [undefined, 300],
])('a break that began %s s ago has %s s left', (ago, left) => {
  const now = Date.parse('2027-01-01T12:00:00Z')
  const since = ago === undefined ? null : new Date(now - ago * 1000).toISOString()
  expect(breakLeft(since, now)).toBe(left)
})

// A session that is found paused counts as a break by hand, so being present doesn't end it. The
// heartbeat depends on the connection and not on the break: one goes out at the start, one after
// the reconnect.
it('sends nothing during a break, also after the connection was lost', async () => {
  await host({ status: 'paused', paused_at: new Date(Date.now() - 100_000).toISOString() })
  expect([isPaused(), hosting.hosted.value?.pause.secondsLeft.value]).toEqual([true, 200])
  await reconnect()
  expect(rooms.media.room.value).toBeNull()
  // Its host is still there.
  expect(told('live:host_heartbeat')).toBe(2)
  get.mockResolvedValue(session())
  hosting.hosted.value!.pause.toggle()
  await settle()
  expect([isPaused(), rooms.media.isPublishing.value]).toEqual([false, true])
})

it('takes a break while the phone is locked, and ends only the breaks that it began', async () => {
  await host()
  await goAway(true)
  expect([asked(), isPaused(), rooms.media.room.value]).toEqual([['pause'], true, null])
  await goAway(false)
  expect([asked(), isPaused(), sent().camera]).toEqual([['pause', 'resume'], false, true])
  // So does another screen.
  isInFront.value = false
  await settle()
  expect(isPaused()).toBe(true)
  isInFront.value = true
  await settle()
  expect(isPaused()).toBe(false)
  hosting.hosted.value!.pause.toggle()
  await settle()
  await goAway(true)
  await goAway(false)
  // Five requests: pause and resume for the lock, the same for the other screen, and one pause by
  // hand. The last absence adds none, since the break that was wanted by hand already holds before
  // and after it.
  expect([asked().length, isPaused()]).toEqual([5, true])
})

it('waits with the camera until the app is unlocked', async () => {
  localStorage.setItem('jwt', 'token')
  const { setEnabled, unlock } = useAppLock()
  window.dispatchEvent(new CustomEvent('lu:login-success'))
  await setEnabled(true)
  await host()
  await goAway(true)
  await vi.advanceTimersByTimeAsync(60_000)
  await goAway(false)
  // Back in front isn't enough: the break goes on and no media room is entered until `unlock`.
  expect([isPaused(), rooms.media.room.value]).toEqual([true, null])
  unlock()
  await settle()
  expect([isPaused(), rooms.media.isPublishing.value]).toEqual([false, true])
  await setEnabled(false)
})

it('switches the camera off at once when the host is gone, whatever the server answers', async () => {
  await host()
  let answer = () => {}
  // Keeps the pause request open until `answer()` rejects it, so the host can leave and come back
  // while it is under way.
  patch.mockReturnValueOnce(new Promise((_, reject) => (answer = () => reject({ isTimeout: true }))))
  void goAway(true)
  await settle()
  expect(rooms.media.room.value).toBeNull()
  await goAway(false)
  // The server has paused it, though its answer got lost.
  get.mockResolvedValue(session({ status: 'paused' }))
  // The lost answer makes `useBreak` read the session, which turns out to be paused as asked. Its
  // loop then sees that the host is back and sends the resume that had to wait for the first
  // request.
  answer()
  await settle()
  expect([asked(), isPaused(), rooms.media.isPublishing.value]).toEqual([['pause', 'resume'], false, true])
})

it('stays on air when a break is refused', async () => {
  await host()
  // The server has decided against the break and the session still reads as live, so the wish is
  // taken back. An unclear failure would keep the host off the air instead.
  patch.mockRejectedValueOnce({ status: 409 })
  hosting.hosted.value!.pause.toggle()
  await settle()
  expect([isPaused(), said(), rooms.media.isPublishing.value]).toEqual([
    false,
    'Could not pause session',
    true,
  ])
})

it('goes on with the camera that the host has chosen, but not into their next stream', async () => {
  // Looks at the first tracks that the newest media room asked for, so it tells which camera a
  // room began with and not what a later flip did.
  const facing = () => media.localParticipant.createTracks.mock.calls[0]![0].video
  await host()
  await hosting.hosted.value!.flip()
  await goAway(true)
  await goAway(false)
  expect(facing()).toEqual({ facingMode: 'environment' })
  await hosting.end()
  await host({ live_session_id: 8 })
  expect(facing()).toEqual({ facingMode: 'user' })
})

it('keeps a muted microphone off, however often the media room is entered', async () => {
  await host()
  hosting.hosted.value!.toggleMic()
  expect([sent().microphone, said()]).toEqual([false, 'Microphone muted'])
  // Losing the media room and then the socket makes the host enter a new room, which has to start
  // with the microphone off.
  media.arrive('disconnected')
  await reconnect()
  expect(sent()).toEqual({ camera: true, microphone: false })
  hosting.hosted.value!.toggleMic()
  expect([sent().microphone, said()]).toEqual([true, 'Microphone on'])
})

it.each([
  ['admin_action', 'Your live session was ended by moderation'],
  ['timeout', 'Stream ended'],
])('leaves a room that the server has ended by %s', async (reason, text) => {
  await host()
  // The event names session 8, and this room is 7, so nothing may happen.
  arrive('live:session_ended', { session_id: 8, reason })
  expect(rooms.room.value).toBeTruthy()
  arrive('live:session_ended', { session_id: 7, reason })
  expect([rooms.room.value, store.activeSession.value, said()]).toEqual([null, null, text])
  expect([load.mock.calls.length, rooms.media.room.value]).toEqual([1, null])
})

it('finds out after a lost connection that it is over', async () => {
  await host()
  // A 404 counts as the end of the session. Other failures leave it open, because they don't tell
  // how it stands.
  get.mockRejectedValue({ status: 404 })
  await reconnect()
  expect([rooms.room.value, said()]).toEqual([null, 'Stream ended'])
})

it('ends with the summary, and not twice', async () => {
  await host()
  const ending = hosting.end()
  void hosting.end()
  // The server's own event arrives while the request is still under way. It must not lead to a
  // second leave or replace the summary.
  arrive('live:session_ended', { session_id: 7, reason: 'host_ended' })
  await ending
  expect([asked(), told('live:leave'), said()]).toEqual([['end'], 1, 'Session ended'])
  expect(router.replace.mock.calls).toEqual([[{ name: 'go-live-summary', params: { id: 7 } }]])
  expect(rooms.room.value).toBeNull()
})

it('goes off the air at once, and tells the server when there is a network', async () => {
  await host()
  // Two failures are queued, then the default success from `beforeEach` answers the third request.
  // `get` fails as well, so nothing can tell meanwhile whether the session is over.
  patch.mockRejectedValueOnce({ isOffline: true }).mockRejectedValueOnce({ status: 503 })
  get.mockRejectedValue(new TypeError('Failed to fetch'))
  const ending = hosting.end()
  await settle()
  // Picture and sound are gone at once, but the room stays and the summary waits until the server
  // has confirmed the end.
  expect([!!rooms.room.value, rooms.media.room.value, router.replace.mock.calls.length]).toEqual([
    true,
    null,
    0,
  ])
  await vi.advanceTimersByTimeAsync(6000)
  await ending
  expect([asked(), rooms.room.value, said()]).toEqual([['end', 'end', 'end'], null, 'Session ended'])
  expect(router.replace).toHaveBeenCalledOnce()
})

it('films nobody again who had ended it when the app was closed', async () => {
  await host()
  patch.mockRejectedValue({ isOffline: true })
  void hosting.end()
  await settle()
  scope.stop()
  // Clears only the recorded calls and keeps the implementation, so the count below covers the new
  // run alone and session 8 can still get a media room.
  vi.mocked(newMediaRoom).mockClear()
  startAnew()
  patch.mockResolvedValue({})
  await host()
  expect([vi.mocked(newMediaRoom).mock.calls.length, rooms.room.value]).toEqual([0, null])
  expect(router.replace.mock.calls).toEqual([[{ name: 'go-live-summary', params: { id: 7 } }]])
  // The next one is meant.
  await host({ live_session_id: 8 })
  expect(rooms.media.isPublishing.value).toBe(true)
})

it('is on a break as soon as the host wants one, whether the server knows it or not', async () => {
  await host()
  // The first failure comes with an unreadable session, the second with one that reads as live. A
  // 503 decides nothing, so both times the break stands and is asked for again after 5 seconds,
  // until the third request succeeds.
  patch.mockRejectedValueOnce({ isOffline: true }).mockRejectedValueOnce({ status: 503 })
  get.mockRejectedValueOnce({ isOffline: true })
  hosting.hosted.value!.pause.toggle()
  await settle()
  expect([isPaused(), rooms.media.room.value]).toEqual([true, null])
  await vi.advanceTimersByTimeAsync(5000)
  expect([asked(), isPaused(), rooms.media.room.value]).toEqual([['pause', 'pause'], true, null])
  await vi.advanceTimersByTimeAsync(5000)
  expect([asked(), isPaused()]).toEqual([['pause', 'pause', 'pause'], true])
})

it('leaves a stream to the device that has taken it over', async () => {
  await host()
  media.arrive('disconnected', 2)
  await settle()
  expect([rooms.room.value, said()]).toEqual([null, 'Your stream goes on on your other device'])
  // A lost network doesn't bring it back, and the camera with it.
  await host()
  // The service still calls the session live, yet resuming it here must not take it back from the
  // other device.
  expect(rooms.room.value).toBeNull()
})

it('puts nobody on air who has turned back while their stream began', async () => {
  let answer = (_: object) => {}
  const post = vi.fn(() => new Promise(resolve => (answer = resolve)))
  vi.stubGlobal('ApiUtils', { get, patch, post })
  const wizard = effectScope()
  void wizard.run(useStarting)!.start()
  await settle()
  // The start is given up while its request is still open, so there is no id yet that could be
  // ended.
  wizard.stop()
  // The service has it already.
  const resumed = host({ live_session_id: 9 })
  await settle()
  // Once the end is asked for, the service no longer reports a session. `host` is awaited only
  // after `answer`, since the id to end comes with that.
  patch.mockImplementation(async () => get.mockResolvedValue(null))
  answer(session({ live_session_id: 9 }))
  await resumed
  expect([asked(), rooms.room.value]).toEqual([['end'], null])
})

it('stays open when it could not be ended', async () => {
  await host()
  // A refusal is final, unlike a lost network: it isn't repeated, its detail is shown, and picture
  // and sound go out again.
  patch.mockRejectedValueOnce({ status: 403, detail: 'Not now' })
  await hosting.end()
  await settle()
  expect([!!rooms.room.value, said(), rooms.media.isPublishing.value]).toEqual([true, 'Not now', true])
})

it('goes off the air with whoever signs out', async () => {
  const fetched = vi.fn(async () => new Response())
  vi.stubGlobal('fetch', fetched)
  await host()
  tellSessionEnds('token')
  tellSessionEnded()
  scope.stop()
  await settle()
  expect([told('live:leave'), patch.mock.calls.length]).toEqual([1, 0])
  // Signing out ends the session through `fetch` and not through `patch`. With `keepalive` the
  // request may outlive the page.
  expect(fetched.mock.calls).toEqual([
    ['/api/live/sessions/7/end', expect.objectContaining({ method: 'PATCH', keepalive: true })],
  ])
})

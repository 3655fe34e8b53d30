/*
 * Runs the real connection logic against scripted rooms, with the token request and the room
 * factory replaced. One connection serves the whole series of tests, so what it remembers must be
 * dropped before the next one begins. Rooms are collected in the order in which they are made,
 * which lets a test tell an abandoned room from its successor. Where timing matters, a test holds
 * a promise open, changes its mind, and only then lets it settle.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { newMediaRoom } from './client.ts'
import { scriptedRoom } from './scripted-room.ts'
import { useMediaConnection } from './useMediaConnection.ts'

vi.mock('./client.ts')

const rooms: ReturnType<typeof scriptedRoom>[] = []
const post = vi.fn()
/** As the client tells that somebody of the same name has come. */
const TAKEN_OVER = 2
const complaint = vi.fn()
let isAudio = false
const scope = effectScope()
const media = scope.run(() => useMediaConnection({ isAudio: () => isAudio, onPublishFailure: complaint }))!
/**
 * Takes the first number in a request's path as the session id, so [1, 1] means that two tokens
 * were fetched for session 1.
 */
const tokensFor = () => post.mock.calls.map(([path]) => Number(/\d+/.exec(path)?.[0]))

beforeEach(async () => {
  // Comes first: leaving forgets the session asked for last. Otherwise a new test's call for
  // session 1 could count as being there already and make no room.
  await media.leave()
  isAudio = false
  rooms.length = 0
  vi.mocked(newMediaRoom).mockImplementation(async () => {
    rooms.push(scriptedRoom())
    return rooms.at(-1)!.asRoom
  })
  post.mockReset().mockResolvedValue({ url: 'ws://media', token: 'pass' })
  complaint.mockReset()
  vi.stubGlobal('ApiUtils', { post })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

it('enters a room once, and leaves it before the next', async () => {
  // The second call finds the same wish with its attempt still pending and gets that promise back,
  // so one token is fetched.
  await Promise.all([media.connectLiveRoom(1, false), media.connectLiveRoom(1, false)])
  expect(tokensFor()).toEqual([1])
  // Somebody who was watching goes on the stage.
  await media.connectLiveRoom(1, true)
  expect([tokensFor(), media.isPublishing.value]).toEqual([[1, 1], true])
  // Going on the stage has already replaced rooms[0] by rooms[1], as watching doesn't cover
  // publishing. Session 2 therefore gets rooms[2].
  await media.connectLiveRoom(2, false)
  expect(rooms[1]!.disconnect).toHaveBeenCalled()
  expect(media.room.value).toBe(rooms[2]!.asRoom)
})

it('ends an attempt as soon as the person has gone elsewhere', async () => {
  let answer = (_token: object) => {}
  post.mockImplementationOnce(
    (_path, _body, { signal }) =>
      new Promise((resolve, reject) => {
        answer = resolve
        signal.addEventListener('abort', () => reject(signal.reason))
      }),
  )
  const first = media.connectLiveRoom(1, true)
  await vi.waitFor(() => expect(post).toHaveBeenCalled())
  await media.leave()
  // Too late to matter: the abort has already rejected this promise. The attempt ends before a
  // room is made, and an aborted one offers no retry.
  answer({})
  await first
  expect([rooms.length, media.room.value, media.pendingRetry.value]).toEqual([0, null, null])

  // The server lets somebody in who has left meanwhile.
  let letIn = () => {}
  vi.mocked(newMediaRoom).mockImplementationOnce(async () => {
    rooms.push(scriptedRoom())
    // Has to be set on `asRoom`, the object that the connection holds. The outer object is a copy
    // made by spreading, and a new `connect` there would go unnoticed.
    rooms[0]!.asRoom.connect = () => new Promise(resolve => (letIn = resolve))
    return rooms[0]!.asRoom
  })
  const second = media.connectLiveRoom(1, true)
  await vi.waitFor(() => expect(rooms).toHaveLength(1))
  // Aborts the second attempt but waits for it to settle before entering. Without `letIn` both
  // would hang, since this `connect` doesn't react to the disconnect.
  const third = media.connectLiveRoom(2, false)
  letIn()
  await Promise.all([second, third])
  expect(rooms[0]!.localParticipant.createTracks).not.toHaveBeenCalled()
  expect(rooms[0]!.disconnect).toHaveBeenCalled()
  expect(media.room.value).toBe(rooms[1]!.asRoom)
})

it.each(['leaves the room', 'leaves the stage'])(
  'switches a camera off again that is allowed after somebody %s',
  async way => {
    const camera = { source: 'camera', stop: vi.fn() }
    let allow = () => {}
    vi.mocked(newMediaRoom).mockImplementationOnce(async () => {
      const room = scriptedRoom()
      rooms.push(room)
      room.localParticipant.createTracks.mockImplementationOnce(
        () => new Promise(resolve => (allow = () => resolve([camera as never]))),
      )
      return room.asRoom
    })
    const entering = media.connectLiveRoom(1, true)
    await vi.waitFor(() => expect(rooms[0]?.localParticipant.createTracks).toHaveBeenCalled())
    // Not awaited, because both ways count the turn up synchronously. By the time `allow` hands
    // over the camera, the publishing that asked for it is outdated.
    void (way === 'leaves the room' ? media.leave() : media.unpublish())
    allow()
    await entering
    expect(camera.stop).toHaveBeenCalled()
    // The client would wait for a connection, with the camera on.
    expect(rooms[0]!.localParticipant.publishTrack).not.toHaveBeenCalled()
    // One call, for the camera: publishing stops before it asks for the microphone. It returns
    // instead of throwing, so nobody hears a complaint.
    expect([rooms[0]!.localParticipant.createTracks.mock.calls.length, complaint.mock.calls.length]).toEqual([
      1, 0,
    ])
  },
)

it('sends sound alone in an audio session', async () => {
  isAudio = true
  await media.connectLiveRoom(1, true)
  expect(rooms[0]!.localParticipant.sent).toEqual({ camera: false, microphone: true })
  expect(media.isPublishing.value).toBe(true)
})

it.each([false, true])('offers to try again after a refusal (publishing: %s)', async publish => {
  // Fails only the first token request. The retry gets the default answer from `beforeEach`.
  post.mockRejectedValueOnce(Object.assign(new Error('no'), { status: 403 }))
  await media.connectLiveRoom(1, publish)
  expect(complaint).toHaveBeenCalledTimes(publish ? 1 : 0)
  expect(media.pendingRetry.value).toEqual({ sessionId: 1, publish })
  media.retry()
  await vi.waitFor(() => expect(media.room.value).toBeTruthy())
  // Waited for separately, as the room is set before the tracks have gone out.
  await vi.waitFor(() => expect(media.isPublishing.value).toBe(publish))
  expect(media.pendingRetry.value).toBeNull()
})

it('leaves a room to the person’s other device until they ask for it here', async () => {
  await media.connectLiveRoom(1, false)
  rooms[0]!.arrive('disconnected', TAKEN_OVER)
  // Does nothing: the wish for session 1 still stands, and being taken over counts as being there.
  // `retry` forgets that wish, so the same session can be entered again.
  await media.connectLiveRoom(1, false)
  expect([rooms.length, media.isTakenOver.value]).toEqual([1, true])
  media.retry()
  await vi.waitFor(() => expect(media.room.value).toBe(rooms[1]?.asRoom))
  expect([media.pendingRetry.value, media.isTakenOver.value]).toEqual([null, false])
})

it('knows who is there, who speaks, and that a lost connection is no empty room', async () => {
  await media.connectLiveRoom(1, false)
  const [room] = rooms
  room!.enter('host')
  room!.arrive('activeSpeakersChanged', [{ identity: 'host' }])
  expect(media.participants.get('host')).toMatchObject({ micMuted: false, isLocal: false })
  // No microphone publication counts as muted, and no camera publication gives a null picture.
  expect(media.participants.get('me')).toMatchObject({ micMuted: true, isLocal: true, videoTrack: null })
  expect([...media.activeSpeakers]).toEqual(['host'])
  room!.exit('host')
  expect([media.participants.has('host'), media.activeSpeakers.size]).toEqual([false, 0])

  // Without the reason for a takeover this is a lost connection. The wish is kept for a retry, and
  // the next call for session 1 makes a second room.
  room!.arrive('disconnected')
  expect(media.pendingRetry.value).toEqual({ sessionId: 1, publish: false })
  await media.connectLiveRoom(1, false)
  // What the old room still tells is about nobody.
  room!.enter('ghost')
  expect(media.participants.has('ghost')).toBe(false)
})

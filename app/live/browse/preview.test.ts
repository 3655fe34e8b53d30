/*
 * Runs the preview together with the list that feeds it, on a scripted socket and a media
 * connection that only records calls. Both work on the same shared sessions: socket news changes
 * the list, and the preview's watchers then close, open or reconnect a stream. Those watchers run
 * a tick later, hence the waits for nextTick.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope, nextTick, ref } from 'vue'
import type { LiveFormat, LiveSession } from '#core/records/live.ts'
import { scriptedConnection } from '../../realtime/scripted-connection.ts'
import { useLiveSessions } from '../useLiveSessions.ts'
import { useLiveList } from './useLiveList.ts'
import { type Preview, usePreview } from './usePreview.ts'

const { connection, arrive } = scriptedConnection()
const emit = vi.fn()
const media = { participants: new Map(), connectLiveRoom: vi.fn(), leave: vi.fn() }
const isBrowsing = ref(true)
const { sessions } = useLiveSessions()
const session = (live_session_id: number, format: LiveFormat, more: Partial<LiveSession> = {}) =>
  ({
    live_session_id,
    format,
    video_enabled: true,
    host_profile_secure_id: `${live_session_id}`,
    ...more,
  }) as LiveSession

let scope: EffectScope
let preview: Preview
const shown = () => preview.session.value?.live_session_id
/**
 * Cuts the first 13 characters off the event name, which leaves 'join' or 'leave' before the
 * session's id.
 */
const told = () => emit.mock.calls.map(([event, { session_id }]) => `${event.slice(13)} ${session_id}`)

beforeEach(() => {
  emit.mockReset()
  Object.assign(connection, { connected: true, emit })
  vi.stubGlobal('GlobalSocketManager', { socket: connection })
  isBrowsing.value = true
  // The first four can't be previewed: 1 is one's own, 2 has no video, 6 has oneself as a guest
  // and 7 is paused. So 3 comes first, then 4.
  sessions.value = [
    session(1, 'solo', { host_profile_secure_id: 'me' }),
    session(2, 'audio', { video_enabled: false }),
    session(6, 'multi', { guests: [{ profile_secure_id: 'me', name: 'Ana' }] }),
    session(7, 'multi', { status: 'paused' }),
    session(3, 'multi'),
    session(4, 'solo'),
  ]
  scope = effectScope()
  scope.run(() => {
    useLiveList()
    preview = usePreview({ media: media as never, me: () => 'me', isBrowsing: () => isBrowsing.value })
  })
})
afterEach(() => scope.stop())

it('plays the first picture that fits, and never oneself', async () => {
  preview.fill()
  expect(shown()).toBe(3)
  preview.format.value = 'solo'
  await nextTick()
  expect(shown()).toBe(4)
  preview.format.value = 'audio'
  await nextTick()
  expect(shown()).toBeUndefined()
  expect(told()).toEqual(['join 3', 'leave 3', 'join 4', 'leave 4'])
})

it('goes on to the next when a stream ends, also when nobody could tell', async () => {
  preview.fill()
  arrive('live:session_ended', { session_id: 3 })
  await nextTick()
  expect(shown()).toBe(4)
  // Replaces the list without any event: 4 is missing from it, so it is closed and 5 takes its
  // place.
  sessions.value = [session(5, 'date')]
  await nextTick()
  expect(shown()).toBe(5)
})

it('asks once more for a picture that found no network', async () => {
  preview.fill()
  media.connectLiveRoom.mockReset()
  // The same streams in a new array set off the watcher; as 3 is still among them, it is connected
  // again without being closed.
  sessions.value = [...sessions.value]
  await nextTick()
  expect([shown(), media.connectLiveRoom.mock.calls]).toEqual([3, [[3, false]]])
})

it('plays nothing in a room, and hands its picture over to it', () => {
  preview.fill()
  // Calls from earlier tests would count too, since beforeEach resets only emit.
  media.leave.mockReset()
  preview.close({ keepsMedia: true })
  isBrowsing.value = false
  preview.fill()
  expect([shown(), media.leave.mock.calls.length]).toEqual([undefined, 0])
})

it('receives nothing while the app is away, and plays on in the same place', async () => {
  const turn = (isActive: boolean) => {
    window.dispatchEvent(new CustomEvent('lu:app-state-change', { detail: { isActive } }))
    return nextTick()
  }
  preview.fill()
  media.leave.mockReset()
  media.connectLiveRoom.mockReset()
  await turn(false)
  expect([shown(), media.leave.mock.calls.length]).toEqual([3, 1])
  await turn(true)
  expect([shown(), media.connectLiveRoom.mock.calls]).toEqual([3, [[3, false]]])
})

/*
 * Drives `useRoomChat` from both ends: `say` types and sends as the person would, and `arrive`
 * plays what comes over the connection. The mocked `emit` shows what went out, and its `msg_id`
 * ties a later echo or acknowledgement to the line it belongs to. Each test gets a new chat in its
 * own scope, on fake timers.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import { scriptedConnection } from '../../realtime/scripted-connection.ts'
import { type RoomChat, useRoomChat } from './useRoomChat.ts'

const { connection, arrive } = scriptedConnection()
const emit = vi.fn()
connection.emit = emit
const showOnce = vi.fn()
let scope: EffectScope
let chat: RoomChat
let isLive = true

const lines = () => chat.lines.value.map(({ nickname, text }) => `${nickname}: ${text}`)
/**
 * Gives the `msg_id` of the latest emit, so it belongs to this line only if `send` really sent
 * something.
 */
function say(text: string): string {
  chat.draft.value = text
  chat.send()
  return emit.mock.lastCall?.[1].msg_id
}
/**
 * Has no `session_id` by itself, which the chat takes as meant for its own room.
 */
const hear = (text: string, more = {}) =>
  arrive('live:chat_message', { profile_secure_id: 'ben', nickname: 'Ben', text, msg_id: 'b', ...more })

beforeEach(() => {
  vi.useFakeTimers()
  emit.mockReset()
  showOnce.mockReset()
  vi.stubGlobal('GlobalSocketManager', { socket: connection })
  vi.stubGlobal('ToastUtils', { showOnce })
  isLive = true
  scope = effectScope()
  chat = scope.run(() => useRoomChat({ id: 7, isHost: false, me: () => 'me', isLive: () => isLive }))!
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

it('shows one’s own line at once, and once', () => {
  const msg_id = say('  Hello ')
  expect(emit.mock.lastCall).toEqual(['live:chat_message', { session_id: 7, text: 'Hello', msg_id }])
  hear('Hello', { profile_secure_id: 'me', msg_id })
  expect([lines(), chat.draft.value]).toEqual([['You: Hello'], ''])
  say('   ')
  expect(emit).toHaveBeenCalledOnce()
})

it('says so when a line got lost, and shows what comes very late', () => {
  const msg_id = say('Hello')
  // By now `giveUp` has run and the line is marked. The late echo is then added beside it and
  // doesn't replace it.
  vi.advanceTimersByTime(40_000)
  expect(chat.lines.value[0]?.lost).toBe(true)
  hear('Hello', { profile_secure_id: 'me', nickname: 'Ana', msg_id })
  expect(lines()).toHaveLength(2)
})

it('gives a refused line back, unless the next one was begun', () => {
  let msg_id = say('Buy my course')
  arrive('live:chat_ack', { msg_id, status: 'rejected', reason: 'No links here' })
  expect([lines(), chat.draft.value, showOnce.mock.lastCall?.[0]]).toEqual([
    [],
    'Buy my course',
    'No links here',
  ])
  msg_id = say('Buy it')
  chat.draft.value = 'Sorry'
  // 81 characters are one more than the limit given to `shortText`, so the general words appear.
  // The draft stays, because `||=` fills only an empty one.
  arrive('live:chat_ack', { msg_id, status: 'rejected', reason: 'x'.repeat(81) })
  expect([chat.draft.value, showOnce.mock.lastCall?.[0]]).toEqual(['Sorry', 'Message blocked'])
})

it('marks what only its sender sees, also when newer lines have pushed it out', () => {
  const first = say('One')
  arrive('live:chat_ack', { msg_id: first, shadow: true })
  expect(chat.lines.value[0]?.shadow).toBe(true)
  const second = say('Two')
  // Five newer lines push out both of the person's own. The acknowledgement then brings `Two` back
  // at the end.
  for (const text of ['a', 'b', 'c', 'd', 'e']) hear(text)
  expect(lines()).toEqual(['Ben: a', 'Ben: b', 'Ben: c', 'Ben: d', 'Ben: e'])
  arrive('live:chat_ack', { msg_id: second, shadow: true })
  expect(chat.lines.value.at(-1)).toMatchObject({ nickname: 'You', text: 'Two', shadow: true })
})

it('keeps what was typed while nothing reaches the room', () => {
  isLive = false
  say('Hello')
  expect([emit.mock.calls.length, chat.draft.value, lines()]).toEqual([0, 'Hello', []])
})

it('greets whoever comes to this room', () => {
  // Unlike a chat line, a notice without `session_id` is dropped, as is the one for room 8. The
  // third has no name and becomes `Someone`.
  arrive('live:viewer_joined', { viewer_nickname: 'Eve' })
  arrive('live:viewer_joined', { session_id: 8, viewer_nickname: 'Eve' })
  arrive('live:viewer_joined', { session_id: 7 })
  expect(lines()).toEqual(['Someone: joined'])
})

/*
 * Plays a scripted connection through the socket bridge and checks what becomes of its events:
 * waiting listeners, toasts, the bouquet overlay and the window. The setup registers listeners
 * while there is no connection, then starts the bridge and signs in. The tests push events in
 * through `arrive` and read the outcome. All of them share that one connection and the module
 * state behind it, so the setup runs once, while the stubbed globals are put in place again before
 * each test.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { useBouquetOverlay } from '../roses/useBouquetOverlay.ts'
import { connect, startSocketBridge } from './bridge.ts'
import { scriptedConnection, scriptedManager } from './scripted-connection.ts'
import { useSocket, useSocketEvent } from './useSocket.ts'

const { connection, arrive, heard } = scriptedConnection()
const manager = scriptedManager(connection)
const { on, off, emit, isConnected, connected, lastGiftReceived } = useSocket()
const showOnce = vi.fn()
const playGiftSound = vi.fn()
const got: string[] = []

beforeAll(async () => {
  // What still waits at the end must not run after it.
  vi.useFakeTimers()
  // Each call makes a new function, and `off` compares by identity. The call with 'never
  // registered' therefore matches nothing and must leave the waiting listeners alone.
  const early = (name: string) => () => got.push(name)
  const dropped = early('dropped')
  on('sync_required', early('first'))
  on('sync_required', dropped)
  on('sync_required', early('second'))
  off('sync_required', dropped)
  off('sync_required', early('never registered'))
  // Without a connection this must be dropped quietly instead of throwing.
  emit('heartbeat', { timestamp: 0 })
  expect(isConnected()).toBe(false)

  vi.stubGlobal('GlobalSocketManager', manager)
  vi.stubGlobal('io', () => connection)
  startSocketBridge()
  // Minutes later, somebody signs in.
  await connect()
  // A second sign-in gets the same connection and must not bind it again, or its `connect` would
  // be heard twice.
  await connect()
})
beforeEach(() => {
  vi.stubGlobal('GlobalSocketManager', manager)
  vi.stubGlobal('ToastUtils', { showOnce: showOnce.mockReset() })
  vi.stubGlobal('SoundUtils', { playGiftSound, getGiftSoundTierForAmount: String })
  vi.stubGlobal('fetch', vi.fn().mockResolvedValue({}))
})

it('hands the listeners that waited to the connection, in their order', () => {
  arrive('sync_required')
  expect(got).toEqual(['first', 'second'])
  expect(heard.filter(([event]) => event === 'connect')).toHaveLength(1)
})

it('follows the connection', () => {
  arrive('connect')
  expect(connected.value).toBe(true)
  arrive('disconnect')
  expect(connected.value).toBe(false)
})

it.each([
  ['gift_received', { sender_name: 'Ben', item_emoji: '🌹', item_name: 'Rose' }, '🎁 Ben sent you 🌹 Rose!'],
  ['rose_received', { is_bouquet: false }, '🌹  sent you a rose!'],
  ['rose_bloomed', { rose_id: 1, trust_bonus: 0 }, 'A rose you received has fully bloomed! +5 trust'],
  ['rose_bloomed', { rose_id: 1, trust_bonus: 12 }, 'A rose you received has fully bloomed! +12 trust'],
] as const)('%s with %j reads "%s"', (event, payload, text) => {
  arrive(event, payload)
  expect(showOnce.mock.lastCall![0]).toBe(text)
})

it('shows a bouquet as such, and forgets the last gift with the person', () => {
  arrive('rose_received', { is_bouquet: true, sender_name: 'Ben', quantity: 12 })
  expect(useBouquetOverlay().isVisible.value).toBe(true)
  expect(showOnce).not.toHaveBeenCalled()
  expect(lastGiftReceived.value?.sender_name).toBe('Ben')
  // The last gift belongs to the person, so the end of the session must reset it to null.
  tellSessionEnded()
  expect(lastGiftReceived.value).toBeNull()
})

it('leaves it to the shared module to tell the window of games', () => {
  const told = vi.fn()
  for (const event of ['games:invite-cancelled', 'lu:game-match-ready'] as const)
    window.addEventListener(event, told, { once: true })
  arrive('game_invite_cancelled', { id: 7 })
  arrive('match_ready', { match_id: '7', game: 'lines' })
  expect(told).not.toHaveBeenCalled()
})

it('ends a component’s listeners with it', () => {
  const hear = vi.fn()
  const screen = effectScope()
  // The scope stands in for a component: `onScopeDispose` needs an active one to hang the removal
  // on.
  screen.run(() => useSocketEvent('user_typing', hear))
  arrive('user_typing', { user_id: 2 })
  screen.stop()
  arrive('user_typing', { user_id: 2 })
  expect(hear).toHaveBeenCalledExactlyOnceWith({ user_id: 2 })
})

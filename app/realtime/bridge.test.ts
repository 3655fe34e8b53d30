import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { useBouquetOverlay } from '../overlays/useBouquetOverlay.ts'
import { connect, startSocketBridge } from './bridge.ts'
import { scriptedConnection, scriptedManager } from './scripted-connection.ts'
import { useSocket } from './useSocket.ts'

const { connection, arrive, heard } = scriptedConnection()
const manager = scriptedManager(connection)
const { on, off, emit, isConnected, connected, lastGiftReceived } = useSocket()
const showOnce = vi.fn()
const playGiftSound = vi.fn()
const got: string[] = []

beforeAll(async () => {
  // What still waits at the end must not run after it.
  vi.useFakeTimers()
  const early = (name: string) => () => got.push(name)
  const dropped = early('dropped')
  on('news', early('first'))
  on('news', dropped)
  on('news', early('second'))
  off('news', dropped)
  off('news', early('never registered'))
  emit('lost')
  expect(isConnected()).toBe(false)

  vi.stubGlobal('GlobalSocketManager', manager)
  startSocketBridge()
  // Minutes later, somebody signs in.
  await connect()
  await connect()
})
beforeEach(() => {
  vi.stubGlobal('GlobalSocketManager', manager)
  vi.stubGlobal('ToastUtils', { showOnce: showOnce.mockReset() })
  vi.stubGlobal('SoundUtils', { playGiftSound, getGiftSoundTierForAmount: String })
  vi.stubGlobal('fetch', vi.fn().mockResolvedValue({}))
})

it('hands the listeners that waited to the connection, in their order', () => {
  arrive('news')
  expect(got).toEqual(['first', 'second'])
  expect(heard.filter(([event]) => event === 'connect')).toHaveLength(1)
})

it('follows the connection and tells others that the person is there', () => {
  localStorage.setItem('jwt', 'token')
  arrive('connect')
  expect(connected.value).toBe(true)
  const [address, request] = vi.mocked(fetch).mock.lastCall!
  expect(address).toMatch(/\/api\/messages\/update-online-status$/)
  expect(request?.headers).toMatchObject({ Authorization: 'Bearer token' })
  arrive('disconnect')
  expect(connected.value).toBe(false)
})

it.each([
  ['gift_received', { sender_name: 'Ben', item_emoji: '🌹', item_name: 'Rose' }, '🎁 Ben sent you 🌹 Rose!'],
  ['rose_received', { is_bouquet: false }, '🌹  sent you a rose!'],
  ['rose_bloomed', { rose_id: 1, trust_bonus: 0 }, 'A rose you received has fully bloomed! +5 trust'],
  ['rose_bloomed', { rose_id: 1, trust_bonus: 12 }, 'A rose you received has fully bloomed! +12 trust'],
  ['game_invite_declined', { declined_by: '' }, '🎮 Someone declined your game challenge.'],
  ['game_nudge', { from: 'Ben' }, '🎮 Ben nudged you: "a game" challenge is waiting!'],
])('%s with %j reads "%s"', (event, payload, text) => {
  arrive(event, payload)
  expect(showOnce.mock.lastCall![0]).toBe(text)
})

it('shows a bouquet as such, and forgets the last gift with the person', () => {
  arrive('rose_received', { is_bouquet: true, sender_name: 'Ben', quantity: 12 })
  expect(useBouquetOverlay().isVisible.value).toBe(true)
  expect(showOnce).not.toHaveBeenCalled()
  expect(lastGiftReceived.value?.sender_name).toBe('Ben')
  window.dispatchEvent(new CustomEvent('lu:logout'))
  expect(lastGiftReceived.value).toBeNull()
})

it('passes the games’ events on as they are', () => {
  const told = vi.fn()
  window.addEventListener('lu:game-match-ready', ({ detail }) => told(detail), { once: true })
  const match = { match_id: '7', game: 'lines' }
  arrive('match_ready', match)
  expect(told).toHaveBeenCalledWith(match)
})

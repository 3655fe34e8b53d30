import { beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { useMatchCelebration } from '../matches/celebration/useMatchCelebration.ts'
import { scriptedConnection } from '../realtime/scripted-connection.ts'
import { useNotifications } from './useNotifications.ts'

const setAppBadge = vi.hoisted(() => vi.fn())
vi.mock('../native/app-badge.ts', () => ({ setAppBadge }))

const { connection, arrive } = scriptedConnection()
const get = vi.fn()
const patch = vi.fn()
const played: string[] = []
const play = (name: string) => async () => void played.push(name)
const store = useNotifications()
const { unreadCount, notifications, total, loading } = store
const item = (id: number, is_read = false) => ({ id, is_read, type: 'like' })

beforeEach(() => {
  vi.stubGlobal('GlobalSocketManager', { socket: connection })
  vi.stubGlobal('ApiUtils', { get: get.mockReset(), patch: patch.mockReset().mockRejectedValue('down') })
  vi.stubGlobal('ProfileCache', { getProfile: async () => ({ primary_photo_url: '/me.jpg' }) })
  vi.stubGlobal('SoundUtils', {
    playMessageReceived: play('message'),
    playMatchAlert: play('match'),
    playSuccess: play('news'),
  })
  played.length = 0
})

it('counts what arrives, lists it once there is a list, and keeps the icon’s number', async () => {
  store.startListening()
  store.startListening()
  expect(loading.value).toBe(true)
  arrive('notification', item(1))
  expect([unreadCount.value, total.value, notifications.value]).toEqual([1, 0, []])

  // The first notice of a newcomer shows on the open list, too.
  get.mockResolvedValue({ notifications: [], total: 0, unread_count: 0 })
  await store.loadNotifications()
  arrive('notification', item(1))
  expect([unreadCount.value, total.value, notifications.value.length]).toEqual([1, 1, 1])

  get.mockResolvedValue({ notifications: [item(2), item(1, true)], total: 45, unread_count: 1 })
  await store.loadNotifications()
  expect(get).toHaveBeenCalledWith('/api/notifications?limit=20&offset=0')
  store.clearBadge()
  expect([unreadCount.value, setAppBadge.mock.lastCall![0]]).toEqual([1, 0])
  arrive('notification', item(3))
  expect([unreadCount.value, total.value, notifications.value.map(({ id }) => id)]).toEqual([
    2,
    46,
    [3, 2, 1],
  ])
  expect(setAppBadge.mock.lastCall![0]).toBe(2)
})

it('marks as read at once, whatever the backend says', async () => {
  await store.markRead(1)
  expect([unreadCount.value, patch.mock.lastCall![0]]).toEqual([2, '/api/notifications/1/read'])
  await store.markRead(3)
  expect([unreadCount.value, notifications.value[0]!.is_read]).toEqual([1, true])
  await store.markAllRead()
  expect([unreadCount.value, notifications.value.every(one => one.is_read)]).toEqual([0, true])
})

it('asks again when something arrived before the answer', async () => {
  const answers: ((page: object) => void)[] = []
  get.mockImplementation(() => new Promise(resolve => answers.push(resolve)))
  const loads = Promise.all([store.loadNotifications(), store.fetchUnreadCount()])
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  arrive('notification', item(8))
  for (const answer of answers.splice(0)) answer({ notifications: [], total: 0, unread_count: 0, count: 0 })
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  const page = { notifications: [item(8), item(3, true), item(2, true)], total: 46, unread_count: 1 }
  for (const answer of answers) answer({ ...page, count: 1 })
  await loads
  expect([unreadCount.value, notifications.value.length, loading.value]).toEqual([1, 3, false])
  await store.markAllRead()
})

it('corrects what was read while a mark was on its way', async () => {
  get.mockResolvedValue({ notifications: [item(7)], total: 1, unread_count: 1 })
  await store.loadNotifications()
  let arrived = (_: object) => {}
  patch.mockReturnValue(new Promise(resolve => (arrived = resolve)))
  const marking = store.markRead(7)
  await store.loadNotifications()
  expect([unreadCount.value, notifications.value[0]!.is_read]).toEqual([1, false])
  get.mockResolvedValue({ count: 0 })
  arrived({})
  await marking
  expect([unreadCount.value, notifications.value[0]!.is_read]).toEqual([0, true])
})

it('takes no answer that was asked for by the person before', async () => {
  let answer = (_: unknown) => {}
  get.mockReturnValue(new Promise(resolve => (answer = resolve)))
  const loads = Promise.all([store.loadNotifications(), store.fetchUnreadCount()])
  tellSessionEnded()
  answer({ notifications: [item(9)], total: 1, unread_count: 9, count: 9 })
  await loads
  expect([unreadCount.value, total.value, notifications.value, loading.value]).toEqual([0, 0, [], false])
})

it('shows a notice that comes again once, and counts it once', async () => {
  get.mockResolvedValue({ notifications: [item(1), item(2)], total: 2, unread_count: 2 })
  await store.loadNotifications()
  arrive('notification', { ...item(2), unread_count: 3 })
  expect([unreadCount.value, total.value]).toEqual([2, 2])
  expect(notifications.value.map(({ id, unread_count }) => [id, unread_count])).toEqual([
    [2, 3],
    [1, undefined],
  ])
})

it('tells that the list could not be read, which is empty then', async () => {
  get.mockRejectedValue('down')
  await expect(store.refresh()).rejects.toBe('down')
  expect([notifications.value, loading.value, unreadCount.value]).toEqual([[], false, 2])
  // One notice alone would hide that the others are missing.
  arrive('notification', item(3))
  expect([notifications.value, unreadCount.value]).toEqual([[], 3])
})

it.each([
  ['new_message', ['message']],
  ['party_join_approved', ['match']],
  ['gift_received', []],
  ['date_accepted', ['news']],
])('a notice of %s plays %j', (notification_type, sounds) => {
  arrive('notification', { ...item(4), type: undefined, notification_type })
  expect(played).toEqual(sounds)
})

it('celebrates a match with both photos, and a like only when it is mutual', async () => {
  const { matchData } = useMatchCelebration()
  const like = { liker_id: 7, liker_profile_secure_id: 'abc', liker_name: 'Ben', liker_photo: '/ben.jpg' }
  arrive('user_liked_you', { ...like, is_mutual: false })
  arrive('mutual_match', {})
  await vi.waitFor(() => expect(played).toEqual(['match']))
  expect(matchData.value).toBeNull()
  arrive('user_liked_you', { ...like, is_mutual: true })
  const celebrated = { theirId: 'abc', theirName: 'Ben', theirPhoto: '/ben.jpg', myPhoto: '/me.jpg' }
  await vi.waitFor(() => expect(matchData.value).toEqual(celebrated))
})

it('listens as long as anybody wants it to', () => {
  store.stopListening()
  arrive('notification', item(5))
  const before = unreadCount.value
  for (let n = 0; n < 3; n++) store.stopListening()
  arrive('notification', item(6))
  expect(unreadCount.value).toBe(before)
  store.startListening()
  arrive('notification', item(7))
  expect(unreadCount.value).toBe(before + 1)
})

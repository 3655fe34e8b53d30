/*
 * Sends scripted socket events to the notifications module and checks the list, the count, the
 * icon's number, the sounds and the match celebration. The service is played by the variable
 * stored, which get reads anew on each call. The module keeps one state for all the tests, so
 * beforeEach ends the session and sets the stubs again.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { useMatchCelebration } from '../matches/celebration/useMatchCelebration.ts'
import { scriptedConnection } from '../realtime/scripted-connection.ts'
import { attachPending } from '../realtime/useSocket.ts'
import { useNotifications } from './useNotifications.ts'

/**
 * vi.mock is moved above the imports, so the mock that its factory uses has to be hoisted too.
 */
const setAppBadge = vi.hoisted(() => vi.fn())
vi.mock('../native/app-badge.ts', () => ({ setAppBadge }))

const { connection, arrive } = scriptedConnection()
attachPending(connection)
const patch = vi.fn()
const played: string[] = []
/**
 * The outer call only fixes the name; the sound is noted when the function it returns is called.
 */
const play = (name: string) => async () => void played.push(name)
const { notices, unread, unreadCount, markRead, markAllRead, clearBadge } = useNotifications()
const item = (id: number, is_read = false) => ({ id, is_read, type: 'like', title: '', created_date: '' })

/** What the service has. */
let stored: ReturnType<typeof item>[]
/**
 * The count is worked out from the same rows as the list, so the two answers can't disagree.
 */
const get = vi.fn(async (path: string) =>
  path.endsWith('unread-count')
    ? { count: stored.filter(({ is_read }) => !is_read).length }
    : { notifications: stored },
)
const rows = () => notices.value.value?.map(({ id, is_read }) => [id, is_read])

beforeEach(async () => {
  tellSessionEnded()
  // Marking as read fails unless a test says otherwise.
  vi.stubGlobal('ApiUtils', { get, patch: patch.mockReset().mockRejectedValue('down') })
  vi.stubGlobal('ProfileCache', { getProfile: async () => ({ primary_photo_url: '/me.jpg' }) })
  vi.stubGlobal('SoundUtils', {
    playMessageReceived: play('message'),
    playMatchAlert: play('match'),
    playSuccess: play('news'),
  })
  played.length = 0
  stored = [item(2), item(1, true)]
})
const load = () => Promise.all([notices.read(), unread.read()])

it('shows and counts what arrives, once, and keeps the icon’s number', async () => {
  arrive('notification', item(3))
  // One notice alone would hide that the others are missing.
  expect([unreadCount.value, rows()]).toEqual([1, undefined])
  await load()
  clearBadge()
  stored = [item(3), ...stored]
  arrive('notification', item(3))
  // Nothing is awaited since the notice came: the count went from 1 to 2, and the synchronous
  // watcher has already passed 2 on after clearBadge had set 0.
  expect([unreadCount.value, setAppBadge.mock.lastCall![0]]).toEqual([2, 2])
  // The same id again must leave the count at 2.
  arrive('notification', item(3))
  await flushPromises()
  expect([unreadCount.value, rows()]).toEqual([
    2,
    [
      [3, false],
      [2, false],
      [1, true],
    ],
  ])
})

it('shows as read at once, also what was read while the mark was on its way', async () => {
  await load()
  let done = () => {}
  // Holds the request open until done is called, so that the state before the answer can be seen.
  patch.mockReturnValue(new Promise<void>(resolve => (done = resolve)))
  const marking = markRead(notices.value.value![0]!)
  expect([unreadCount.value, rows()![0]]).toEqual([0, [2, true]])
  // This read still gets item 2 as unread, because stored changes only afterwards; it must not
  // bring the count back to 1.
  await load()
  stored = [item(2, true)]
  done()
  await marking
  await flushPromises()
  expect([unreadCount.value, patch.mock.lastCall![0]]).toEqual([0, '/api/notifications/2/read'])
  arrive('notification', item(4))
  void markAllRead()
  expect([unreadCount.value, rows()!.every(([, isRead]) => isRead)]).toEqual([0, true])
})

it.each([
  ['new_message', ['message']],
  ['party_join_approved', ['match']],
  ['gift_received', []],
  ['date_accepted', ['news']],
])('a notice of %s plays %j', (notification_type, sounds) => {
  // With type undefined, the kind can only come from notification_type.
  arrive('notification', { ...item(4), type: undefined, notification_type })
  expect(played).toEqual(sounds)
})

it('celebrates a match with both photos, and a like only when it is mutual', async () => {
  const { matchData } = useMatchCelebration()
  const like = { liker_id: 7, liker_profile_secure_id: 'abc', liker_name: 'Ben', liker_photo: '/ben.jpg' }
  arrive('user_liked_you', { ...like, is_mutual: false })
  arrive('mutual_match', {})
  // Waiting for the sound first gives the events time to act, so the null below means that neither
  // of them set a match.
  await vi.waitFor(() => expect(played).toEqual(['match']))
  expect(matchData.value).toBeNull()
  arrive('user_liked_you', { ...like, is_mutual: true })
  const celebrated = { theirId: 'abc', theirName: 'Ben', theirPhoto: '/ben.jpg', myPhoto: '/me.jpg' }
  await vi.waitFor(() => expect(matchData.value).toEqual(celebrated))
})

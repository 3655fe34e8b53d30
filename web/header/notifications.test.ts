/*
 * Drives the bell, its list and the other header badges through a page that `openWithHeader` sets
 * up with prepared replies. The tests click or let the connection deliver events, wait with
 * `settle` where requests must finish, and then read the rows, badges and stored values. A reply
 * given as a function is asked anew for each request, so a queue decides which request gets which
 * answer, and `later` holds an answer back until `send`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { NotificationItem } from '#core/records/notifications.ts'
import { answer, later, tokenOf } from '#web/session/test-page.ts'
import { ana, byId, click, isHidden, openWithHeader, settle } from './test-header.ts'

const item = (id: number, more: Partial<NotificationItem> = {}): NotificationItem => ({
  id,
  type: 'user_liked_you',
  title: `Notice ${id}`,
  created_date: new Date().toISOString(),
  is_read: false,
  ...more,
})
const LIST = '/api/notifications'
const rows = () => [...document.querySelectorAll<HTMLElement>('.notif-item')]
/**
 * The first inner span holds the title alone; the outer one would add the text of the count.
 */
const titles = () => rows().map(row => row.querySelector('.notif-item-title span')!.textContent)

beforeEach(() => {
  vi.spyOn(console, 'debug').mockReturnValue()
})

test('the list, what it makes of each notification, and where one leads', async () => {
  // Item 1 has markup in its title, which must appear as plain text, and a count above 99. Item 2
  // is read, so its 9 gives no pill. Item 3 has an address that is refused, which leaves the
  // circle empty instead of showing a letter. Item 4 stands for one notification only, so it has
  // no pill, and its `é` becomes `É`.
  const notifications = [
    item(1, { unread_count: 150, title: '<b>Ben</b>', resource_type: 'trust' }),
    item(2, { is_read: true, unread_count: 9 }),
    item(3, {
      resource_type: 'message',
      actor: { nickname: 'Ben', avatar_url: 'javascript:alert(1)', profile_secure_id: 'b/2' },
    }),
    item(4, { actor: { nickname: 'éva', avatar_url: null, profile_secure_id: 'e1' }, unread_count: 1 }),
  ]
  const { navigateTo, sent } = await openWithHeader(tokenOf(1), {
    [LIST]: { notifications },
    '/api/notifications/unread-count': { count: 3 },
    '/api/notifications/3/read': {},
  })
  click('notifications-btn')
  await settle()
  expect(titles()).toEqual(['<b>Ben</b>', 'Notice 2', 'Notice 3', 'Notice 4'])
  expect(rows().map(row => row.querySelector('.notif-item-count')?.textContent)).toEqual([
    '99+',
    undefined,
    undefined,
    undefined,
  ])
  expect(rows().map(row => row.querySelector('.notif-item-avatar')!.textContent)).toEqual([
    'favorite',
    'favorite',
    '',
    'É',
  ])
  expect(isHidden('notification-badge')).toBe(false)

  rows()[2]!.click()
  // Waited for because `follow` sends the read mark first and opens the page after it.
  await vi.waitFor(() => expect(navigateTo).toHaveBeenCalledWith('messages', { with: 'b/2' }))
  expect(sent('/api/notifications/3/read')).toMatchObject([{ method: 'PATCH' }])
  expect(rows()[2]!.matches('.notif-unread')).toBe(false)
  expect(byId('notification-dropdown').matches('.notif-dropdown-open')).toBe(false)
})

test('below the latest ones, the way to all of them', async () => {
  const { navigateTo } = await openWithHeader(tokenOf(1), { [LIST]: { notifications: [item(1)] } })
  click('notifications-btn')
  await settle()
  // The key is pressed on the bell, yet the focus lands on the link below the rows.
  byId('notifications-btn').dispatchEvent(new KeyboardEvent('keydown', { key: 'End' }))
  expect(document.activeElement).toBe(byId('notif-all'))
  click('notif-all')
  expect(navigateTo.mock.calls[0]?.[0]).toBe('notifications')
  expect(byId('notification-dropdown').matches('.notif-dropdown-open')).toBe(false)
})

test('opened twice, the later answer holds, also over a failure, which is said', async () => {
  const first = later()
  // Handed out in order of request: the first is held back, the second brings item 2, the third
  // fails.
  const replies = [first.reply, answer({ notifications: [item(2)], unread_count: 1 }), answer({}, 500)]
  await openWithHeader(tokenOf(1), { [LIST]: () => replies.shift() })
  click('notifications-btn')
  await settle()
  // This click closes the panel; the next one opens it and asks again while the first answer is
  // still out.
  click('notifications-btn')
  click('notifications-btn')
  await settle()
  // It arrives last but belongs to the earlier request, so it must not replace Notice 2.
  first.send(answer({ notifications: [item(1)], unread_count: 1 }))
  await settle()
  expect(titles()).toEqual(['Notice 2'])
  click('notifications-btn')
  click('notifications-btn')
  await settle()
  // The message appears above rows that are already known, since `draw` keeps them through a
  // failure.
  expect(byId('notif-loading').textContent).toBe('Failed to load notifications')
  expect(titles()).toEqual(['Notice 2'])
})

test('all marked read while the list is on its way: it comes without marks', async () => {
  const first = later()
  const replies = [first.reply, answer({ notifications: [item(1, { is_read: true })], unread_count: 0 })]
  await openWithHeader(tokenOf(1), { [LIST]: () => replies.shift(), '/api/notifications/read-all': {} })
  click('notifications-btn')
  click('notif-mark-all-read')
  await settle()
  // This answer was asked for before the marking and still calls item 1 unread. Taken as it
  // stands, it would bring back the mark and the badge.
  first.send(answer({ notifications: [item(1)], unread_count: 1 }))
  await settle()
  expect(rows().map(row => row.className)).toEqual(['notif-item'])
  expect(isHidden('notification-badge')).toBe(true)
})

test('one that arrives is shown on top and heard, unless it is for somebody else', async () => {
  const { connection } = await openWithHeader(tokenOf(1), { [LIST]: { notifications: [item(1)] } })
  const { playNotification, playMatchAlert } = window.SoundUtils!
  click('notifications-btn')
  await settle()
  // Addressed to `b2`, so it adds no row and, as the counts at the end show, no sound.
  connection.arrive('notification', item(2, { target_profile_secure_id: 'b2' }))
  expect(rows()).toHaveLength(1)
  connection.arrive('notification', item(3, { type: 'mutual_match', target_profile_secure_id: 'a1' }))
  expect(titles()).toEqual(['Notice 3', 'Notice 1'])
  expect(isHidden('notification-badge')).toBe(false)
  // A match plays its own alert once, in place of the general sound.
  expect([playNotification, playMatchAlert].map(play => vi.mocked(play).mock.calls.length)).toEqual([0, 1])
})

test.each([
  ['/explorer/', 1, false],
  ['/messages/', 0, true],
])('a message on %s sounds %s times here', async (path, times, hidden) => {
  const { connection } = await openWithHeader(tokenOf(1), {}, path)
  // Neither this notification, nor an echo, nor a bare count may show the message badge. Only the
  // plain `new_message` after them does, and not on the messages page.
  connection.arrive('notification', item(1, { type: 'new_message' }))
  connection.arrive('new_message', { is_echo: true })
  connection.arrive('unread_count', { unread_count: '3' })
  expect(isHidden('messages-unread-badge')).toBe(true)
  connection.arrive('new_message', {})
  expect(isHidden('messages-unread-badge')).toBe(hidden)
  expect(window.SoundUtils!.playMessageReceived).toHaveBeenCalledTimes(times)
})

test('the connection is found however late it comes, and messages are counted every 90 s from then', async () => {
  vi.useFakeTimers()
  const { connection, count } = await openWithHeader(null)
  // Signed in but with no socket to find, the header has to wait; the connection is handed over by
  // an event 7 seconds later.
  window.GlobalSocketManager!.socket = null
  localStorage.setItem('jwt', tokenOf(1))
  await window.HeaderComponent!.ensureLoaded()
  vi.advanceTimersByTime(7000)
  window.dispatchEvent(new CustomEvent('lu:connection-made', { detail: connection }))
  connection.arrive('new_message', {})
  expect(isHidden('messages-unread-badge-mobile')).toBe(false)
  // Taken after the connection is made, so that only the timer can add to it: nothing at 89,999
  // ms, one request at 90,000.
  const before = count('/api/notifications/unread-count')
  vi.advanceTimersByTime(89_999)
  expect(count('/api/notifications/unread-count')).toBe(before)
  vi.advanceTimersByTime(1)
  expect(count('/api/notifications/unread-count')).toBe(before + 1)
  vi.useRealTimers()
})

test('what was missed without a connection is counted when it is back', async () => {
  const { connection, replies } = await openWithHeader(tokenOf(1))
  connection.arrive('connect')
  connection.arrive('disconnect', 'transport close')
  // The counts change while the connection is down. The badges must stay hidden until the second
  // `connect` brings a new count.
  replies['/api/notifications/unread-count'] = { count: 1 }
  replies['/api/schedule/invitations/received/count'] = { count: 1 }
  await settle()
  const badges = ['notification-badge', 'schedules-pending-badge', 'messages-unread-badge']
  expect(badges.map(isHidden)).toEqual([true, true, true])
  connection.arrive('connect')
  await settle()
  expect(badges.map(isHidden)).toEqual([false, false, false])
})

// Each row gives the stored value, the reply, the badge's display and the value stored afterwards.
// A reply with id 7 overrules a stored `true`, while one with id 0 does not. With nothing stored,
// a reply without an id is still taken, and no settings at all means off.
test.each([
  ['true', undefined, 'inline-flex', 'true'],
  ['false', undefined, 'none', 'false'],
  // Switched on another device.
  ['true', { settings: { id: 7, is_stealth_mode: false } }, 'none', 'false'],
  ['true', { settings: { id: 0, is_stealth_mode: false } }, 'inline-flex', 'true'],
  [null, { settings: { is_stealth_mode: true } }, 'inline-flex', 'true'],
  [null, {}, 'none', 'false'],
])('stealth stored as %s, said to be %j: %s', async (stored, reply, display, kept) => {
  // Opened signed out, so that the stored value and the token are in place before `ensureLoaded`
  // runs.
  const { header } = await openWithHeader(null, {
    '/api/profile/settings/me': reply,
    '/api/profile/me': ana,
  })
  if (stored) localStorage.setItem('lu_stealth_mode', stored)
  localStorage.setItem('jwt', tokenOf(1))
  await header.ensureLoaded()
  await settle()
  expect(byId('lu-stealth-badge').style.display).toBe(display)
  expect(byId('lu-stealth-badge').previousElementSibling).toBe(byId('user-profile-btn'))
  expect(localStorage.getItem('lu_stealth_mode')).toBe(kept)
  // The text `true` does not count as on: the badge goes away even where it was showing.
  dispatchEvent(new CustomEvent('stealth-mode-changed', { detail: { active: 'true' } }))
  expect(byId('lu-stealth-badge').style.display).toBe('none')
})

test('the bell of a page that is swapped in says the same', async () => {
  const { header } = await openWithHeader(tokenOf(1), { '/api/notifications/unread-count': { count: 1 } })
  // The new bell starts without its badge although the count stays 1. A watcher sees no change in
  // that, so the fetch has to show the count itself.
  document.body.innerHTML = '<div id="app-header-container"></div>'
  await header.ensureLoaded()
  await settle()
  expect(isHidden('notification-badge')).toBe(false)
})

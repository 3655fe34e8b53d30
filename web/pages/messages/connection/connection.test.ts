/*
 * Checks how the messages page gets its connection, what it does with events that arrive on it,
 * and what it leaves behind. The connection is either the window's shared one, faked through
 * `share`, or one the page makes itself, which the stub of `io` gathers in `made`. Tests call
 * `arrive` to play an event and read `calls` for what the page did with the connection. Time is
 * faked, so that waits and repeats can be stepped through exactly.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { GlobalSocketManagerModule } from '#core/globals/realtime.ts'
import { FakeConnection, tokenFor } from '#web/realtime/fake-connection.ts'
import { selectConversation } from '../conversations/open.ts'
import { alerts } from '../safety/alerts.ts'
import { state } from '../state.ts'
import { ME, messageOf, openPage, personOf } from '../test-page.ts'
import { putMessage } from '../timeline/messages.ts'
import { initializeMessaging, leaveMessaging, socket } from './connection.ts'

const BEN = 2
class OwnConnection extends FakeConnection {
  /**
   * Keeps each listener, whatever event it is for, so that a test can run it by hand.
   */
  io = { on: (_: string, run: () => void) => this.givenUp.push(run) }
  givenUp: (() => void)[] = []
}
let made: OwnConnection[]
let page: ReturnType<typeof openPage>

const share = (manager: Partial<GlobalSocketManagerModule>) => vi.stubGlobal('GlobalSocketManager', manager)
/** A page on the window's connection. */
async function connected() {
  const shared = new FakeConnection()
  shared.connected = true
  share({ socket: shared })
  await initializeMessaging()
  return shared
}
const reloads = () => page.asked.filter(path => path.startsWith('GET /api/messages/conversation')).length

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.setItem('jwt', tokenFor(ME))
  made = []
  vi.stubGlobal('io', (_: string, options: Record<string, unknown>) => {
    made.push(new OwnConnection(options))
    return made.at(-1)
  })
  vi.stubGlobal('fetch', vi.fn().mockResolvedValue({}))
  page = openPage(path => (path.includes('online-status') ? { online: true } : []))
})
afterEach(() => {
  // Leaving comes before the real clock returns, while the timers it stops are still the fake
  // ones.
  leaveMessaging()
  socket.value = null
  vi.useRealTimers()
})

it('borrows the connection of the window, and leaves other listeners on it', async () => {
  const other = vi.fn()
  const shared = new FakeConnection()
  shared.on('call_ended', other)
  shared.on('new_message', other)
  share({ socket: null, readyPromise: Promise.resolve(shared) })
  await initializeMessaging()
  expect([socket.value, made]).toEqual([shared, []])
  shared.arrive('disconnect')
  expect(state.socketDisconnected).toBe(true)
  leaveMessaging()
  shared.arrive('connect')
  shared.arrive('new_message', {})
  shared.arrive('call_ended')
  // The page's listeners are off, so `connect` no longer clears the flag, while the other listener
  // heard both events. No calls: a borrowed connection isn't closed.
  expect([state.socketDisconnected, other.mock.calls.length, shared.calls]).toEqual([true, 2, []])
})

it('has no connection for nobody', async () => {
  localStorage.clear()
  await initializeMessaging()
  expect([socket.value, made]).toEqual([null, []])
})

it('opens its own after three seconds, which does what the shared one would', async () => {
  // This promise never settles, so just the time limit can end the wait.
  share({ socket: null, readyPromise: new Promise(() => {}) })
  const starting = initializeMessaging()
  await vi.advanceTimersByTimeAsync(2999)
  expect(made).toHaveLength(0)
  await vi.advanceTimersByTimeAsync(1)
  await starting
  const own = made[0]!
  expect(socket.value).toBe(own)
  localStorage.setItem('jwt', tokenFor(ME, 1800))
  // The token is read when the handshake asks for it, so one renewed since the start is used.
  expect(own.handshake()).toBe(localStorage.getItem('jwt'))

  own.arrive('connect')
  await vi.advanceTimersByTimeAsync(30_000)
  expect(own.calls).toEqual(['heartbeat'])
  // A refused person is not let in again and again at once.
  const knocks: number[] = []
  for (const _ of [1, 2, 3, 4]) {
    own.calls = []
    // After this reason Socket.IO doesn't connect again by itself, so the page has to.
    own.arrive('disconnect', 'io server disconnect')
    let waited = 0
    // The first round advances by nothing, which catches a call made at once; the later ones go by
    // 500. As `waited` grows once more after the call, 500 is taken off: a call after 1000 ends
    // the loop at 1500.
    for (; !own.calls.length; waited += 500) await vi.advanceTimersByTimeAsync(waited ? 500 : 0)
    knocks.push(waited - 500)
    own.arrive('connect')
  }
  expect(knocks).toEqual([0, 1000, 2000, 4000])
  own.givenUp[0]!()
  expect(page.toasts).toEqual(['Connection lost. Please refresh the page.'])
  own.calls = []
  leaveMessaging()
  await vi.advanceTimersByTimeAsync(60_000)
  // Its own connection is closed on leaving, and no heartbeat follows.
  expect(own.calls).toEqual(['disconnect'])
})

it('reads the open thread anew once after a burst of connections', async () => {
  const shared = await connected()
  await selectConversation(personOf(BEN))
  page.asked.length = 0
  shared.arrive('connect')
  await vi.advanceTimersByTimeAsync(1000)
  shared.arrive('sync_required')
  // The first event alone would have led to a reload at 1500; the second, at 1000, moves it to
  // 2500, and this is 2499.
  await vi.advanceTimersByTimeAsync(1499)
  expect(reloads()).toBe(0)
  // The status is asked for at once, without the wait.
  expect(state.selectedConversation!.online).toBe(true)
  await vi.advanceTimersByTimeAsync(1)
  expect(reloads()).toBe(1)
})

it('follows what happens to messages', async () => {
  const shared = await connected()
  state.selectedConversation = personOf(BEN)
  const invitation_data = {
    invitation_id: 7,
    status: 'Pending' as const,
    proposed_datetimes: [],
    locations: [],
    message: '',
  }
  putMessage(messageOf(1, ME, BEN))
  putMessage(messageOf(2, ME, BEN, { status: 'read', invitation_data }))
  const statuses = () => state.currentMessages.map(({ status }) => status)
  shared.arrive('message_sent', { message_id: 1, delivered: false })
  expect(statuses()).toEqual(['sent', 'read'])
  // A late word of delivery must not take a message back from read.
  for (const message_id of [1, 2]) shared.arrive('message_sent', { message_id, delivered: true })
  expect(statuses()).toEqual(['delivered', 'read'])
  shared.arrive('message_status_batch', { message_ids: [1, 2, 3], status: 'read' })
  shared.arrive('message_status', { messageId: 2, status: 'delivered' })
  expect(statuses()).toEqual(['read', 'delivered'])
  shared.arrive('message_reaction_update', { message_id: 1, reactions: [{ emoji: '❤️', user_ids: [2] }] })
  expect(state.currentMessages[0]!.reactions).toHaveLength(1)
  for (const [event, status] of [
    ['accepted', 'Accepted'],
    ['withdrawn', 'Cancelled'],
  ] as const) {
    // The id comes as text here and must match the number 7 of the invitation.
    shared.arrive(`schedule_invitation_${event}`, { invitation_id: '7' })
    expect(state.currentMessages[1]!.invitation_data!.status).toBe(status)
  }
  // Without any data, these events must neither throw nor change the thread.
  for (const event of [
    'message_status_batch',
    'message_reaction_update',
    'message_deleted',
    'user_typing',
  ] as const)
    shared.arrive(event)
  expect(state.currentMessages).toHaveLength(2)
  shared.arrive('message_deleted', { message_id: 1 })
  expect(state.currentMessages.map(({ id }) => id)).toEqual([2])
})

it('shows an alert below its message, unless it was closed before or concerns the writer', async () => {
  const shared = await connected()
  await selectConversation(personOf(BEN))
  // Closed alerts are kept by writer and partner, with the message ids as text.
  localStorage.setItem(`dismissed_alerts_${ME}_${BEN}`, '["5"]')
  shared.arrive('message_safety_alert', { message_id: 5, sender_id: BEN })
  shared.arrive('message_safety_alert', { message_id: 6, for_sender: true, warning: 'Mind the words' })
  shared.arrive('message_safety_alert', { warning: 'About nothing' })
  shared.arrive('message_safety_alert', { message_id: 7, sender_id: BEN })
  expect(page.toasts).toEqual(['Mind the words'])
  expect(Object.keys(alerts.messageAlerts)).toEqual(['7'])
  expect(alerts.messageAlerts[7]!.detection_category).toBe('general')
})

// Without a `delta` the change is 72 - 70 = 2. Zero and below read as changed, not improved, and
// the underscores of a reason become spaces.
it.each([
  [{ delta: -3 }, 'Your reputation changed: -3 points'],
  [{ delta: 0, old_score: 70, new_score: 70 }, 'Your reputation changed: +0 points'],
  [
    { old_score: 70, new_score: 72, reason: 'good_date_rating' },
    'Your reputation improved: +2 points (good date rating)',
  ],
])('tells of a change of trust: %o', async (change, text) => {
  const shared = await connected()
  shared.arrive('trust_score_changed', change)
  expect(page.toasts).toEqual([text])
})

/*
 * Checks the tab badges against a scripted connection and a stubbed backend. `arrive` plays the
 * events of the socket, while `get` answers the lists that `recount` asks for; the badges have to
 * join both. The counts belong to the imported module and outlive a test, so the session is ended
 * before each one to bring them back to zero.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { scriptedConnection } from '../realtime/scripted-connection.ts'
import { badges, inboxCounts, recount } from './tab-counts.ts'

const { connection, arrive } = scriptedConnection()
/**
 * Two of the four count: the comparison is exact, so the lower-case "pending" is left out like
 * "Accepted".
 */
const invitations = ['Pending', 'Accepted', 'pending', 'Pending'].map(status => ({ status }))
let inTheList = 0
const get = vi.fn(async (path: string) =>
  path.includes('schedule')
    ? invitations
    : path.includes('games')
      ? { invites: [{ status: 'pending' }] }
      : path.includes('conversations')
        ? [{ unread_count: inTheList }]
        : {},
)
beforeAll(async () => {
  const { attachPending } = await import('../realtime/useSocket.ts')
  attachPending(connection)
})
beforeEach(() => {
  vi.stubGlobal('ApiUtils', { get: get.mockClear() })
  tellSessionEnded()
})

it('adds up what waits in a tab', async () => {
  arrive('unread_count', { unread_count: 2 })
  arrive('unread_count', { unread_count: '9' })
  arrive('new_message', { is_echo: true })
  arrive('new_message', {})
  recount()
  // The messages come to 3: 2 as told, the text '9' and the echo ignored, one more for the new
  // message. With 2 pending invitations that makes 5.
  await vi.waitFor(() => expect(badges.value).toEqual({ inbox: 5, games: 1, parties: 0 }))
  arrive('unread_count', { unread_count: 0 })
  expect(badges.value.inbox).toBe(2)
})

it('forgets a challenge that was answered here', async () => {
  recount()
  await vi.waitFor(() => expect(badges.value.games).toBe(1))
  get.mockResolvedValueOnce({ invites: [] })
  window.dispatchEvent(new CustomEvent('games:invite-cancelled', { detail: { id: 7 } }))
  await vi.waitFor(() => expect(badges.value.games).toBe(0))
})

it('never counts below nothing', () => {
  // The count goes 1, 0, 0, 1. Without the floor at zero, the last request would only bring it
  // back to 0.
  for (const event of ['received', 'declined', 'approved', 'received'] as const)
    arrive(`party_join_request_${event}`)
  expect(badges.value.parties).toBe(1)
})

it('believes the list of conversations until the backend tells more, also after a cut', async () => {
  vi.useFakeTimers()
  const counted = async (unread: number) => {
    inTheList = unread
    vi.advanceTimersByTime(60_000)
    recount()
    // Moves no time, but lets the answered promises settle before the count is read.
    await vi.advanceTimersByTimeAsync(0)
    return inboxCounts.value.messages
  }
  expect(await counted(4)).toBe(4)
  arrive('unread_count', { unread_count: 1 })
  // The list still says 4, but a number told by the backend outranks it until the next connect.
  expect(await counted(4)).toBe(1)
  arrive('disconnect')
  arrive('connect')
  expect(await counted(6)).toBe(6)
  vi.useRealTimers()
})

it('keeps nothing of the person before', async () => {
  let answer = (_: typeof invitations) => {}
  // Held back by hand, so that the answer comes only after the session has ended.
  get.mockReturnValueOnce(new Promise<typeof invitations>(resolve => (answer = resolve)))
  arrive('new_message', {})
  arrive('schedule_invitation_received')
  tellSessionEnded()
  answer(invitations)
  await new Promise(resolve => setTimeout(resolve))
  expect(badges.value).toEqual({ inbox: 0, games: 0, parties: 0 })
})

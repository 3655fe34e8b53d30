/*
 * Plays whole sessions against a world in memory, with a clock moved by hand and a list,
 * world.sent, of what each connection was told. Before each test ana goes live and ben watches, on
 * the connections 'a' and 'b'. The tests then call the same functions that clients reach and
 * compare the room's state with the events sent. Reading events through told or events uses them
 * up, so the order of the expectations matters.
 */
import { beforeEach, expect, test } from 'vitest'
import type { ServerEvents } from '#core/records/events.ts'
import type { LiveSessionCreateRequest } from '#core/records/live.ts'
import { newWorld } from '../../testing.ts'
import type { Person } from '../../world.ts'
import { block } from '../blocks.ts'
import { say } from './chat.ts'
import { giveLive } from './gifts.ts'
import { setGoal } from './goal.ts'
import type { Live } from './live.ts'
import { beat, join, leave, lose, part } from './room.ts'
import { goLive, pause } from './running.ts'
import { plain } from './samples.ts'
import { viewersOf } from './sessions.ts'
import { answerInvite, invite, raiseHand } from './stage.ts'
import { summaryOf } from './summary.ts'

let world: ReturnType<typeof newWorld>
let ana: Person
let ben: Person
let cleo: Person
let live: Live

const called = (nickname: string) => world.find({ nickname })!
/**
 * Later spreads win, so the wish of a test overrides the defaults.
 */
const start = (wish: Partial<LiveSessionCreateRequest> = {}) =>
  goLive(world, ana, { title: 'Soup', format: 'multi', ...plain, ...wish })

/** What a connection was told since the last question. */
const told = (connection: string) => {
  // The messages are picked out first, because the loop below shortens world.sent while it runs.
  const mine = world.sent.filter(({ to }) => to === connection)
  for (const each of mine) world.sent.splice(world.sent.indexOf(each), 1)
  return mine.map(({ event, payload }) => ({ event, ...(payload as object) }))
}
const events = (connection: string) => told(connection).map(({ event }) => event)
/**
 * Finds the newest event of this name on whatever connection, and takes nothing out of the list.
 */
const last = <Event extends keyof ServerEvents>(event: Event) =>
  world.sent.findLast(each => each.event === event)?.payload as ServerEvents[Event]

beforeEach(() => {
  world = newWorld()
  ana = called('ana')
  ben = called('ben')
  cleo = called('cleo')
  live = start()
  join(world, ana, live.id, 'a')
  join(world, ben, live.id, 'b')
  // Clears the arrivals above, so that a test sees just what it causes itself.
  world.sent.length = 0
})

test('who joins again is answered, but comes and counts once, and the host never', () => {
  join(world, ben, live.id, 'b')
  // A second connection, and the id as text: still the same session and the same viewer.
  join(world, ben, String(live.id), 'b on the site')
  join(world, ana, live.id, 'a')
  expect(viewersOf(live).size).toBe(1)
  expect(events('a')).toEqual(['live:join_ack'])
  expect(events('b')).toEqual(['live:join_ack'])

  // Ben still has his second connection, so he goes on counting until that one leaves too.
  lose(world, 'b')
  expect(viewersOf(live).size).toBe(1)
  leave(world, live.id, 'b on the site')
  expect(viewersOf(live).size).toBe(0)
  join(world, ben, live.id, 'b')
  expect(events('a')).toEqual(['live:viewer_joined'])
})

test.each([
  ['verified', 'ben', true],
  ['verified', 'nina', false],
  ['matches', 'ben', true],
  ['matches', 'mia', false],
  ['friends', 'mia', true],
  ['friends', 'olga', false],
  ['private', 'ben', false],
] as const)('a session for %s people: may %s join? %s', (audience_type, nickname, may) => {
  // The wish of the running session is changed in place, which the next join already goes by.
  live.wish.audience_type = audience_type
  join(world, called(nickname), live.id, 'x')
  const ack = last('live:join_ack')
  expect(!ack.error).toBe(may)
  // A refusal for the audience's sake says that the host is online, so it isn't mistaken for an
  // absence.
  expect(ack.host_online).toBe(true)
  expect(ack.error?.length ?? 0).toBeLessThan(100)
})

test('a host who blocks a viewer is rid of them', () => {
  block(world, ana, { profile_secure_id: ben.profile_secure_id, reason: 'Harassment' })
  part(world, ana, ben)
  expect(viewersOf(live).size).toBe(0)
  // The rejection is sent after the viewer has been taken out, so it is the last thing the
  // connection hears.
  expect(told('b').at(-1)).toMatchObject({ event: 'live:join_ack', status: 'rejected' })

  // Not even the link brings them back that once let them in.
  live.admitted.add(ben)
  join(world, ben, live.id, 'b')
  expect(viewersOf(live).size).toBe(0)
})

test('viewers hear nothing of somebody whom they have blocked, and the other way round', () => {
  block(world, cleo, { profile_secure_id: ben.profile_secure_id, reason: 'Harassment' })
  join(world, cleo, live.id, 'c')
  say(world, cleo, live.id, 'c', 'hello', 'c1')
  expect(events('b')).not.toContain('live:viewer_joined')
  expect(events('b')).not.toContain('live:chat_message')
  // Empties what cleo got for joining and for her own line, so that the check below is about ben's
  // line alone.
  told('c')
  say(world, ben, live.id, 'b', 'found you', 'b1')
  expect(events('c')).toEqual([])
  // The empty object stands for the news that cleo came. The host, whom nobody has blocked, hears
  // both sides.
  expect(told('a')).toMatchObject([{}, { text: 'hello' }, { text: 'found you' }])
})

test('who comes while the host is away gets in when the host is back', () => {
  // 60 s lies between the 45 s after which a host counts as away and the 120 s after which the
  // session ends.
  world.moveClock(60_000)
  join(world, cleo, live.id, 'c')
  expect(told('c')).toMatchObject([{ status: 'rejected', host_online: false }])
  // The beat first renews heardAt and then lets in whoever is waiting, so cleo needn't ask again.
  beat(world, live)
  expect(told('c')).toMatchObject([{ status: 'joined', host_online: true }])
  expect(viewersOf(live).has(cleo)).toBe(true)
})

test('a silent host ends the session, and so does a long break', () => {
  // Twice 100 s is more than the 120 s of silence allowed, but the beat between them starts the
  // count afresh.
  world.moveClock(100_000)
  beat(world, live)
  world.moveClock(100_000)
  expect(live.endedAt).toBeUndefined()
  pause(world, ana, live.id)
  // During a break the limit is 300 s from its start: 299 s pass, and 2 s more end the session.
  world.moveClock(299_000)
  expect(live.endedAt).toBeUndefined()
  world.moveClock(2000)
  expect(live.endedAt).toBeDefined()

  // Ana may start again because her first session has ended; otherwise goLive would refuse with
  // 409.
  const next = start()
  world.moveClock(121_000)
  expect(next.endedAt).toBeDefined()
  expect(summaryOf(world, ana, next.id).duration_seconds).toBe(121)
})

test('a raised hand, an invitation and a place on stage', () => {
  raiseHand(world, ben, live.id)
  invite(world, ana, live.id, ben.profile_secure_id)
  expect(events('a')).toEqual(['live:request_added', 'live:request_removed'])
  expect(events('b')).toEqual(['live:guest_invited'])
  // The invitation runs out within these 25 s, and ben is told without having asked.
  world.moveClock(25_000)
  expect(events('b')).toEqual(['live:invite_expired'])
  // Too late: the one who answers learns it.
  answerInvite(world, ben, live.id, true)
  expect(events('b')).toEqual(['live:invite_expired'])

  invite(world, ana, live.id, ben.profile_secure_id)
  answerInvite(world, ben, live.id, true)
  expect(live.guests.has(ben)).toBe(true)
  // A lost connection keeps the place for 20 s.
  lose(world, 'b')
  world.moveClock(15_000)
  join(world, ben, live.id, 'b2')
  // 25 s after the loss, which is past the 20 s; the return after 15 s has saved the place.
  world.moveClock(10_000)
  expect(live.guests.has(ben)).toBe(true)
  lose(world, 'b2')
  // This time nobody comes back, so after 21 s the place is free.
  world.moveClock(21_000)
  expect(live.guests.has(ben)).toBe(false)
})

test('the stage has three places for guests, invited ones included; others hear nothing of their invitations', () => {
  const names = ['cleo', 'mia', 'otto', 'olga']
  for (const name of names) join(world, called(name), live.id, name)
  world.sent.length = 0
  // Nobody has answered yet: three open invitations fill the stage, and the fourth is refused.
  for (const name of names) invite(world, ana, live.id, called(name).profile_secure_id)
  expect(live.invited.size).toBe(3)
  expect(last('live:guest_invite_error').error).toBe('The stage is full.')
  expect(events('b')).toEqual([])
})

test('a gift costs its price and nothing else, once, and fills the goal', () => {
  setGoal(world, ana, live.id, 'A new pot', 1000)
  world.sent.length = 0
  const before = ben.wallet.balance_cents
  const points = ana.wallet.points_balance
  // Fire, for 1000 cents.
  const gift = { session_id: live.id, item_id: 9, tip_coins: 10, client_id: 'g1' }
  giveLive(world, ben, 'b', gift)
  // The same client_id again, as after a lost answer: it is acknowledged a second time with the
  // same balance, but not paid again.
  giveLive(world, ben, 'b', gift)
  expect(ben.wallet.balance_cents).toBe(before - 1000)
  // The host earns half the price in points: 500 for 1000 cents.
  expect(ana.wallet.points_balance).toBe(points + 500)
  const acks = world.sent.filter(({ event }) => event === 'live:gift_sent_ack')
  expect(acks.map(({ payload }) => payload)).toMatchObject([
    { client_id: 'g1', new_balance_cents: before - 1000 },
    { client_id: 'g1', new_balance_cents: before - 1000 },
  ])
  expect(events('a')).toEqual([
    'live:gift',
    'live:host_gift_receive',
    'live:goal_progress',
    'live:goal_achieved',
  ])
  // A new client_id makes it a new gift. The count goes from 1000 to 2000, but the goal has been
  // achieved already and isn't announced again.
  giveLive(world, ben, 'b', { ...gift, client_id: 'g2' })
  expect(events('a')).not.toContain('live:goal_achieved')
  // Nobody is their own fan.
  say(world, ana, live.id, 'a', 'Thank you!', 'm1')
  expect(summaryOf(world, ana, live.id)).toMatchObject({
    gifts_total_coins: 2000,
    top_fans: [{ nickname: 'Ben' }],
  })

  // One cent less than the price: the gift is refused and the balance stays untouched.
  ben.wallet.balance_cents = 999
  giveLive(world, ben, 'b', { ...gift, client_id: 'g3' })
  expect(last('live:gift_error')).toMatchObject({ client_id: 'g3', reason: 'insufficient_balance' })
  expect(ben.wallet.balance_cents).toBe(999)
})

test('the host gives to the guest on stage, and the goal stays', () => {
  invite(world, ana, live.id, ben.profile_secure_id)
  answerInvite(world, ben, live.id, true)
  world.sent.length = 0
  const gift = { session_id: live.id, item_id: 1, tip_coins: 10 }
  // Without a target the gift would go to the host, who is the giver here.
  giveLive(world, ana, 'a', gift)
  expect(last('live:gift_error').reason).toBe('not_possible')
  giveLive(world, ana, 'a', { ...gift, target_profile_secure_id: ben.profile_secure_id })
  expect(events('b')).toEqual(['live:gift', 'live:gift_receive'])
  // What a guest receives doesn't count towards the host's goal.
  expect(live.goal.count).toBe(0)
})

test('lines: the room hears them once, refused ones come back with a reason', () => {
  const line = (text: string, id: string) => say(world, ben, live.id, 'b', text, id)
  line('  hello ', '1')
  expect(told('a')).toMatchObject([{ text: 'hello', msg_id: '1', verified_guest: true }])
  // An acknowledgement as well would make the sender's own line appear twice.
  expect(events('b')).toEqual(['live:chat_message'])
  // A msg_id that was heard before is a repeat, even when its text differs in spaces; the room
  // gets nothing.
  line('hello', '1')
  expect(events('a')).toEqual([])
  line('you idiot', '2')
  line('see www.example.com', '3')
  // The first entry, which is cut off, is the answer to the repeated line '1'.
  expect(told('b').slice(1)).toMatchObject([
    { msg_id: '2', status: 'rejected', reason: 'Please keep it kind.' },
    { msg_id: '3', status: 'rejected', reason: 'No links in this room, please.' },
  ])
  // A zero-width space within the word doesn't hide it, and a link is noticed without www as well.
  line('you id\u200Biot', '2b')
  line('see bit.ly/abc', '3b')
  expect(events('b')).toEqual(['live:chat_ack', 'live:chat_ack'])
  // The same text three times under new ids: the room hears two, and the third comes back to its
  // sender alone, marked as shadow.
  for (const id of ['4', '5', '6']) line('buy my book', id)
  expect(events('a')).toEqual(['live:chat_message', 'live:chat_message'])
  expect(told('b').at(-1)).toEqual({ event: 'live:chat_ack', msg_id: '6', shadow: true })
})

test('nobody drowns the others: not by writing, and not by coming and going', () => {
  for (let n = 0; n < 30; n++) say(world, ben, live.id, 'b', `line ${n}`, `${n}`)
  // Of 30 lines written at the same moment, eight reach the room.
  expect(events('a')).toHaveLength(8)
  expect(told('b').at(-1)).toMatchObject({ status: 'rejected', reason: 'Not so fast: write again in 10 s.' })
  world.moveClock(10_000)
  say(world, ben, live.id, 'b', 'calm again', 'calm')
  expect(events('a')).toEqual(['live:chat_message'])

  for (let n = 0; n < 30; n++) {
    join(world, cleo, live.id, 'c')
    leave(world, live.id, 'c')
  }
  // Cleo comes 30 times within a minute but is announced three times, the most that room.ts
  // allows.
  expect(events('a').filter(event => event === 'live:viewer_joined')).toHaveLength(3)
})

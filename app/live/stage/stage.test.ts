/*
 * Plays the server to `useStageInvites` through a scripted connection and checks the lists, what
 * was emitted and the last toast. Each test gets a stage for session 7 in its own scope, bound
 * before anything arrives and unbound at the end. Time is fake and starts at a set moment, because
 * invitations are measured against the clock. The last two tests look at the seats instead:
 * `seatsOf` for who gets a place, and the two stage components for who is taken off by a tap.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope, nextTick, ref } from 'vue'
import type { LiveSession } from '#core/records/live.ts'
import { scriptedConnection } from '../../realtime/scripted-connection.ts'
import { useSocket } from '../../realtime/useSocket.ts'
import AudioStage from './AudioStage.vue'
import MultiStage from './MultiStage.vue'
import { seatsOf } from './seats.ts'
import { type Stage, useStageInvites } from './useStageInvites.ts'

const { connection, arrive } = scriptedConnection()
const emit = vi.fn()
connection.emit = emit
const showOnce = vi.fn()
const said = () => showOnce.mock.lastCall?.[0]
const session = ref<number | undefined>(7)
let scope: EffectScope
let stage: Stage

const ids = (people: readonly { profile_secure_id: string }[]) => people.map(one => one.profile_secure_id)
const told = (event: string) => emit.mock.calls.filter(([name]) => name === event).map(([, load]) => load)
const about = (id: string, more = {}) => ({ session_id: 7, profile_secure_id: id, ...more })
/**
 * The usual 24,400 ms are rounded down to a countdown of 24 seconds.
 */
const invite = (ms = 24_400) =>
  arrive('live:guest_invited', {
    session_id: 7,
    host_profile_secure_id: 'host',
    host_name: 'Amira',
    viewer_count: 3,
    expires_at: new Date(Date.now() + ms).toISOString(),
  })

beforeEach(() => {
  vi.useFakeTimers()
  vi.setSystemTime('2027-01-01T12:00:00Z')
  emit.mockReset()
  showOnce.mockReset()
  vi.stubGlobal('GlobalSocketManager', { socket: connection })
  vi.stubGlobal('ToastUtils', { showOnce })
  connection.connected = true
  session.value = 7
  scope = effectScope()
  stage = scope.run(() => useStageInvites(session, useSocket(), () => 'me'))!
  stage.bind()
})
afterEach(() => {
  stage.unbind()
  scope.stop()
  vi.useRealTimers()
})

it('leads somebody from a raised hand onto the stage', () => {
  arrive('live:request_added', about('ben', { name: 'Ben' }))
  // A second request of the same person is ignored, and so is the one after it, which is about
  // another session.
  arrive('live:request_added', about('ben', { name: 'Benjamin' }))
  arrive('live:request_added', { ...about('eve'), session_id: 8 })
  expect(ids(stage.requests.value)).toEqual(['ben'])
  stage.inviteGuest('ben', 'Ben')
  // The repeated invitation goes to the server again but adds no second entry: of three seats
  // beside the host's, one is held and two are open.
  stage.inviteGuest('ben', 'Ben')
  expect([ids(stage.requests.value), ids(stage.pendingGuests.value), stage.openSeats.value]).toEqual([
    [],
    ['ben'],
    2,
  ])
  expect([told('live:invite_guest').length, said()]).toEqual([2, 'Invite sent to Ben'])

  // The name from the invitation goes before the one that comes with the event.
  arrive('live:guest_joined', about('ben', { name: 'B.' }))
  expect([stage.pendingGuests.value, said()]).toEqual([[], 'Ben joined the stage'])
  expect(stage.acceptedGuests.value).toEqual([{ profile_secure_id: 'ben', name: 'Ben', justJoined: true }])
  // The server's list has no `justJoined`, so the mark has to be carried over from the known guest
  // until its 2000 ms are up.
  stage.hydrateFromSession({ guests: [{ profile_secure_id: 'ben', name: 'Ben' }] })
  expect(stage.acceptedGuests.value[0]?.justJoined).toBe(true)
  vi.advanceTimersByTime(2000)
  expect(stage.acceptedGuests.value[0]?.justJoined).toBe(false)
  arrive('live:guest_removed', about('ben'))
  expect([stage.openSeats.value, stage.filled.value]).toEqual([3, 1])
})

it.each([
  ['live:guest_declined', 'Ben declined the invite'],
  ['live:invite_expired', "Ben's invite expired"],
  ['live:invite_cancelled', 'Invite sent to Ben'],
] as const)('%s frees the seat', (event, text) => {
  stage.inviteGuest('ben', 'Ben')
  arrive(event, about('ben'))
  // After a cancelling, the toast of the invitation is still the last one, because only the person
  // invited is told of that event.
  expect([stage.openSeats.value, said()]).toEqual([3, text])
  showOnce.mockReset()
  arrive(event, about('ben'))
  expect(showOnce).not.toHaveBeenCalled()
})

it('says no for whoever says nothing', async () => {
  invite()
  expect(stage.countdown.value).toBe(24)
  // The asynchronous form lets watchers run between the ticks, and it is a watcher on the
  // countdown that sends the refusal at 0.
  await vi.advanceTimersByTimeAsync(23_000)
  expect([stage.countdown.value, told('live:guest_response')]).toEqual([1, []])
  await vi.advanceTimersByTimeAsync(1000)
  expect(told('live:guest_response')).toEqual([{ session_id: 7, accept: false }])
  expect([stage.myInvite.value, stage.countdown.value]).toEqual([null, 0])
})

it('shows an invitation that has run out by a clock that is ahead', () => {
  // This comes to -60 seconds, which can't be counted down, so the usual 24 are taken.
  invite(-60_000)
  expect(stage.countdown.value).toBe(24)
})

it('keeps one’s own invitation while others come and go', () => {
  invite()
  arrive('live:guest_joined', about('ben', { name: 'Ben' }))
  arrive('live:invite_expired', about('eve'))
  arrive('live:invite_cancelled', about('eve'))
  expect(stage.myInvite.value).toBeTruthy()
  arrive('live:invite_cancelled', about('me'))
  expect([stage.myInvite.value, said()]).toEqual([null, 'Invite was cancelled by the host'])
})

it('tells whoever has accepted too late', () => {
  invite()
  stage.respond(true)
  expect([told('live:guest_response'), stage.myInvite.value]).toEqual([
    [{ session_id: 7, accept: true }],
    null,
  ])
  // `respond` has already cleared the invitation, so it is the remembered yes that makes this
  // expiry worth a word.
  arrive('live:invite_expired', about('me'))
  expect(said()).toBe('The invitation had run out')
})

it('promises nothing without a connection, and raises the hand again after one was lost', () => {
  connection.connected = false
  invite()
  stage.respond(true)
  stage.raiseHand()
  stage.inviteGuest('ben', 'Ben')
  expect([emit.mock.calls.length, stage.handRaised.value, stage.pendingGuests.value.length]).toEqual([
    0,
    false,
    0,
  ])
  // The yes was never sent, so the invitation stays open for another try.
  expect(stage.myInvite.value).toBeTruthy()

  connection.connected = true
  stage.raiseHand()
  // Only the second answer raises the hand again, which makes two emits together with `raiseHand`
  // itself.
  arrive('live:join_ack', { session_id: 7, status: 'rejected' })
  arrive('live:join_ack', { session_id: 7, status: 'joined' })
  expect(told('live:raise_hand')).toHaveLength(2)
  // The host has seen it.
  invite()
  expect(stage.handRaised.value).toBe(false)
})

it('takes nothing along into the next room', async () => {
  stage.raiseHand()
  invite()
  arrive('live:guest_joined', about('ben'))
  session.value = 8
  await nextTick()
  expect([stage.handRaised.value, stage.myInvite.value, stage.openSeats.value]).toEqual([false, null, 3])
  // The old invitation would have run out by now, and no refusal may go out for it.
  await vi.advanceTimersByTimeAsync(30_000)
  expect(told('live:guest_response')).toEqual([])
})

it('takes over only the lists that a session has, and tells whether something newer is known', () => {
  arrive('live:request_added', about('ben'))
  // Hydrating isn't counted as a change, but an event for the open session is, so a caller can
  // tell that a reply is older than what is known.
  const isSame = stage.sameStage()
  stage.hydrateFromSession({ guests: [{ profile_secure_id: 'eve', name: '' }] } as Partial<LiveSession>)
  expect([ids(stage.requests.value), stage.acceptedGuests.value[0]?.name, isSame()]).toEqual([
    ['ben'],
    'Guest',
    true,
  ])
  arrive('live:request_removed', about('ben'))
  expect(isSame()).toBe(false)
})

it('has four seats, whoever wants to sit there', () => {
  const host = { profile_secure_id: 'host', name: 'Amira' }
  const people = (...names: string[]) => names.map(name => ({ profile_secure_id: name, name }))
  const kinds = (...lists: string[][]) =>
    seatsOf(host, people(...lists[0]!), people(...(lists[1] ?? []))).map(({ kind }) => kind)
  expect(kinds([])).toEqual(['host', 'empty', 'empty', 'empty'])
  expect(kinds(['a'], ['b'])).toEqual(['host', 'guest', 'pending', 'empty'])
  // Host, three guests and one invited make five, so the invited one gets no place.
  expect(kinds(['a', 'b', 'c'], ['d'])).toEqual(['host', 'guest', 'guest', 'guest'])
})

it.each([
  ['seen', MultiStage],
  ['heard', AudioStage],
])('takes nobody off a stage where people are %s by the second tap of a double one', async (_how, Stage) => {
  const guests = ['Ben', 'Cleo'].map(name => ({ profile_secure_id: name, name }))
  const props = { hostName: 'Ana', hostProfileSecureId: 'host', pendingGuests: [], viewerCount: 2 }
  const views = { mirrored: false, videoFilter: '', participantTracks: new Map() }
  const sounds = { activeSpeakers: new Set<string>(), mutedSpeakers: new Set<string>() }
  const drawn = mount(Stage as typeof MultiStage, {
    props: { ...props, ...views, ...sounds, guests },
    attachTo: document.body,
  })
  const tap = () => drawn.get<HTMLElement>('li:nth-child(2) button').trigger('click')
  const removed = () => drawn.emitted('remove')?.map(([seat]) => (seat as { name: string }).name)
  vi.advanceTimersByTime(1000)
  await tap()
  // Cleo moves up to where Ben was, right under a double tap. The tap that follows at once must
  // not count, but one a second later does.
  await drawn.setProps({ guests: guests.slice(1) })
  await tap()
  expect(removed()).toEqual(['Ben'])
  vi.advanceTimersByTime(1000)
  await tap()
  expect(removed()).toEqual(['Ben', 'Cleo'])
  drawn.unmount()
})

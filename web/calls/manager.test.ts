/*
 * Drives a CallManager from outside: notices arrive on a scripted line, buttons are pressed by
 * their id, and scripted peers and devices take the place of the browser's. What the manager says
 * to the service is read with line.take(), which hands over only what is new, so a bare call of it
 * drops what came before. Toasts, tones and beacons gather in arrays that are emptied before each
 * test. The clock is a fake one, so time passes only where a test moves it on, mostly through
 * settle().
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  description,
  ScriptedPeer,
  scriptedDevices,
  scriptedLine,
  signal,
} from '#core/calls/scripted-call.ts'
import type { CallPlacer } from '#core/globals/web-calls.ts'
import { tellSessionEnds } from '#core/page/session-end.ts'
import { CallManager } from './manager.ts'

let manager: CallPlacer
let line: ReturnType<typeof scriptedLine>
let devices: ReturnType<typeof scriptedDevices>
let peers: ScriptedPeer[]
let toasts: string[]
let tones: string[]
let beacons: string[]

/** What has just appeared takes no press yet. */
const settle = () => vi.advanceTimersByTimeAsync(700)
const byId = (id: string) => document.getElementById(id)
/**
 * Compared with false, so that an overlay that isn't in the page at all counts as not ringing.
 */
const isRinging = () => byId('incoming-call-overlay')?.hidden === false
const isShown = () => byId('global-active-call-overlay')?.hidden === false
/**
 * The fields in more come last and win, so a test can replace the caller's name or take the offer
 * away.
 */
async function ring(call_id: string, more: object = {}) {
  line.arrive('incoming_call', {
    call_id,
    caller_id: 3,
    caller_name: 'Cleo',
    offer: description('offer'),
    ...more,
  })
  await settle()
}
async function press(id: string) {
  byId(id)!.click()
  await settle()
}
const accept = () => press('incoming-call-accept-btn')

beforeEach(() => {
  vi.useFakeTimers()
  document.body.innerHTML = '<main></main>'
  peers = []
  toasts = []
  tones = []
  beacons = []
  // Peers are kept in the order they are opened, so peers[0] belongs to the first call that got a
  // connection, and the length tells how many did.
  const Peer = class extends ScriptedPeer {
    constructor() {
      super()
      peers.push(this)
    }
  }
  vi.stubGlobal('RTCPeerConnection', Peer)
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
  // The void makes each tone resolve to undefined rather than to the new length of the array.
  const tone = (name: string) => async () => void tones.push(name)
  vi.stubGlobal('CallSoundManager', {
    playIncomingRing: tone('ring'),
    playOutgoingRing: tone('outgoing'),
    playConnected: tone('connected'),
    playEnded: tone('ended'),
    playBusy: tone('busy'),
    playDeclined: tone('declined'),
    stopAll() {},
  })
  // What a page without a network plays is of no interest.
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  devices = scriptedDevices()
  // The push returns the new length, which is truthy like the true of a beacon that was queued.
  Object.assign(navigator, { sendBeacon: (address: string) => beacons.push(address) })
  line = scriptedLine()
  manager = new CallManager()
  manager.initialize(line.line)
  // The manager sends its end beacon only if it has a token.
  localStorage.setItem('jwt', 'x')
})
afterEach(() => {
  // Takes the listeners off the window, which outlives the test. Otherwise a later pagehide would
  // reach this manager too.
  manager.destroy()
  vi.useRealTimers()
})

it('rings with whoever called last, until any call ends', async () => {
  await ring('1')
  await ring('2', { caller_name: '', caller_avatar: 'javascript:1', call_type: 'video' })
  const shown = ['incoming-call-name', 'incoming-call-type-text'].map(id => byId(id)!.textContent)
  expect([
    isRinging(),
    ...shown,
    byId('incoming-call-avatar')!.style.backgroundImage.includes('javascript'),
  ]).toEqual([true, 'Incoming Call', 'Video Call', false])
  // Being answered elsewhere concerns only the call with that id, but the end of any call silences
  // the ring, even with an id that nobody knows here.
  line.arrive('call_answered_elsewhere', { call_id: '9' })
  expect(isRinging()).toBe(true)
  line.arrive('call_ended', { call_id: '9' })
  expect([isRinging(), line.take(), toasts]).toEqual([false, [], []])
  // Over before it could be seen.
  line.arrive('incoming_call', { call_id: '3', caller_id: 3, caller_name: 'Cleo' })
  line.arrive('call_ended', { call_id: '3' })
  // Emptied after the end has come, so that only a ring starting late, during settle(), would be
  // caught.
  tones = []
  await settle()
  expect([isRinging(), tones]).toEqual([false, []])
})

it('goes on with its call while others ring, and turns them down when they are answered', async () => {
  await ring('1')
  await accept()
  expect(line.take()).toEqual(['answer_call 1 accept', 'webrtc_signal 1 answer'])
  peers[0]!.enter('connected')
  await ring('2')
  // A candidate of the call that merely rings must not reach the connection of the running one, so
  // peers[0] is expected to have applied "ours" alone.
  line.arrive('webrtc_signal', signal('2', 'ice-candidate', 'theirs'))
  line.arrive('webrtc_signal', signal('1', 'ice-candidate', 'ours'))
  // With a call running, the accept button sends a reject for the new one, and the one live device
  // stays with the first call.
  await accept()
  expect([line.take(), isRinging(), isShown(), devices.live()]).toEqual([
    ['answer_call 2 reject'],
    false,
    true,
    1,
  ])
  expect(peers[0]!.applied).toEqual(['offer', 'ours'])
  await ring('3')
  line.arrive('call_ended', { call_id: '3' })
  expect([isRinging(), manager.isInActiveCall()]).toEqual([false, true])
  line.arrive('call_ended', { call_id: '1' })
  await settle()
  // A single peer in the end: calls 2 and 3 never opened a connection.
  expect([isShown(), devices.live(), peers.length, toasts, line.take()]).toEqual([false, 0, 1, [], []])
})

it('lets the person end a call to take the one that rings', async () => {
  await ring('1')
  await accept()
  peers[0]!.enter('connected')
  await ring('2')
  line.take()
  // Ending one's own call doesn't pass through the notices that silence the ring, so call 2 goes
  // on ringing and can be accepted.
  manager.endActiveCall()
  await settle()
  expect([isRinging(), isShown(), devices.live()]).toEqual([true, false, 0])
  await accept()
  // The last number of end_call is whole seconds: only 700 ms passed after connecting, hence 0.
  expect(line.take()).toEqual(['end_call 1 0', 'answer_call 2 accept', 'webrtc_signal 2 answer'])
})

it.each([
  ['the caller gives up', () => line.arrive('call_ended', { call_id: '1' }), []],
  ['another device answers', () => line.arrive('call_answered_elsewhere', { call_id: '1' }), []],
  [
    'the camera is refused',
    () => devices.waiting.shift()!.refuse('NotAllowedError'),
    ['Camera/microphone permission denied. Please enable in browser settings.'],
  ],
])('says nothing when %s while the person is asked for the camera', async (_, happens, told) => {
  // Keeps the request for the camera open in devices.waiting, so that something can happen before
  // it is settled.
  devices.isAsking = true
  await ring('1', { call_type: 'video' })
  await accept()
  happens()
  await settle()
  // The camera comes too late here and must not stay on. After a refusal nothing is waiting any
  // more, hence the optional call.
  devices.waiting[0]?.give()
  await settle()
  expect([line.take(), devices.live(), manager.isInActiveCall(), toasts]).toEqual([[], 0, false, told])
})

it('cannot answer a call that came without an offer', async () => {
  await ring('1', { offer: null })
  await accept()
  // Only the number of toasts is checked, not their words.
  expect([line.take(), devices.live(), toasts.length]).toEqual([[], 0, 1])
})

it.each([
  ['closed', () => dispatchEvent(new Event('pagehide'))],
  ['signed out of', () => tellSessionEnds('x')],
  ['without its manager', () => manager.destroy()],
])('tells the other side once when the page is %s', async (_, leave) => {
  await ring('1')
  await accept()
  peers[0]!.enter('connected')
  line.take()
  // A persisted page may come back, so its call must not be reported as ended.
  dispatchEvent(Object.assign(new Event('pagehide'), { persisted: true }))
  expect(line.take()).toEqual([])
  leave()
  // Leaving a second time must add nothing: the manager remembers the id of the call whose end it
  // has signalled.
  leave()
  expect([line.take(), beacons]).toEqual([
    ['end_call 1 0'],
    [expect.stringMatching(/\/api\/calls\/end-beacon$/)],
  ])
})

// Offline and gift_required are among the reasons that go without a tone, whereas a missing reason
// isn't and plays "declined".
it.each([
  [{ reason: 'busy', message: 'Talking' }, 'Talking', 'busy'],
  [{ reason: 'offline' }, 'Call was declined', undefined],
  [{ reason: 'gift_required' }, 'Call was declined', undefined],
  [{}, 'Call was declined', 'declined'],
])('tells on any page that a call was refused with %o', async (rejection, text, tone) => {
  // Without a call being placed, a refusal concerns nobody and shows nothing.
  line.arrive('call_rejected', rejection)
  expect(toasts).toEqual([])
  void manager.placeCall(3, 'audio', {})
  await settle()
  // Drops whatever sounded while the call was being placed, so that only the tone of the refusal
  // is compared.
  tones = []
  line.arrive('call_rejected', rejection)
  expect([toasts, tones]).toEqual([[text], tone ? [tone] : []])
})

it('shrinks into its bubble and comes back with the time running on', async () => {
  const show = vi.fn()
  // Without a VideoCallPip on the window, the manager refuses to minimize.
  vi.stubGlobal('VideoCallPip', { show, hide() {} })
  await ring('1')
  await accept()
  peers[0]!.enter('connected')
  await vi.advanceTimersByTimeAsync(65_000)
  expect(byId('global-call-duration')!.textContent).toBe('01:05')
  await press('global-call-minimize-btn')
  // The name stands alone because the call has a start time; before that the bubble would say
  // "Calling Cleo...".
  expect([isShown(), manager.isInActiveMinimizedCall!(), show.mock.lastCall![0].peerName]).toEqual([
    false,
    true,
    'Cleo',
  ])
  // The 65000 ms, 700 for the press and these 7439800 make 7505500 when the bubble is enlarged.
  // That is 7505 whole seconds, shown as 125:05, since minutes run on past 59.
  await vi.advanceTimersByTimeAsync(7_440_000 - 200)
  // Takes the callback from the latest options given to the bubble, as its own button would.
  show.mock.lastCall![0].onMaximize()
  await settle()
  expect([isShown(), byId('global-call-duration')!.textContent]).toEqual([true, '125:05'])
  await press('global-call-end-btn')
  expect([line.take().at(-1), toasts]).toEqual([expect.stringMatching(/^end_call 1 75\d\d$/), ['Call ended']])
})

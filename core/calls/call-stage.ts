/*
 * Puts a `Calls` on a scripted line, scripted devices and scripted peers, and logs what its host
 * is asked to do in `done` and `told`. The hooks give each test a new `calls`, while `line`,
 * `sent` and `record` are made once and have to be reset between tests. `place` and `talk` bring a
 * call to a known point.
 */
import { afterEach, beforeEach, vi } from 'vitest'
import { MediaAttempt } from '#core/page/media.ts'
import { Calls } from './calls.ts'
import type { CallHost, CallOutcome } from './host.ts'
import { noCalls } from './record.ts'
import { ScriptedPeer, scriptedDevices, scriptedLine, settle, signal } from './scripted-call.ts'

/** Calls with everything around them scripted, anew for each test of the file that imports this. */
export let calls: Calls
export const record = noCalls()
export const { line, arrive, ring, sent, take } = scriptedLine()
export let devices: ReturnType<typeof scriptedDevices>
export let peers: ScriptedPeer[]
/** What the person was told. */
export let told: CallOutcome['kind'][]
/** What sounded, rang and was kept on, in order. */
export let done: string[]

const note = (what: string) => () => done.push(what)
const host: CallHost = {
  record,
  connection: () => line,
  photo: address => String(address ?? ''),
  openMedia: () => new MediaAttempt(),
  openPeer() {
    const peer = new ScriptedPeer()
    peers.push(peer)
    return peer as unknown as RTCPeerConnection
  },
  sounds: {
    playOutgoing: note('outgoing'),
    playConnected: note('connected'),
    playEnded: note('ended'),
    stopAll() {},
  },
  ring: ({ call_id }) => done.push(`ring ${call_id}`),
  stopRinging: id => done.push(`quiet ${id}`),
  keepOn: what => done.push(`keep ${what}`),
  tell: ({ kind }) => told.push(kind),
  giveUp: () => done.push('given up'),
}

/**
 * This instance only lends its event names. The listeners are added once and look up `calls` when
 * an event arrives, so they reach the current test's instance.
 */
const events = Object.keys(new Calls(host).events) as (keyof Calls['events'])[]
for (const event of events) line.on(event, payload => calls.events[event](payload as never))

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  devices = scriptedDevices()
  peers = []
  told = []
  done = []
  line.connected = true
  // Emptied in place, because `sent` is shared with the scripted line.
  sent.length = 0
  calls = new Calls(host)
})
afterEach(() => {
  // Also puts the shared `record` back to `noCalls()` for the next test.
  calls.dispose()
  vi.useRealTimers()
})

export async function place(type: 'audio' | 'video' = 'audio') {
  void calls.place(102, type, { name: 'Ben' })
  await settle()
}
export async function talk(type: 'audio' | 'video' = 'audio') {
  await place(type)
  // Gives the call its id first: an acceptance or a signal for any id but the current one is
  // dropped.
  arrive('call_ringing', { call_id: 7 })
  arrive('call_accepted', { call_id: '7' })
  arrive('webrtc_signal', signal(7, 'answer'))
  await settle()
  peers[0]!.enter('connected')
}

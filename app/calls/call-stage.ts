/*
 * Scripts everything that a call touches, so that tests can run one without devices, network or
 * real time. Before each test the fakes are made and put in place as globals, and only then is the
 * shared call bound to the scripted line. After it, the session's end is told while the clock is
 * still fake.
 */
import { afterEach, beforeEach, vi } from 'vitest'
import { ScriptedPeer, scriptedDevices, scriptedLine, settle } from '#core/calls/scripted-call.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { useCall } from './useCall.ts'

/** The app's calls with everything around them scripted, anew for each test of the file that imports this. */
export const call = useCall()
export const { line, arrive, ring, sent, take } = scriptedLine()
/**
 * Assigned anew before each test, so read it inside a test: a copy made at load would be
 * undefined.
 */
export let devices: ReturnType<typeof scriptedDevices>
export let peers: ScriptedPeer[]
/** What the person was told. */
export let told: string[]
export const sounds = { playDeclined: vi.fn(async () => {}) }

beforeEach(() => {
  vi.useFakeTimers()
  devices = scriptedDevices()
  peers = []
  told = []
  const Peer = class extends ScriptedPeer {
    constructor() {
      super()
      peers.push(this)
    }
  }
  vi.stubGlobal('RTCPeerConnection', Peer)
  const note = (text: string) => told.push(text)
  vi.stubGlobal('ToastUtils', { show: note, showOnce: note })
  const silent = async () => {}
  const others = {
    playIncomingRing: silent,
    playOutgoingRing: silent,
    playConnected: silent,
    playEnded: silent,
  }
  vi.stubGlobal('CallSoundManager', { ...others, stopAll() {}, ...sounds })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  line.connected = true
  call.bindSocket(line)
})
afterEach(() => {
  tellSessionEnded()
  // Emptied in place, as importers hold this very array, and after the session's end, so that
  // nothing sent by that stays either.
  sent.length = 0
  sounds.playDeclined.mockClear()
  vi.useRealTimers()
})

export async function place(type: 'audio' | 'video' = 'audio') {
  void call.initiateCall(102, type, { name: 'Ben' })
  await settle()
}

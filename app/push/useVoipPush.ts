import type { PluginListenerHandle } from '@capacitor/core'
import { watch } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import { cancelPendingAnswer, isCallOver, queueCallAction, useCall } from '../calls/useCall.ts'
import { hasPlugin, platform, plugin } from '../native/phone.ts'
import { connect } from '../realtime/bridge.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { hasSession } from '../session/check-auth.ts'
import { sendToken } from './api.ts'
import { known } from './device-tokens.ts'

type CallEvent =
  'voipCallReceived' | 'voipCallAnswered' | 'voipCallDeclined' | 'voipCallMuted' | 'voipCallEnded'
interface SystemCall {
  call_id: string
  caller_name?: string
  call_type?: string
  caller_avatar?: string
  muted?: boolean
}
interface VoipCallPlugin {
  configure(options: { apiBase: string }): Promise<void>
  /** Takes calls for this phone again after a sign-out. */
  register(): Promise<void>
  getVoipToken(): Promise<{ token?: string }>
  reportAnswered(options: { callId: string }): Promise<void>
  reportMuted(options: { callId: string; muted: boolean }): Promise<void>
  endCall(options: { callId: string; reason: string }): Promise<void>
  addListener(
    event: 'voipTokenReceived',
    heard: (data: { token: string }) => void,
  ): Promise<PluginListenerHandle>
  addListener(event: CallEvent, heard: (data: SystemCall) => void): Promise<PluginListenerHandle>
}

const phone = () => plugin<VoipCallPlugin>('VoipCall')
const quietly = (asked: Promise<unknown>) => void asked.catch(() => {})

let isListening = false
/** A token that came while nobody was signed in, or that the backend didn't take. */
let waiting = ''
/** Calls that the system's call screen shows. */
const shown = new Set<string>()
/** Those that are muted there. */
const muted = new Set<string>()

/** Keeps an iPhone's own call screen and the app's calls in step, and has the phone rung while the app sleeps. */
async function init(): Promise<void> {
  if (platform() !== 'ios' || !hasPlugin('VoipCall')) return
  if (!isListening) {
    isListening = true
    listen()
    followCalls()
    const apiBase = window.AppConfig?.API_BASE_URL
    if (apiBase) quietly(phone().configure({ apiBase }))
  }
  if (hasSession()) quietly(phone().register())
  const { token } = await phone()
    .getVoipToken()
    .catch(() => ({ token: '' }))
  await registerToken(token || waiting)
}

async function registerToken(token: string) {
  if (!token || token === known.voip) return
  waiting = token
  if (!hasSession()) return
  // Noted before the answer: a sign-out meanwhile must take it back.
  known.voip = token
  try {
    await sendToken(token, 'ios_voip')
    if (waiting === token) waiting = ''
  } catch (error) {
    if (known.voip === token) known.voip = ''
    console.warn('[VoipPush] Failed to register VoIP token:', error)
  }
}

function listen() {
  const { incomingCallData, connectingCallInfo, callId, callState, acceptCall, declineCall, endCall } =
    useCall()
  const rings = (id: string) => String(incomingCallData.value?.call_id ?? '') === id
  const on = (event: CallEvent, heard: (id: string, data: SystemCall) => void) =>
    quietly(phone().addListener(event, data => heard(String(data.call_id), data)))

  quietly(phone().addListener('voipTokenReceived', ({ token }) => void registerToken(token)))
  on('voipCallReceived', id => {
    shown.add(id)
    // The call itself may have been faster, and be over or taken already; or it is for somebody who has signed out.
    if (isCallOver(id) || !hasSession()) return close(id)
    if (callState.value !== 'idle' && String(callId.value ?? '') === id)
      quietly(phone().reportAnswered({ callId: id }))
    // The push woke an app that had let go of its connection. Over it come the call itself and its end, and whoever
    // answers on a locked phone never brings the app to the front.
    if (!useSocket().isConnected()) void connect()
  })
  on('voipCallAnswered', (id, { caller_name = '', call_type = 'audio', caller_avatar = '' }) => {
    shown.add(id)
    if (!hasSession()) close(id)
    else if (rings(id)) void acceptCall()
    else
      queueCallAction(id, 'answer', {
        callerName: caller_name,
        callType: call_type,
        callerAvatar: caller_avatar,
      })
  })
  on('voipCallDeclined', id => {
    shown.delete(id)
    if (rings(id)) declineCall()
    else queueCallAction(id, 'decline')
  })
  on('voipCallMuted', (id, data) => {
    noteMuted(id, !!data.muted)
    followMute()
  })
  on('voipCallEnded', id => {
    shown.delete(id)
    if (String(callId.value ?? '') === id && callState.value !== 'idle') endCall()
    // Answered and given up again before the call itself arrived.
    else if (String(connectingCallInfo.value?.callId ?? '') === id) cancelPendingAnswer()
  })
}

const noteMuted = (id: string, isOn = false) => (isOn ? muted.add(id) : muted.delete(id))

/** Whoever presses "mute" on the system's screen isn't heard. */
function followMute() {
  const { callId, localStream, isMuted, toggleMute } = useCall()
  const id = String(callId.value ?? '')
  if (localStream.value && shown.has(id) && muted.has(id) !== isMuted.value) toggleMute()
}

function close(id: string) {
  if (shown.delete(id)) quietly(phone().endCall({ callId: id, reason: 'remoteEnded' }))
}

const closeAll = () => shown.forEach(close)

function followCalls() {
  const { callState, callId, incomingCallData, connectingCallInfo, localStream, isMuted } = useCall()
  // Muted before there was a microphone: it must not be open for a moment.
  watch(localStream, followMute, { flush: 'sync' })
  watch(isMuted, now => {
    const id = String(callId.value ?? '')
    if (!shown.has(id) || muted.has(id) === now) return
    noteMuted(id, now)
    quietly(phone().reportMuted({ callId: id, muted: now }))
  })
  watch(callState, state => {
    const id = String(callId.value ?? '')
    if (state === 'idle') closeAll()
    else if (state !== 'ringing-out' && shown.has(id)) quietly(phone().reportAnswered({ callId: id }))
  })
  watch(incomingCallData, (now, before) => {
    const id = String(before?.call_id ?? '')
    // Over, or another one has taken its place.
    if (id && id !== String(now?.call_id ?? '') && id !== String(callId.value ?? '')) close(id)
  })
  // Answered on the system's screen, but the call never came.
  watch(connectingCallInfo, (now, before) => {
    if (!now && before && callState.value === 'idle') close(String(before.callId))
  })
  atSessionEnd(closeAll)
}

export const useVoipPush = () => ({ init })

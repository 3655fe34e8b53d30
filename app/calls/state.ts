import { type Ref, shallowReactive, shallowReadonly, toRefs } from 'vue'
import { type CallsRecord, isOngoing, noCalls } from '#core/calls/record.ts'

/** The one call of this app, as every screen sees it. Shallow, since a browser's own objects break behind a proxy. */
export const call = shallowReactive(noCalls())

export const sharedState = toRefs(shallowReadonly(call)) as {
  readonly [Name in keyof CallsRecord]: Readonly<Ref<CallsRecord[Name]>>
}

/**
 * Whether the connection is needed even while the app is away. An iPhone puts the app away also to ask for the
 * microphone, which is before there is a call.
 */
export const hasOngoingCall = (): boolean => isOngoing(call)

/** Whether a call fills the screen, and has it for itself. */
export const isCallInFront = (): boolean =>
  ((call.callState !== 'idle' || call.isAsking) && !call.isMinimized) ||
  !!call.incomingCallData ||
  !!call.connectingCallInfo

// biome-ignore-all lint/suspicious/noExplicitAny: the members are checked by tsconfig.json
// What core may use besides the language itself, in place of the DOM library. Whatever needs more touches a page: it
// stands in core/page or in an own-….ts, or is handed in.

// Every place that runs scripts has these.
declare function setTimeout(run: (value?: any) => unknown, ms?: number): number
declare function setInterval(run: () => unknown, ms?: number): number
declare function clearTimeout(timer?: number): void
declare function clearInterval(timer?: number): void
declare function atob(text: string): string
declare const performance: { now(): number }
declare const console: Record<'warn' | 'error', (...what: unknown[]) => void>
declare const URL: any
declare const URLSearchParams: any
declare const TextEncoder: any
declare const TextDecoder: any
declare const FormData: any
type URLSearchParams = any

// What a call is made of. The page opens the connection, microphone and camera, and hands them in.
declare const MediaStream: any
type MediaStream = any
type MediaStreamTrack = any
type MediaStreamConstraints = any
type RTCPeerConnection = any
type RTCRtpSender = any
type RTCSessionDescription = any
type RTCSessionDescriptionInit = any
type RTCIceCandidateInit = any

// Named by the declarations of what a window has (core/globals), never made or read.
type AudioContext = any
type CanvasRenderingContext2D = any
type CustomEvent<Detail = any> = { detail: Detail }
type Document = any
type Element = any
type Event = any
type File = any
type FormData = any
type ParentNode = any
type PopStateEvent = any
type Response = any
type RequestInit = object

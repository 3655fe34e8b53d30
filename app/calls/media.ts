import type { CallType } from '#core/records/calls.ts'

const camera = (facingMode: 'user' | 'environment') => ({
  width: { ideal: 1280 },
  height: { ideal: 720 },
  facingMode,
})

export const mediaOf = (type: CallType): MediaStreamConstraints =>
  type === 'video' ? { audio: true, video: camera('user') } : { audio: true }
export const otherCamera = (isFront: boolean): MediaStreamConstraints => ({
  video: camera(isFront ? 'environment' : 'user'),
})

/** Browsers and phones have two names for each failure. */
const refused = ['NotAllowedError', 'PermissionDeniedError', 'SecurityError']
const missing = ['NotFoundError', 'DevicesNotFoundError']
/** The device is taken, perhaps by this call's other camera. */
export const busy = ['NotReadableError', 'TrackStartError']

/** Why a call can't begin, in words for the person. */
export function failureText(error: unknown, type: CallType, otherwise: string): string {
  const name = (error as Error | undefined)?.name ?? ''
  const isVideo = type === 'video'
  if (refused.includes(name))
    return `${isVideo ? 'Camera and microphone' : 'Microphone'} permission denied. Check your device settings.`
  if (missing.includes(name)) return `No ${isVideo ? 'camera or ' : ''}microphone found on this device`
  if (busy.includes(name)) return 'Camera or microphone is already in use by another app'
  return otherwise
}

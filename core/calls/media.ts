import type { CallType } from '#core/records/calls.ts'

/** Microphone and camera for one call, until it ends. */
export interface CallMedia {
  readonly current: boolean
  /** Nothing when the call ended meanwhile. */
  request(constraints: MediaStreamConstraints): Promise<MediaStream | undefined>
  end(): void
}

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

/** Why there is no camera or microphone. Browsers and phones have two names for each failure. */
export function mediaFault(error: unknown): 'refused' | 'missing' | 'busy' | undefined {
  const name = (error as Error | undefined)?.name ?? ''
  if (['NotAllowedError', 'PermissionDeniedError', 'SecurityError'].includes(name)) return 'refused'
  if (['NotFoundError', 'DevicesNotFoundError'].includes(name)) return 'missing'
  // Taken, perhaps by this call's other camera.
  if (['NotReadableError', 'TrackStartError'].includes(name)) return 'busy'
}

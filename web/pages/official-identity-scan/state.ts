import { shallowReactive } from 'vue'
import type { IdentityKit } from '#core/globals/identity-kit.ts'
import type { Entry } from '#web/verification/entry.ts'
import type { DetectionResult } from './readings.ts'

interface IdScanPageState extends Entry {
  cameraStream: MediaStream | null
  /** A scan was started and has not been reset. */
  isScanning: boolean
  scanLabel: 'Start Camera' | 'Camera Starting...' | 'Scanning...'
  sumsubSDK: IdentityKit | null
  /** Opens the identity service's script. Never stored. */
  sumsubAccessToken: string
  /** No identity service takes this person: the page takes the photo. */
  _sumsubMockMode: boolean
  /** The photo to send, as a data URL. */
  capturedIdImage: string | null
  detectionInterval: ReturnType<typeof setInterval> | undefined
  /** What the pill over the camera's picture says. */
  reading: DetectionResult | null
  /** Somebody waits for the verdict on a photo. */
  submission: 'none' | 'sent' | 'in review'
  /** Finish Verification can be pressed. */
  canFinish: boolean
  /** The good news covers the camera's picture. */
  isVerified: boolean
}

export const blankState = (): IdScanPageState => ({
  fromTrustCenter: false,
  safeReturnTo: null,
  cameraStream: null,
  isScanning: false,
  scanLabel: 'Start Camera',
  sumsubSDK: null,
  sumsubAccessToken: '',
  _sumsubMockMode: false,
  capturedIdImage: null,
  detectionInterval: undefined,
  reading: null,
  submission: 'none',
  canFinish: false,
  isVerified: false,
})
export const state = shallowReactive(blankState())

/** Ticks since the scan started, and how many good readings came in a row. */
export const detectionStatus = { frameCount: 0, stableFrames: 0 }

import type { FaceLibrary } from '#core/globals/faces.ts'
import { element } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { state } from './state.ts'

// Of one release: another one's library can't read the models, and then finds nobody without a word.
const LIBRARY = '/js/shared/vendor/face-api.js'
const MODELS = '/js/shared/vendor/face-models'
/** Side in pixels that the finder brings a picture down to: one face, or a whole picture with two. */
export const INPUT = { turns: 320, split: 416 }
/** Milliseconds for which a failure can be read. */
const FAILED_MS = 2000

const panel = byId('loadingBar')
let loading: Promise<FaceLibrary> | undefined
let hiding: ReturnType<typeof setTimeout> | undefined

/** Loads the script when somebody is about to play. What failed is tried anew by the next call. */
export function loadLibrary(): Promise<FaceLibrary> {
  loading ??= new Promise<FaceLibrary>((done, failed) => {
    const script = element('script')
    script.src = LIBRARY
    script.onload = () => (window.faceapi ? done(window.faceapi) : failed(new Error('No face library')))
    script.onerror = () => failed(new Error(`Could not load ${LIBRARY}`))
    document.head.append(script)
  }).catch(error => {
    loading = undefined
    throw error
  })
  return loading
}

/** The first reading builds the programs for the graphics chip, which takes seconds: rather now than at the first photo. */
async function warmUp({ nets, TinyFaceDetectorOptions, detectAllFaces }: FaceLibrary) {
  const blank = Object.assign(document.createElement('canvas'), { width: 64, height: 64 })
  blank.getContext('2d')!.fillRect(0, 0, 64, 64)
  const inputSize = INPUT[state.mode]
  await detectAllFaces(blank, new TinyFaceDetectorOptions({ inputSize }))
    .withFaceLandmarks()
    .withFaceExpressions()
  await nets.faceLandmark68Net.detectLandmarks(blank)
  await nets.faceExpressionNet.predictExpressions(blank)
}
/** Gets everything ready that finds and reads faces. Without it, the game goes on and sees nobody. */
export async function loadModels(): Promise<boolean> {
  if (state.modelsLoaded) return true
  clearTimeout(hiding)
  const text = byId('loadingText')
  text.textContent = 'Loading AI face detection…'
  panel.classList.remove('hidden', 'failed')
  try {
    const library = await loadLibrary()
    const { tf, nets } = library
    try {
      await tf.ready()
    } catch {
      // No use of the graphics chip here: slower, but it plays.
      await tf.setBackend('cpu')
      await tf.ready()
    }
    for (const net of [nets.tinyFaceDetector, nets.faceExpressionNet, nets.faceLandmark68Net])
      await net.loadFromUri(MODELS)
    await warmUp(library)
    state.modelsLoaded = true
    panel.classList.add('hidden')
  } catch (error) {
    console.error('Model load error:', error)
    text.textContent = 'AI load failed. Game will use simpler scoring.'
    panel.classList.add('failed')
    hiding = setTimeout(() => panel.classList.add('hidden'), FAILED_MS)
  }
  return state.modelsLoaded
}

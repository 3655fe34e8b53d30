import type { FoundFace } from '#core/globals/faces.ts'
import { byId } from '../kit/dom.ts'
import { INPUT } from './models.ts'
import { assignFaces, isSameFace, type Player, type SeenFace, type Sides } from './sides.ts'
import { type CaptureResult, state } from './state.ts'

const PHOTO_QUALITY = 0.82
/** How sure the library must be of a face where two share a picture. */
const UNSURE = 0.3

const seen = ({ detection, expressions }: FoundFace, from = 0): SeenFace => ({
  x: from + detection.box.x,
  width: detection.box.width,
  expr: expressions,
})

async function findFace(picture: HTMLCanvasElement, scoreThreshold?: number): Promise<FoundFace | undefined> {
  const { TinyFaceDetectorOptions, detectSingleFace } = window.faceapi!
  const options = new TinyFaceDetectorOptions({ inputSize: INPUT.turns, scoreThreshold })
  return detectSingleFace(picture, options).withFaceLandmarks().withFaceExpressions()
}
async function findFaces(picture: HTMLCanvasElement): Promise<FoundFace[]> {
  const { TinyFaceDetectorOptions, detectAllFaces } = window.faceapi!
  const options = new TinyFaceDetectorOptions({ inputSize: INPUT.split, scoreThreshold: UNSURE })
  return detectAllFaces(picture, options).withFaceLandmarks().withFaceExpressions()
}

const photoOf = (picture: HTMLCanvasElement) =>
  picture.width && picture.height ? picture.toDataURL('image/jpeg', PHOTO_QUALITY) : ''

/** Milliseconds in which the flash is painted: turning a picture into a photo holds up the page. */
const FLASH_MS = 32

/** For pictures that are read, not shown. */
const surfaceOf = (canvas: HTMLCanvasElement) => canvas.getContext('2d', { willReadFrequently: true })!

/** The video's picture of this moment as the players see it: left and right turned round. */
async function snap(video: HTMLVideoElement): Promise<HTMLCanvasElement> {
  const canvas = byId<HTMLCanvasElement>('snapCanvas')
  canvas.width = video.videoWidth
  canvas.height = video.videoHeight
  const surface = surfaceOf(canvas)
  surface.translate(canvas.width, 0)
  surface.scale(-1, 1)
  if (canvas.width) surface.drawImage(video, 0, 0)
  await new Promise(painted => setTimeout(painted, FLASH_MS))
  return canvas
}

/** What was found before an error stays. */
async function analyse(find: () => Promise<void>) {
  if (!state.modelsLoaded) return
  try {
    await find()
  } catch (error) {
    console.warn('Face analysis failed:', error)
  }
}

/** One player alone. The photo itself is read, not the running video, in which they have moved on already. */
export async function captureSingleFrame(video: HTMLVideoElement): Promise<CaptureResult> {
  const picture = await snap(video)
  const result: CaptureResult = { photo: photoOf(picture), expr: null }
  if (result.photo)
    await analyse(async () => {
      result.expr = (await findFace(picture))?.expressions ?? null
    })
  return result
}

/** Both players: the first in the left half, the second in the right one. */
export async function captureSplitFrame(video: HTMLVideoElement): Promise<Record<Player, CaptureResult>> {
  const picture = await snap(video)
  const half = Math.floor(picture.width / 2)
  const halves = [0, half].map(from => {
    const canvas = Object.assign(document.createElement('canvas'), { width: half, height: picture.height })
    if (half) surfaceOf(canvas).drawImage(picture, -from, 0)
    return { canvas, from, photo: photoOf(canvas) }
  })
  let sides: Sides = {}
  if (half)
    await analyse(async () => {
      sides = assignFaces(
        (await findFaces(picture)).map(face => seen(face)),
        picture.width,
      )
      for (const [n, player] of (['p1', 'p2'] as const).entries()) {
        if (sides[player]) continue
        // Closer up, a face is found that was missed in the whole.
        const { canvas, from } = halves[n]!
        const face = await findFace(canvas, UNSURE)
        const found = face && seen(face, from)
        if (found && !isSameFace(found, sides[n ? 'p1' : 'p2'])) sides[player] = found
      }
    })
  const result = (n: 0 | 1, player: Player) => ({
    photo: halves[n]!.photo,
    expr: sides[player]?.expr ?? null,
  })
  return { p1: result(0, 'p1'), p2: result(1, 'p2') }
}

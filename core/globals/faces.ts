/** How much of each expression a face shows: from 0 to 1, together 1. */
export interface FaceExpressions {
  happy: number
  sad: number
  angry: number
  surprised: number
  fearful: number
  disgusted: number
  neutral: number
}

export interface FoundFace {
  /** In pixels of the picture. */
  detection: { box: { x: number; width: number } }
  expressions: FaceExpressions
}

interface FaceSearch<Found> {
  withFaceLandmarks(): { withFaceExpressions(): PromiseLike<Found> }
}
interface FaceModel {
  loadFromUri(folder: string): Promise<void>
}
type Picture = HTMLCanvasElement

/** What is used of the library that finds faces and reads them. It computes in the browser. */
export interface FaceLibrary {
  tf: { ready(): Promise<void>; setBackend(name: 'cpu' | 'webgl'): Promise<boolean> }
  nets: {
    tinyFaceDetector: FaceModel
    faceExpressionNet: FaceModel & { predictExpressions(face: Picture): Promise<unknown> }
    faceLandmark68Net: FaceModel & { detectLandmarks(face: Picture): Promise<unknown> }
  }
  /** Side in pixels that a picture is brought down to, and how sure it must be of a face. */
  TinyFaceDetectorOptions: new (options: {
    inputSize: number
    scoreThreshold?: number
  }) => object
  detectSingleFace(picture: Picture, options: object): FaceSearch<FoundFace | undefined>
  detectAllFaces(picture: Picture, options: object): FaceSearch<FoundFace[]>
}

declare global {
  interface Window {
    faceapi?: FaceLibrary
  }
}

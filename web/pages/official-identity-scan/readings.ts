/** What the pill over the camera's picture says, and how. */
export interface DetectionResult {
  message: string
  detected?: boolean
  quality?: 'poor' | 'fair' | 'good'
  firstDetection?: boolean
  qualityImproved?: boolean
  capturing?: boolean
  captured?: boolean
  error?: boolean
}

/** The guidance goes by the clock: it gives people the time to hold their document well. */
export function simulateIdDetection(frameCount: number): DetectionResult {
  if (frameCount < 6) return { detected: false, quality: 'poor', message: 'Position your ID in the frame' }
  if (frameCount < 10)
    return {
      detected: true,
      quality: 'fair',
      message: 'ID detected - hold steady',
      firstDetection: frameCount === 6,
    }
  return { detected: true, quality: 'good', message: 'Good quality - keep holding', qualityImproved: true }
}

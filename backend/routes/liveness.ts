import type { LivenessFrameResult } from '#core/records/verification.ts'
import { refuse, routes, slot } from '../kit.ts'
import { bytesOf, sizeOf } from '../service/pictures.ts'
import { confirm } from '../service/trust.ts'

/** Good frames after which each finding shows: about three seconds in all. */
const BLINK = 2
const TILT = 4
const DONE = 6
/** Pixels below which nobody could see a face. */
const SMALLEST = 120

interface Check {
  userId: number
  frames: number
  /** Frames in which something moved. */
  good: number
  last: string
}
const checksOf = slot(() => new Map<string, Check>())

/**
 * The face check. This backend cannot see a blink: it takes a picture that is big enough and keeps changing for
 * somebody who is there. A picture that stands still never passes.
 */
export default routes(on => {
  on.post('/api/auth/liveness/init', { provider: 'text' }, ({ world, me }) => {
    const session_id = crypto.randomUUID()
    checksOf(world).set(session_id, { userId: me.user_id, frames: 0, good: 0, last: '' })
    return { session_id }
  })

  on.post(
    '/api/auth/liveness/analyze',
    { session_id: 'text', frame: 'text', timestamp: 'number' },
    ({ world, me, body: { session_id, frame } }): LivenessFrameResult => {
      const check = checksOf(world).get(session_id)
      if (check?.userId !== me.user_id) throw refuse(404, 'This check has ended. Please start again.')
      const size = frame.startsWith('data:image/jpeg;base64,') && sizeOf(bytesOf(frame))
      if (!size) throw refuse(422, 'a frame is a JPEG data URL')
      check.frames++
      if (Math.min(size.width, size.height) >= SMALLEST && frame !== check.last) check.good++
      check.last = frame
      const liveness_passed = check.good >= DONE
      if (liveness_passed) confirm(world, me, 'liveness')
      return {
        blink_detected: check.good >= BLINK,
        head_tilt_detected: check.good >= TILT,
        frames_analyzed: check.frames,
        liveness_passed,
      }
    },
  )

  on.get('/api/auth/liveness/status/:id', ({ world, me, params }) => {
    const check = checksOf(world).get(params.id!)
    if (check?.userId !== me.user_id) throw refuse(404, 'This check has ended. Please start again.')
    return { status: check.good >= DONE ? 'passed' : 'pending' }
  })

  on.post('/api/verify/liveness-started', {}, () => {})
})

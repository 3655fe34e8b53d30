import type { LivenessFrameResult } from '#core/records/verification.ts'
import { refuse, routes, slot } from '../kit.ts'
import { verdict } from '../service/trust.ts'

/** Frames after which each finding shows: about three seconds in all. */
const BLINK = 2
const TILT = 4
const DONE = 6

const checksOf = slot(() => new Map<string, { userId: number; frames: number }>())

/** The face check. Nobody looks at the pictures here: a steady stream of them passes. */
export default routes(on => {
  on.post('/api/auth/liveness/init', { provider: 'text' }, ({ world, me }) => {
    const session_id = crypto.randomUUID()
    checksOf(world).set(session_id, { userId: me.user_id, frames: 0 })
    return { session_id }
  })

  on.post(
    '/api/auth/liveness/analyze',
    { session_id: 'text', frame: 'text', timestamp: 'number' },
    ({ world, me, body }): LivenessFrameResult => {
      const check = checksOf(world).get(body.session_id)
      if (check?.userId !== me.user_id) throw refuse(404, 'This check has ended. Please start again.')
      if (!body.frame.startsWith('data:image/jpeg;base64,')) throw refuse(422, 'a frame is a JPEG data URL')
      if (++check.frames === DONE) verdict(world, me, 'liveness')
      return {
        blink_detected: check.frames >= BLINK,
        head_tilt_detected: check.frames >= TILT,
        frames_analyzed: check.frames,
        liveness_passed: check.frames >= DONE,
      }
    },
  )

  on.get('/api/auth/liveness/status/:id', ({ world, me, params }) => {
    const check = checksOf(world).get(params.id!)
    if (check?.userId !== me.user_id) throw refuse(404, 'This check has ended. Please start again.')
    return { status: check.frames >= DONE ? 'passed' : 'pending' }
  })

  on.post('/api/verify/liveness-started', {}, () => {})
})

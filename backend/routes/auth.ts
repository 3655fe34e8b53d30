import { refuse, routes } from '../kit.ts'
import { startSession } from '../sessions.ts'

export default routes(on => {
  on.post(
    '/api/auth/login',
    { email: 'text', password: 'text', fingerprint: 'text', turnstile_token: 'text?' },
    ({ world, body }) => {
      const person = world.find({ email: body.email.trim().toLowerCase() })
      if (person?.password !== body.password) throw refuse(401, { error: 'invalid_credentials' })
      return startSession(world, person)
    },
    { open: true },
  )
})

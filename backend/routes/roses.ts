import { routes } from '../kit.ts'
import { sendRoses } from '../service/roses.ts'

export default routes(on => {
  on.post(
    '/api/roses',
    { recipient_profile_secure_id: 'text', quantity: 'number', tip_coins: 'number' },
    ({ world, me, body }) => sendRoses(world, me, body),
  )
})

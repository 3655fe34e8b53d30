import { routes } from '../kit.ts'
import { catalogOf, sendGift, walletOf } from '../service/gifts.ts'

export default routes(on => {
  on.get('/api/gifts/catalog', ({ world }) => catalogOf(world))
  on.get('/api/gifts/wallet', ({ me }) => walletOf(me))
  on.post(
    '/api/gifts/send',
    { receiver_profile_secure_id: 'text', item_id: 'number', message: 'text?', client_id: 'text?' },
    ({ world, me, body }) => sendGift(world, me, body),
  )
})

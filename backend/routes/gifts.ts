import type { GiftSendRequest } from '#core/records/gifts.ts'
import { type FieldType, routes } from '../kit.ts'
import { cashOut, cashoutsFor } from '../service/cashouts.ts'
import { catalogOf } from '../service/gifts.ts'
import { historyOf, open, recipientsOf, sendGift, unopenedOf } from '../service/giving.ts'
import { buy, inventoryOf } from '../service/inventory.ts'
import { transactionsOf, walletOf } from '../service/wallet.ts'

const gift = {
  receiver_profile_secure_id: 'text',
  item_id: 'number',
  message: 'text?',
  client_id: 'text?',
} as const satisfies Record<keyof GiftSendRequest, FieldType | `${FieldType}?`>

export default routes(on => {
  on.get('/api/gifts/catalog', ({ world }) => catalogOf(world))
  on.post('/api/gifts/send', gift, ({ world, me, body }) => sendGift(world, me, body, 'wallet'))
  on.get('/api/gifts/send-matches', ({ world, me }) => recipientsOf(world, me))

  on.get('/api/gifts/inventory', ({ world, me }) => inventoryOf(world, me))
  on.post('/api/gifts/buy', { item_id: 'number' }, ({ world, me, body }) => buy(world, me, body.item_id))
  on.post('/api/gifts/send-from-inventory', gift, ({ world, me, body }) =>
    sendGift(world, me, body, 'inventory'),
  )

  on.get('/api/gifts/history', ({ world, me }) => historyOf(world, me))
  on.get('/api/gifts/unopened-count', ({ world, me }) => ({ unopened_count: unopenedOf(world, me) }))
  on.post('/api/gifts/open-bulk', { gift_transaction_ids: 'list' }, ({ world, me, body }) =>
    open(world, me, body.gift_transaction_ids),
  )
  on.post('/api/gifts/:id/open', {}, ({ world, me, params }) => open(world, me, [params.id])[0])

  on.get('/api/gifts/wallet', ({ me }) => walletOf(me))
  on.get('/api/gifts/wallet/transactions', ({ world, me }) => transactionsOf(world, me))
  on.post('/api/gifts/wallet/cashout', { points_requested: 'number' }, ({ world, me, body }) =>
    cashOut(world, me, body.points_requested),
  )
  on.get('/api/gifts/wallet/cashout/history', ({ world, me }) => cashoutsFor(world, me))
})

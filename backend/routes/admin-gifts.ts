/*
 * Lets administrators list, add, change and withdraw gifts. Reading needs only the administrator
 * check, while the three writes pass needStepUp first, so a request without a valid proof changes
 * nothing.
 */
import { routes } from '../kit.ts'
import { needAdmin } from '../service/admin.ts'
import { addGift, allGifts, changeGift } from '../service/gift-editing.ts'
import { needStepUp } from '../service/step-up.ts'

export default routes(on => {
  on.get('/api/admin/gifts/items', ({ world, me }) => {
    needAdmin(me)
    return allGifts(world)
  })
  on.post(
    '/api/admin/gifts/items',
    { emoji: 'text', name: 'text', price_cents: 'number', description: 'text?', sort_order: 'number?' },
    ask => {
      needStepUp(ask)
      return addGift(ask.world, ask.me, ask.body)
    },
  )
  on.patch(
    '/api/admin/gifts/items/:id',
    {
      emoji: 'text?',
      name: 'text?',
      price_cents: 'number?',
      description: 'text?',
      sort_order: 'number?',
      is_active: 'flag?',
    },
    ask => {
      needStepUp(ask)
      return changeGift(ask.world, ask.me, ask.params.id, ask.body)
    },
  )
  // What people have bought stays theirs: the gift only leaves the shop.
  on.delete('/api/admin/gifts/items/:id', ask => {
    needStepUp(ask)
    // Same call as a PATCH with is_active false, so the gift's record is changed here, not
    // removed.
    return changeGift(ask.world, ask.me, ask.params.id, { is_active: false })
  })
})

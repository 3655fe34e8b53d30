import { routes } from '../kit.ts'

export default routes(on => {
  on.get('/api/education/dismissed-tips', ({ me }) => ({ tip_keys: me.tips }))

  on.post('/api/education/dismiss', { tip_key: 'text' }, ({ me, body }) => {
    if (!me.tips.includes(body.tip_key)) me.tips.push(body.tip_key)
  })
})

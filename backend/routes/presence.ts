import { routes } from '../kit.ts'

export default routes(on => {
  on.post('/api/messages/update-online-status', {}, () => {})
})

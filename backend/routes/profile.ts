import { routes } from '../kit.ts'

export default routes(on => {
  on.get('/api/profile/me', ({ me }) => me.profile)
})

import { routes } from '../kit.ts'
import { gateStatus } from '../service/gates.ts'

export default routes(on => {
  on.get('/api/trust/feature-gates', ({ me }) => gateStatus(me))
})

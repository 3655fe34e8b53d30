/*
 * Accepts the heartbeat event and does nothing with it.
 */
import { events } from '../kit.ts'

export default events(on => {
  on('heartbeat', { timestamp: 'number' }, () => {})
})

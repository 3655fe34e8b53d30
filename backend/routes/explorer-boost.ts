/*
 * Works out from the time of verification how long a profile's boost still lasts, so nothing has
 * to be stored or expire.
 */
import type { ExplorerBoostStatus } from '#core/records/discovery.ts'
import { routes } from '../kit.ts'

/** Milliseconds that a verified identity lifts a profile. */
const BOOST = 48 * 3600_000

export default routes(on => {
  on.get('/api/explorer-boost/status', ({ world, me }): ExplorerBoostStatus => {
    const verified = me.profile.is_verified_identity && me.profile.verified_date_time
    // Verified 47 hours ago leaves one hour, so 3600 seconds; after 49 hours the value is negative
    // and is reported as 0.
    const left = verified ? Date.parse(verified) + BOOST - world.now() : 0
    return { is_active: left > 0, seconds_remaining: Math.max(0, Math.ceil(left / 1000)) }
  })
})

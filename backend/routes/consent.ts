/*
 * Keeps the latest answer of each signed-in person to each type of consent, per world and by
 * user_id.
 */
import type { ConsentRecord } from '#core/records/verification.ts'
import { refuse, routes, slot } from '../kit.ts'

const TYPES: string[] = ['biometric', 'functional', 'analytics', 'marketing']
const consentsOf = slot(() => new Map<number, ConsentRecord[]>())

export default routes(on => {
  on.get('/api/consent', ({ world, me }) => ({ consents: consentsOf(world).get(me.user_id) ?? [] }))

  // Visitors choose their cookies too; theirs are kept by the browser alone.
  on.post(
    '/api/consent',
    { consent_type: 'text', granted: 'flag' },
    ({ world, maybeMe, body: { consent_type, granted } }) => {
      // This comes before the visitor check, so an unknown type is refused for visitors too.
      if (!TYPES.includes(consent_type)) throw refuse(422, `consent_type is none of ${TYPES.join(', ')}`)
      if (!maybeMe) return
      // Dropping the earlier record of this type keeps one per type: granting analytics and then
      // withdrawing it leaves a single record, with granted false and withdrawn true.
      const others = (consentsOf(world).get(maybeMe.user_id) ?? []).filter(
        consent => consent.consent_type !== consent_type,
      )
      const consent = { consent_type, granted, withdrawn: !granted } as ConsentRecord
      consentsOf(world).set(maybeMe.user_id, [...others, consent])
    },
    { open: true },
  )
})

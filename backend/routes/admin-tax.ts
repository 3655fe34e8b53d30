/*
 * Lists tax profiles for a year, marks one as verified and exports a year as CSV. Reading needs an
 * administrator, marking also a step-up proof.
 */
import { refuse, routes } from '../kit.ts'
import { needAdmin } from '../service/admin.ts'
import { needStepUp } from '../service/step-up.ts'
import { export1099, markVerified, taxProfiles } from '../service/tax-review.ts'

const yearFrom = (text: string | undefined) => {
  // Takes 2000 to 2099 only. A missing year turns into an empty text and fails like '1999' or
  // '20245', so Number never sees anything but four digits.
  if (!/^20\d\d$/.test(text ?? '')) throw refuse(422, 'That is no year.')
  return Number(text)
}

export default routes(on => {
  on.get(
    '/api/admin/tax/profiles',
    ({ world, me, query }) => {
      needAdmin(me)
      return taxProfiles(world, yearFrom(query.year), query.verification_status)
    },
    { query: ['year', 'verification_status'] },
  )
  on.post('/api/admin/tax/profiles/:user_id/mark-verified', {}, ask => {
    needStepUp(ask)
    return markVerified(ask.world, ask.me, ask.world.find({ user_id: Number(ask.params.user_id) }))
  })
  on.get('/api/admin/tax/export/:year', ({ world, me, params }) => {
    needAdmin(me)
    const headers = { 'content-type': 'text/csv; charset=utf-8' }
    return new Response(export1099(world, yearFrom(params.year)), { headers })
  })
})

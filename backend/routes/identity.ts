import type { IdVerificationStatus } from '#core/records/verification.ts'
import { refuse, routes, slot } from '../kit.ts'
import { count, type Limit, waitFor } from '../service/limits.ts'
import { verdict } from '../service/trust.ts'
import type { Person, World } from '../world.ts'

const REVIEW_MS = 6000
const DOCUMENTS = ['passport', 'drivers_license', 'national_id']
const DAY = 24 * 3600

const statesOf = slot(() => new Map<number, IdVerificationStatus>())
const stateOf = (world: World, { user_id, profile }: Person): IdVerificationStatus =>
  profile.is_verified_identity
    ? { status: 'approved', message: 'Your identity is verified.' }
    : (statesOf(world).get(user_id) ?? { status: 'not_started' })

/** The check of an identity document. Every readable picture is approved after a short review. */
export default routes(on => {
  on.post(
    '/api/auth/verify-id',
    { document_type: 'text?', id_image: 'text?', format: 'text?', front_image: 'text?', back_image: 'text?' },
    ({ world, me, body }) => {
      const { document_type, id_image, front_image, back_image, format } = body
      if (document_type && !DOCUMENTS.includes(document_type))
        throw refuse(422, `document_type is none of ${DOCUMENTS.join(', ')}`)
      if (id_image ? format !== 'base64' || front_image : !front_image)
        throw refuse(422, 'either an id_image with its format, or a front_image')
      for (const image of [id_image, front_image, back_image])
        if (image && !/^data:image\/\w+;base64,./.test(image)) throw refuse(422, 'an image is a data URL')

      if (stateOf(world, me).status !== 'pending' && !me.profile.is_verified_identity) {
        const message = 'Your document is being reviewed.'
        statesOf(world).set(me.user_id, { status: 'pending', message, auto_approved: false })
        world.after(REVIEW_MS, () => verdict(world, me, 'gov_id'))
      }
      return stateOf(world, me)
    },
  )

  on.get('/api/verify/user-status', ({ world, me }) => stateOf(world, me))

  on.post('/api/verify/reset', {}, ({ world, me }) => {
    const limit: Limit = { what: `document retake ${me.user_id}`, most: 3, seconds: DAY }
    if (waitFor(world, limit))
      throw refuse(429, { message: 'That was the third retake today. Please try again tomorrow.' })
    count(world, limit)
    statesOf(world).delete(me.user_id)
  })
})

import { readFileSync } from 'node:fs'
import type { IdDocumentType, IdVendorSession, IdVendorStatus } from '#core/records/verification.ts'
import { reviewOf } from '#core/verification/review.ts'
import { refuse, routes } from '../kit.ts'
import { DOCUMENTS, documentState, retakeDocument, reviewDocument } from '../service/documents.ts'

const kit = readFileSync(new URL('../stand-ins/identity-kit.js', import.meta.url), 'utf8')

/** The check of an identity document. */
export default routes(on => {
  on.post(
    '/api/auth/verify-id',
    { document_type: 'text?', id_image: 'text?', format: 'text?', front_image: 'text?', back_image: 'text?' },
    ({ world, me, body }) => {
      const { document_type, id_image, front_image, back_image, format } = body
      if (document_type && !DOCUMENTS.includes(document_type as IdDocumentType))
        throw refuse(422, `document_type is none of ${DOCUMENTS.join(', ')}`)
      if (id_image ? format !== 'base64' || front_image : !front_image)
        throw refuse(422, 'either an id_image with its format, or a front_image')
      const photos = [id_image, front_image, back_image].filter(photo => photo !== undefined)
      if (!photos.every(photo => /^data:image\/[\w.+-]+;base64,./.test(photo)))
        throw refuse(422, 'an image is a data URL')
      return reviewDocument(world, me, photos)
    },
  )

  on.get('/api/verify/user-status', ({ world, me }) => documentState(world, me))

  on.post('/api/verify/reset', {}, ({ world, me }) => retakeDocument(world, me))

  // No identity service is at work here: the site takes the photo itself. Tests put a reply with a token in place.
  on.post(
    '/api/verify/id',
    {},
    ({ me }): IdVendorSession => ({
      mock: true,
      applicantId: `applicant-${me.user_id}`,
    }),
  )

  on.get('/api/verify/status/:applicant', ({ world, me }): IdVendorStatus => {
    const { status, rejection_reason } = documentState(world, me)
    return { status: reviewOf(status) ?? 'init', reason: rejection_reason ?? undefined }
  })

  on.get(
    '/local/identity-kit.js',
    ({ http }) => http.body(kit, 200, { 'content-type': 'text/javascript; charset=utf-8' }),
    { open: true },
  )
})

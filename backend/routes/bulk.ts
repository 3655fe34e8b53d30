/*
 * Two POST routes reach many people at once, with a message or with a date invitation, and a GET
 * route lists the people whose invitations are pending. Each route declares the outer shape of its
 * body, the nested records are then checked by hand, and only after that does the service do the
 * work.
 */
import type {
  BulkDateInvitationRequest,
  BulkMessageRequest,
  PendingInvitationReceivers,
} from '#core/records/bulk.ts'
import { refuse, routes, wrongFields } from '../kit.ts'
import { inviteMany, messageMany, pendingReceiversOf } from '../service/bulk.ts'
import { criteria } from './search.ts'

const recipients = {
  recipient_profile_secure_ids: 'list?',
  search_criteria: 'record?',
  virtual_item_ids: 'list?',
} as const
const schedule = { proposed_datetimes: 'list', locations: 'list' } as const

/**
 * An absent record passes, which the optional search_criteria relies on. Otherwise a fault found
 * by wrongFields ends the request with 422 before anybody is written to.
 */
function check(fields: Parameters<typeof wrongFields>[0], record: Record<string, unknown> | undefined) {
  const fault = record && wrongFields(fields, record)
  if (fault) throw refuse(422, fault)
}

export default routes(on => {
  on.post('/api/search/bulk-message', { message: 'text', ...recipients }, ({ world, me, body }) => {
    check(criteria, body.search_criteria)
    return messageMany(world, me, body as BulkMessageRequest)
  })
  on.post(
    '/api/search/bulk-date-invitation',
    { schedule_data: 'record', invitation_message: 'text?', ...recipients },
    ({ world, me, body }) => {
      check(criteria, body.search_criteria)
      check(schedule, body.schedule_data)
      return inviteMany(world, me, body as unknown as BulkDateInvitationRequest)
    },
  )
  on.get('/api/schedule/pending-receiver-ids', ({ world, me }): PendingInvitationReceivers => {
    const ids = pendingReceiversOf(world, me).map(person => person.profile_secure_id)
    // Both keys carry the same secure ids, so user_ids holds no numeric ids here.
    return { profile_secure_ids: ids, user_ids: ids }
  })
})

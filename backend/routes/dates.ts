/*
 * Serves the dates that two people have agreed on: listing them, calling one off, exporting it to
 * a calendar, describing the meeting and looking after safety on the day. The handlers hold no
 * state and make no decisions of their own. Each passes the world, the caller and the id from the
 * path to the service, which can thus judge whether the date is the caller's.
 */
import type { DiscreetHelpRequest } from '#core/records/dates.ts'
import { routes } from '../kit.ts'
import {
  calendarOf,
  cancelDate,
  checkSafety,
  dateFor,
  datesFor,
  describeMeeting,
  hasChecked,
  hearCall,
} from '../service/dates.ts'

const DATE = '/api/schedule/scheduled/:id'

export default routes(on => {
  // Only the exact text "true" includes past dates; a missing value or "1" counts as false.
  on.get(
    '/api/schedule/scheduled',
    ({ world, me, query }) => datesFor(world, me, query.include_past === 'true'),
    { query: ['include_past'] },
  )
  on.get(DATE, ({ world, me, params }) => dateFor(world, me, params.id))
  on.post(`${DATE}/cancel`, { reason: 'text?' }, ({ world, me, params, body }) =>
    cancelDate(world, me, params.id, body.reason),
  )
  on.get(`${DATE}/export-calendar`, ({ world, me, params }) => calendarOf(world, me, params.id))
  on.put(
    `${DATE}/meeting-details`,
    { direction_instructions: 'text?', appearance_description: 'text?' },
    ({ world, me, params, body }) => describeMeeting(world, me, params.id, body),
  )
  on.get(`${DATE}/safety-check-status`, ({ world, me, params }) => ({
    completed: hasChecked(world, me, params.id),
  }))
  on.post(`${DATE}/safety-check`, {}, ({ world, me, params }) => checkSafety(world, me, params.id))
  on.post(
    `${DATE}/discreet-help`,
    { latitude: 'number?', longitude: 'number?', location_context: 'record?' },
    ({ world, me, params, body }) => hearCall(world, me, params.id, body as unknown as DiscreetHelpRequest),
  )
})

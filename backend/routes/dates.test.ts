// @vitest-environment node
import { expect, test } from 'vitest'
import type { DateInvitation, ScheduledDate } from '#core/records/dates.ts'
import { newBackend } from '../testing.ts'

const HOUR = 3_600_000

test('two people agree on a date, find each other, go safely and say how it was, each of them once', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const [ana, cleo, ben] = [await tokenOf('ana'), await tokenOf('cleo'), await tokenOf('ben')]
  const at = '/api/schedule/scheduled'
  // Past dates are included so that the list does not depend on where the clock stands.
  const datesOf = async (as: string): Promise<ScheduledDate[]> =>
    (await ask('GET', `${at}?include_past=true`, undefined, { as })).body
  const received: DateInvitation[] = (
    await ask('GET', '/api/schedule/invitations/received', undefined, { as: ana })
  ).body
  const invitation = received.find(one => one.sender_nickname === 'Cleo')!
  // Takes the second proposed time, so accepting is shown to work for a proposal other than the
  // first. The invitation must therefore propose at least two.
  const [, time] = invitation.proposed_datetimes
  // The defaults make a valid acceptance, so each call below changes just the part it wants
  // refused.
  const accept = (selected_datetime = time, selected_location = invitation.locations[0]) =>
    ask(
      'POST',
      `/api/schedule/invitations/${invitation.invitation_id}/accept`,
      { selected_datetime, selected_location },
      { as: ana },
    )
  // A time that was not proposed is refused, and the invitation stays open: the valid acceptance
  // further down still succeeds.
  expect((await accept('2099-01-01T10:00:00Z')).status).toBe(400)
  // Whoever asked must not find themselves at somebody's door.
  expect((await accept(time, { name: 'My place', address: '1 Dark Lane' })).status).toBe(400)
  expect((await accept()).status).toBe(200)
  // Repeating the same valid acceptance must not make a second date.
  expect((await accept()).body.detail).toBe('Invitation already processed')

  // Both lists are searched for the agreed time, which gives the same date as seen from either
  // side: Ana was asked, so is_sender is false for her and true for Cleo.
  const [mine, hers] = [await datesOf(ana), await datesOf(cleo)].map(
    list => list.find(date => date.datetime === time)!,
  )
  expect(mine).toMatchObject({ other_user_nickname: 'Cleo', is_sender: false, status: 'Scheduled' })
  expect(hers).toMatchObject({
    other_user_nickname: 'Ana',
    is_sender: true,
    location: invitation.locations[0],
  })

  const date = `${at}/${mine!.scheduled_date_id}`
  // Ben takes no part in this date, so he gets the same 404 as for a date that does not exist.
  expect((await ask('GET', date, undefined, { as: ben })).status).toBe(404)
  // The spaces around the text are there to be trimmed, and the null must come back as null, not
  // as text.
  const details = { direction_instructions: ' By the door ', appearance_description: null }
  const describe = (as: string) => ask('PUT', `${date}/meeting-details`, details, { as })
  expect((await describe(ben)).status).toBe(404)
  expect((await describe(cleo)).status).toBe(200)
  expect((await describe(ana)).body).toMatchObject({
    direction_instructions: 'By the door',
    appearance_description: null,
  })

  // Both checks succeed, but the trust bonus comes with the first alone.
  const check = async () => (await ask('POST', `${date}/safety-check`, {}, { as: ana })).body
  expect(await check()).toEqual({ trust_bonus_awarded: true })
  expect(await check()).toEqual({ trust_bonus_awarded: false })

  const feedback = `/api/feedback/date/${mine!.scheduled_date_id}`
  const complete = (as: string) => ask('POST', `${feedback}/complete`, undefined, { as })
  // The date still lies ahead, so it cannot be completed yet; the same request succeeds once the
  // clock has moved.
  expect((await complete(cleo)).status).toBe(409)
  // Moves the clock by the time left until the date plus one hour: a date 48 hours away moves it
  // by 49.
  backend.world.moveClock(Date.parse(time!) - Date.now() + HOUR)
  // Their sessions have run out meanwhile.
  const [anaLater, cleoLater, benLater] = [await tokenOf('ana'), await tokenOf('cleo'), await tokenOf('ben')]
  expect((await complete(cleoLater)).status).toBe(200)
  const answers = { was_respectful: true, was_on_time: true, matched_photos: true, would_meet_again: null }
  const rate = async (as: string) =>
    (await ask('POST', feedback, { overall_rating: 5, ...answers, comment: null }, { as })).status
  // The awaits run one after another, which the expected list depends on: Ana's first rating is
  // taken, her second is a conflict, Cleo's counts separately from Ana's, and Ben is again told
  // that there is no such date.
  expect([await rate(anaLater), await rate(anaLater), await rate(cleoLater), await rate(benLater)]).toEqual([
    200, 409, 200, 404,
  ])
})

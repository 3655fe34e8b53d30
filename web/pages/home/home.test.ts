/*
 * Tests how records become the cards of the home page, and how the time of a party is put into
 * words. Where the day matters, the current time is passed in, so the results don't depend on when
 * the tests run.
 */
import { expect, test } from 'vitest'
import { activitiesOf, activityOf, featuredOf, nextDateOf, partyCardsOf } from './cards.ts'
import { formatPartyDate, formatPartyDateTime } from './times.ts'

test('the latest conversations say who wrote what', () => {
  const five = ['a', 'b', 'c', 'd', 'e'].map(other_user_name => ({ other_user_name }))
  expect(activitiesOf(five).map(({ name }) => name)).toEqual(['a', 'b', 'c'])
  expect(activityOf({ last_message_content: 'ten letter', status: 'in_call' })).toMatchObject({
    title: 'Someone sent you a message',
    subtitle: '"ten letter..."',
    online: true,
  })
  // A fox takes two UTF-16 units. Cutting by units would leave 25 of them, cutting by characters
  // leaves 50.
  expect(activityOf({ last_message_content: '🦊'.repeat(60) }).subtitle).toBe(`"${'🦊'.repeat(50)}..."`)
  expect(activityOf({ other_user_name: 'Ben', last_message_content: 'You: Hi' })).toMatchObject({
    title: 'You wrote to Ben',
    subtitle: '"Hi..."',
  })
  expect(activityOf({ is_online: true })).toMatchObject({
    subtitle: 'New conversation',
    userStatus: 'online',
  })
})

test('the next date is the first that still takes place', () => {
  const now = Date.parse('2025-03-10T12:00:00Z')
  const on = (day: number, other_user_nickname: string, status?: 'Scheduled' | 'Cancelled') => ({
    datetime: `2025-03-${day}T18:00:00Z`,
    other_user_nickname,
    ...(status && { status }),
  })
  // The list is taken in its given order, not sorted: Friday the 14th wins over the 11th because
  // it comes first among those that count.
  const dates = [on(11, 'off', 'Cancelled'), on(3, 'past'), on(14, 'friday', 'Scheduled'), on(11, 'tomorrow')]
  const next = nextDateOf(dates, now)
  expect(next).toMatchObject({ partnerName: 'friday', eventName: 'Location TBD', location: 'Location TBD' })
  expect(nextDateOf([on(3, 'past')], now)).toBeNull()
})

test('parties are marked by how full they are, and the fullest stands out', () => {
  // 41 guests are more than 40, but 40 are not. The third party is exclusive, which outranks its
  // 100 guests, and the fourth gets no card. It ties with the third, and the earlier one is
  // featured.
  const parties = [41, 40, 100, 100].map((attendee_count, at) => ({
    party_id: at + 1,
    attendee_count,
    is_exclusive: at === 2,
  }))
  expect(partyCardsOf(parties).map(({ badge }) => badge)).toEqual(['Selling Out', 'New', 'Exclusive'])
  expect(featuredOf(parties)).toMatchObject({
    id: 3,
    attendeeCount: 100,
    name: 'Featured Party',
    day: 'soon',
  })
  expect(featuredOf([])).toBeNull()
})

// Calendar days count, not hours: one in the morning is tomorrow, though only ten hours away. Six
// days ahead still goes by the weekday, seven by the date, and so does a day that has passed.
test.each([
  ['2025-03-07T23:00:00', 'Tonight, 11:00 PM', 'tonight'],
  ['2025-03-08T01:00:00', 'Tomorrow, 1:00 AM', 'tomorrow'],
  ['2025-03-13T21:00:00', 'Thursday, Mar 13, 9:00 PM', 'this Thursday'],
  ['2025-03-14T21:00:00', 'Friday, Mar 14, 9:00 PM', 'Mar 14'],
  ['2025-03-06T23:00:00', 'Thursday, Mar 6, 11:00 PM', 'Mar 6'],
  ['some day', 'TBD', 'soon'],
])('a party on %s is %s', (time, card, day) => {
  // Clocks change on the ninth in New York.
  const now = new Date('2025-03-07T15:00:00')
  expect([formatPartyDateTime(time, now), formatPartyDate(time, now)]).toEqual([card, day])
})

test('the clocks at a party tell what is tonight there', () => {
  const party = { party_date: '2025-03-07T23:00:00', timezone: 'Pacific/Honolulu' }
  // Nine in the evening there, and the next morning nearly everywhere else.
  const now = Date.parse('2025-03-08T07:00:00Z')
  // By UTC it is already the eighth, so the party would seem to be over if its timezone were
  // ignored.
  expect([partyCardsOf([party], now)[0]?.dateTime, featuredOf([party], now)?.day]).toEqual([
    'Tonight, 11:00 PM',
    'tonight',
  ])
})

/*
 * Checks the party form from both ends: which faults it reports, and what becomes of a stored
 * party that goes through formOf and requestOf. The fault cases each change a few fields of one
 * faultless form and hold it against a fixed now, so the results don't depend on the day they run.
 * The last test covers the labels and order of the time zones.
 */
import { expect, test } from 'vitest'
import { zonesWith } from '#core/parties/zones.ts'
import type { Party } from '#core/records/parties.ts'
import { emptyForm, faultsIn, formOf, type PartyForm, requestOf } from './form.ts'

/**
 * Months count from 0, so this is midnight UTC on 1 August 2035, which is 20:00 on 31 July in New
 * York. A party there at 19:59 that evening is one minute in the past.
 */
const now = Date.UTC(2035, 7, 1)
const location = { lat: 40.7031, lng: -73.9895, display_name: '12 Front Street' }
const good: PartyForm = {
  ...emptyForm(),
  party_title: 'Soup',
  description: 'Stars',
  party_date: '2035-08-07T21:00',
  location,
  party_type: 'other',
  max_guests: '12',
  age_requirement_min: '18',
  age_requirement_max: '99',
  timezone: 'America/New_York',
}

test('says all that is wrong, a line for each field', () => {
  // An empty minimum age becomes 0 and breaks two rules, yet the field is listed once, with its
  // first fault. The empty e-mail is no fault, and search is listed only because text was left in
  // it.
  const empty = faultsIn({ ...emptyForm(), search: 'Front St' }, now).map(({ field }) => field)
  expect(empty).toEqual([
    'party_title',
    'description',
    'party_date',
    'party_type',
    'max_guests',
    'age_requirement_min',
    'age_requirement_max',
    'search',
  ])

  const BOTH = 'Please set both a minimum and maximum guest age'
  const AGES = 'Guest ages must be between 18 and 99'
  const GUESTS = 'Please set a guest limit between 2 and 500'
  const ages = (least: string, most: string) => ({ age_requirement_min: least, age_requirement_max: most })
  // A case without a text expects no fault at all. Only the first fault is compared, so cases that
  // break two fields also pin the order of the rules: with an empty date and type, the date comes
  // first.
  const cases: [changes: Partial<PartyForm>, text?: string][] = [
    [{ party_title: ' ab ', description: '' }, 'Party title must be at least 3 characters'],
    [{ description: 'four ' }, 'Description must be at least 5 characters'],
    [{ party_date: '', party_type: '' }, 'Please pick a date and time for your party'],
    [{ party_date: '2035-07-31T19:59' }, 'Party date and time must be in the future'],
    [{ party_type: '', max_guests: '' }, 'Please choose a party type'],
    ...['', '0', '1', '501', '2.5'].map((max_guests): [object, string] => [{ max_guests }, GUESTS]),
    [{ max_guests: '2' }],
    [{ max_guests: '500' }],
    [ages('0', '30'), BOTH],
    [ages('30', ''), BOTH],
    [ages('17', '30'), AGES],
    [ages('18', '100'), AGES],
    [ages('40', '30'), 'Minimum guest age cannot be above the maximum'],
    [{ contact_email: 'ana@lumora' }, 'Please enter a valid email address'],
    [{ contact_email: '  ' }],
    // Also where another place was chosen before.
    [{ search: 'Front St' }, 'Please select an address from the suggestions'],
    [{ location: null, search: ' ' }],
    [{ requires_gift: true }, 'Please choose the gift that guests need to enter'],
  ]
  // With no faults, [0]?.text is undefined, which equals the missing text of such a case.
  const found = cases.map(([changes]) => faultsIn({ ...good, ...changes }, now)[0]?.text)
  expect(found).toEqual(cases.map(([, text]) => text))

  // The door turns out to be elsewhere, and the guests are on their way.
  const begun = { ...good, party_date: '2035-07-31T19:59' }
  // The third argument holds only what was edited. With neither party_date nor timezone in it, a
  // start that has passed is accepted, while the other rules still apply.
  expect(faultsIn(begun, now, { location })).toEqual([])
})

test('a party that is opened and saved stays as it was', () => {
  // Picked to be easily damaged on the way: spaces around the title, a start in UTC but an end
  // without a zone, six tags where MOST_TAGS is 5, and an item with a comma inside.
  const party = {
    party_title: ' Potluck ',
    description: 'Bring something',
    party_date: '2035-08-08T01:00:00Z',
    party_end_date: '2035-08-08T02:00:00',
    timezone: 'America/New_York',
    address: '40 Stanton Street',
    latitude: 40.7222,
    longitude: -73.9911,
    party_type: 'dinner_party',
    max_guests: 20,
    age_requirement_min: 23,
    age_requirement_max: 45,
    vibe_tags: ['Rooftop', 'BBQ', 'Chill', 'Dance', 'Theme', 'Secret'],
    music_genres: ['Jazz'],
    bring_items: ['A chair, if you own a light one', 'Salt'],
    required_gift_item: { virtual_item_id: 3, emoji: '🌹', name: 'Rose', price_cents: 200 },
    is_invite_only: true,
    contact_phone: '+1-5550100102',
  } as Party
  const form = formOf(party)
  const sent = requestOf(form, form.location!)
  // The request carries only the gift's id, so the whole gift is left out of the comparison.
  const { required_gift_item, ...same } = party
  expect(sent).toEqual({
    ...same,
    // Told with its zone, by the clocks at the party from now on.
    party_date: '2035-08-07T21:00:00',
    require_verified_guests: false,
    required_gift_item_id: 3,
  })
  // The text reads "Ice,, A chair, if you own a light one, Salt, Forks ". Ice is cut at its comma,
  // the empty piece after it is skipped, and the chair is matched whole against known_items before
  // any comma can split it.
  const more = { ...form, bring_items: `Ice,, ${form.bring_items}, Forks ` }
  expect(requestOf(more, location).bring_items).toEqual(['Ice', ...party.bring_items!, 'Forks'])

  // Without a latitude the party is not on the map, so its address moves to the search field,
  // where it counts as a fault until a place is chosen.
  const unplaced = formOf({ ...party, latitude: null })
  expect([unplaced.location, unplaced.search]).toEqual([null, '40 Stanton Street'])
})

test('a place without an address is called by its coordinates, and an unticked gift is none', () => {
  const form = { ...good, required_gift_item_id: 3, contact_phone: ' ' }
  // "Here" has 4 characters, one below the shortest address, so the coordinates with five decimals
  // take its place.
  const sent = requestOf(form, { lat: 40.7128, lng: -74.006, display_name: 'Here' })
  expect(sent).toMatchObject({ address: '40.71280, -74.00600', required_gift_item_id: null })
  expect(Object.keys(sent)).not.toContain('contact_phone')
})

test('a zone that is not among the usual ones stands first', () => {
  expect(zonesWith('America/Denver')).toHaveLength(7)
  expect(zonesWith('Asia/Tokyo')[0]).toEqual({ value: 'Asia/Tokyo', label: 'Asia/Tokyo (GMT+9)' })
  // A name that is no real zone has no offset to show, so the label is the bare name.
  expect(zonesWith('Nowhere/Land')[0]!.label).toBe('Nowhere/Land')
})

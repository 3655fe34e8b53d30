// @vitest-environment node
import { expect, test } from 'vitest'
import { isCheckinOpen, timingLabel } from '#core/parties/timing.ts'
import type { Party, PartyCreateRequest, PartyJoinRequest } from '#core/records/parties.ts'
import { wallClock } from '#core/time/wall-clock.ts'
import { block } from '../service/blocks.ts'
import { noticesFor } from '../service/notices.ts'
import { momentOf } from '../service/parties/moment.ts'
import { partiesNear, partiesWith } from '../service/parties/search.ts'
import { newBackend, newWorld } from '../testing.ts'

const MINUTE = 60_000
const HOUR = 60 * MINUTE

/** People who are signed in, each with the few things that these tests ask for. */
async function start(...nicknames: string[]) {
  const { backend, ask, tokenOf } = await newBackend()
  const { world } = backend
  const people = nicknames.map(nickname => {
    // The clock is moved for hours, which no session survives.
    const call = async (method: string, path: string, body?: unknown) =>
      ask(method, `/api/party/${path}`, body, { as: await tokenOf(nickname) })
    return {
      call,
      post: (path: string, body: unknown = {}) => call('POST', path, body),
      // Goes through the details route, so it gives the party as this person may see it, not as it
      // is stored.
      party: async (party_id: number): Promise<Party> =>
        (await call('POST', 'details', { party_id })).body.party,
      requests: async (id: number): Promise<PartyJoinRequest[]> =>
        (await call('GET', `requests/${id}`)).body.requests,
      /** Sends a file, as a form does. */
      upload: async (path: string, type: string, fields: Record<string, string> = {}) => {
        // Builds the request itself instead of using ask. No content type is set by hand: Request
        // derives it from the form, with the boundary that the reader needs to split the parts.
        const form = new FormData()
        form.set('file', new File(['bytes'], 'file', { type }))
        for (const [name, value] of Object.entries(fields)) form.set(name, value)
        const headers = { authorization: `Bearer ${await tokenOf(nickname)}` }
        const address = `http://site.localhost/api/party/${path}`
        const reply = await backend.fetch(new Request(address, { method: 'POST', body: form, headers }))
        return { status: reply.status, body: await reply.json() }
      },
      // Read from the world at each call, so it shows the cents of that moment.
      balance: () => world.find({ nickname })!.wallet.balance_cents,
    }
  })
  return { world, people }
}

/**
 * Turns a moment into what a clock in New York shows then, which is how a party's date is sent,
 * next to its timezone.
 */
const at = (time: number): string => wallClock(time, 'America/New_York')
/**
 * A party that is accepted as it stands: it begins two hours from now and has room for one guest,
 * so a second one has to wait. The changes come last and win.
 */
const plan = (now: number, changes: Partial<PartyCreateRequest> = {}): PartyCreateRequest => ({
  party_title: 'Tea on the Stairs',
  description: 'Six floors, six teas.',
  party_type: 'other',
  party_date: at(now + 2 * HOUR),
  timezone: 'America/New_York',
  address: '5 Broome Street',
  latitude: 40.7185,
  longitude: -73.9915,
  max_guests: 1,
  age_requirement_min: 18,
  age_requirement_max: 99,
  require_verified_guests: false,
  bring_items: ['A cup'],
  is_invite_only: false,
  contact_phone: '+1-5550100',
  ...changes,
})

test('a guest pays, comes in and finds the place; whoever is late waits and moves up', async () => {
  const { world, people } = await start('ana', 'ben', 'cleo')
  // The cast makes a tuple of the array, so that the type checker knows each of the three is
  // there.
  const [ana, ben, cleo] = people as [(typeof people)[0], (typeof people)[0], (typeof people)[0]]
  const sent = plan(world.now(), { required_gift_item_id: 9 })
  const { party_id: id } = (await ana.post('create', sent)).body
  // Whoever got no answer asks again.
  expect((await ana.post('create', sent)).body.party_id).toBe(id)

  const stranger = await ben.party(id)
  expect(stranger).toMatchObject({ address: null, contact_phone: null, party_date: sent.party_date })
  // Strangers get the place rounded to two decimals: 40.7185 becomes 40.72 and -73.9915 becomes
  // -73.99. The exact values come back below, once Ben is approved.
  expect([stranger.latitude, stranger.longitude]).toEqual([40.72, -73.99])

  const first = (await ben.post('join-request', { party_id: id })).body.request
  expect(first).toMatchObject({ status: 'pending', gift_sent: false })
  // Asking again gives the same request, not a second one that would take another place in the
  // queue.
  expect((await ben.post('join-request', { party_id: id })).body.request).toEqual(first)
  const approve = (request_id: number) => ana.call('PUT', 'approve', { request_id })
  expect((await approve(first.request_id)).body.detail).toBe('Ben has not sent the entry gift yet.')
  // The gift costs 1,000 cents. Paid twice, it is charged once: 12,000 becomes 11,000, not 10,000.
  for (const _ of [1, 2]) await ben.post('pay-entry-gift', { party_id: id })
  expect(ben.balance()).toBe(11_000)
  expect((await approve(first.request_id)).status).toBe(200)
  expect(await ben.party(id)).toMatchObject({
    is_approved_guest: true,
    address: sent.address,
    latitude: sent.latitude,
    contact_phone: sent.contact_phone,
  })

  const second = (await cleo.post('join-request', { party_id: id })).body.request
  // Ben has the one place, so Cleo goes on the waiting list at once, before any word from the
  // host.
  expect(second).toMatchObject({ status: 'waitlist', waitlist_position: 1 })
  // Leaving twice is no error and pays back once. The place that becomes free moves Cleo up to
  // pending, not to approved: the host still has to answer her.
  for (const _ of [1, 2]) expect((await ben.post(`leave/${id}`)).status).toBe(200)
  expect([ben.balance(), (await cleo.party(id)).user_request_status]).toEqual([12_000, 'pending'])

  await cleo.post('pay-entry-gift', { party_id: id })
  // A request that is declined after paying gets its gift back, so Cleo ends where she began.
  await ana.call('PUT', 'decline', { request_id: second.request_id })
  expect(cleo.balance()).toBe(12_000)
})

test('the host gets the entry gifts of the guests as the party begins, and nobody else pays', async () => {
  const { world, people } = await start('ana', 'ben', 'cleo')
  const [ana, ben, cleo] = people as [(typeof people)[0], (typeof people)[0], (typeof people)[0]]
  const sent = plan(world.now(), { required_gift_item_id: 9, max_guests: 9 })
  const { party_id: id } = (await ana.post('create', sent)).body
  for (const guest of [ben, cleo]) {
    await guest.post('join-request', { party_id: id })
    await guest.post('pay-entry-gift', { party_id: id })
  }
  // Ben asked first and is the one approved here, as the balances at the end show; Cleo has paid
  // but stays without an answer.
  const [request] = await ana.requests(id)
  await ana.call('PUT', 'approve', { request_id: request!.request_id })
  // Later than planned: the gifts wait, too.
  const moved = { ...sent, party_id: id, party_date: at(world.now() + 4 * HOUR) }
  expect((await ana.call('PUT', 'update', moved)).status).toBe(200)
  // The wallet is held across the moves of the clock, so the checks below rely on its being
  // changed in place and not replaced.
  const { wallet } = world.find({ nickname: 'ana' })!
  const points = wallet.points_balance
  // Three hours on, the first date (two hours) has passed but the new one (four hours) has not.
  // Points now would mean that the old date still counted.
  world.moveClock(3 * HOUR)
  expect(wallet.points_balance).toBe(points)
  // Five hours on, the party has begun. The host gets 500 points for one gift, Ben's; two gifts
  // would have made more.
  world.moveClock(2 * HOUR)
  expect(wallet.points_balance).toBe(points + 500)
  // Leaving after the beginning gives nothing back, as the gift has gone to the host: Ben stays at
  // 11,000. Cleo, who was never approved, has her 12,000 again.
  await ben.post(`leave/${id}`)
  world.moveClock(2 * HOUR)
  expect([ben.balance(), cleo.balance()]).toEqual([11_000, 12_000])
})

test('a deleted party gives the gifts back and is gone for everybody', async () => {
  const { world, people } = await start('ana', 'ben')
  const [ana, ben] = people as [(typeof people)[0], (typeof people)[0]]
  const { party_id: id } = (await ana.post('create', plan(world.now(), { required_gift_item_id: 9 }))).body
  await ben.post('join-request', { party_id: id })
  await ben.post('pay-entry-gift', { party_id: id })
  // Being a guest is not enough to delete a party: Ben is refused, and the party is still there
  // for Ana to delete.
  expect((await ben.call('DELETE', `delete?party_id=${id}`)).status).toBe(403)
  // The second deletion succeeds as well and does not pay the gift back again: Ben has 12,000, not
  // 13,000.
  for (const _ of [1, 2]) expect((await ana.call('DELETE', `delete?party_id=${id}`)).status).toBe(200)
  expect([ben.balance(), (await ben.post('details', { party_id: id })).status]).toEqual([12_000, 404])
})

test('guests check in when and where the party is; then they tell stories', async () => {
  const { world, people } = await start('ana', 'ben')
  const [ana, ben] = people as [(typeof people)[0], (typeof people)[0]]
  const { party_id } = (await ana.post('create', plan(world.now()))).body
  // About 50 metres from the address in the plan, so near enough without being the very same
  // point.
  const there = { latitude: 40.7183, longitude: -73.991 }
  const checkIn = async (here = there) => (await ben.post('checkin', { party_id, ...here })).body
  const { request_id } = (await ben.post('join-request', { party_id })).body.request
  // It is too early as well, but the missing approval is what Ben is told first. The refusals
  // below come one by one as each reason before them falls away.
  expect((await checkIn()).detail).toBe('The host has to approve you first.')
  await ana.call('PUT', 'approve', { request_id })
  expect((await checkIn()).detail).toBe('Check-in opens 30 minutes before the party.')
  // The party begins after 120 minutes and check-in opens after 90, so at 91 it is open though the
  // party has not begun.
  world.moveClock(91 * MINUTE)
  expect((await checkIn({ latitude: 40.7, longitude: -74 })).detail).toMatch(/^You are 1\.\d miles away/)
  expect(await checkIn()).toEqual({ success: true, checkin_count: 1 })
  // The gallery is for afterwards, and for those who were there.
  expect((await ben.call('GET', `gallery/${party_id}`)).status).toBe(409)
  world.moveClock(3 * HOUR)
  // Checking in again gives the same answer and the same count, even two and a half hours after
  // the beginning.
  expect(await checkIn()).toEqual({ success: true, checkin_count: 1 })
  expect((await ben.call('GET', `gallery/${party_id}`)).body).toEqual({ photos: [] })
})

test('who may show pictures of a party, and who may take them away', async () => {
  const { people } = await start('ana', 'ben', 'mia')
  const [ana, ben, mia] = people as [(typeof people)[0], (typeof people)[0], (typeof people)[0]]
  // Ben hosts party 6, which is on. Ana is a guest who has not checked in; Mia has.
  expect((await ana.upload('6/stories', 'image/png')).status).toBe(403)
  // The bytes are the same in all uploads; the declared type alone makes the difference here.
  expect((await mia.upload('6/stories', 'text/html')).body.detail).toBe('This is not a picture.')
  expect((await mia.upload('6/stories', 'image/png')).status).toBe(200)
  // Ana may not add a story without having checked in, but she may look at them. The newest stands
  // last.
  const { stories } = (await ana.call('GET', '6/stories')).body
  expect(stories.at(-1).uploader_nickname).toBe('Mia')

  const { gallery_id } = (await ana.upload('gallery/6', 'image/png', { caption: ' Side B ' })).body
  // A gallery photo can be taken away by the host, though he did not upload it, but not by another
  // guest. The caption has lost the spaces around it.
  expect((await mia.call('DELETE', `gallery/6/${gallery_id}`)).status).toBe(403)
  expect((await ben.call('GET', 'gallery/6')).body.photos).toMatchObject([
    { gallery_id, caption: 'Side B', is_host_photo: false, uploader_id: 101 },
  ])
  expect((await ben.call('DELETE', `gallery/6/${gallery_id}`)).status).toBe(200)

  // The party's own media are for the host: Ana could add to the gallery above, but not here.
  expect((await ana.upload('6/media', 'image/png', { media_type: 'image' })).status).toBe(403)
  // Form fields travel as text, hence 'true' in quotes.
  const fields = { media_type: 'image', is_primary: 'true' }
  const { media_id, media_url } = (await ben.upload('6/media', 'image/png', fields)).body
  const before = await ana.party(6)
  expect(before.media_url).toBe(media_url)
  // Removing the primary picture must not leave the party pointing at it: the first of the
  // remaining ones takes its place.
  await ben.call('DELETE', `6/media/${media_id}`)
  const after = await ana.party(6)
  expect(after.media_url).toBe(after.media![0]!.media_url)
  expect(after.media).toHaveLength(before.media!.length - 1)
})

test('guests rate a party once, after it has begun', async () => {
  const { ask, tokenOf } = await newBackend()
  const as = await tokenOf('ana')
  const answers = { was_party_real: true, host_was_friendly: true, matched_description: false }
  const rate = async (id: number, rating = 4) =>
    (await ask('POST', `/api/feedback/party/${id}`, { rating, ...answers }, { as })).status
  // One where she goes tomorrow, one of her own, one that is over.
  expect([await rate(2), await rate(16), await rate(5, 6), await rate(5), await rate(5)]).toEqual([
    409, 403, 422, 200, 409,
  ])
  expect((await ask('GET', '/api/feedback/party/5/status', undefined, { as })).body).toEqual({
    submitted: true,
  })
})

test('a host has three announcements, and the same words twice count once', async () => {
  const { people } = await start('ana')
  const say = async (message: string) => (await people[0]!.post('broadcast', { party_id: 7, message })).body
  // The samples have used one.
  for (const used of [2, 2])
    expect((await say('Bring ink')).broadcast).toMatchObject({ broadcasts_used: used })
  await say('Doors at five')
  expect((await say('One more thing')).detail).toBe('You have used all 3 broadcasts for this party.')
})

test('a guest whom the host has blocked is told nothing more of the party', async () => {
  const { world, people } = await start('ana', 'ben', 'cleo')
  const [ana, ...guests] = people as [(typeof people)[0], ...typeof people]
  const { party_id } = (await ana.post('create', plan(world.now(), { max_guests: 9 }))).body
  for (const guest of guests) await guest.post('join-request', { party_id })
  // Both guests are approved before the block, so what follows is due to the block and not to a
  // missing approval.
  for (const { request_id } of await ana.requests(party_id)) await ana.call('PUT', 'approve', { request_id })
  const [host, ben] = ['ana', 'ben'].map(nickname => world.find({ nickname })!)
  block(world, host!, { profile_secure_id: ben!.profile_secure_id, reason: 'Harassment' })
  const sent = await ana.post('broadcast', { party_id, message: 'The bell is broken, the code is 1234' })
  // One of two approved guests is counted: Cleo. Ben's notices are searched as text, so the code
  // would be found in whichever field it stood.
  expect(sent.body.broadcast.recipient_count).toBe(1)
  expect(JSON.stringify(noticesFor(world, ben!))).not.toContain('1234')
  expect((await ana.requests(party_id)).map(request => request.requester_nickname)).toEqual(['Cleo'])
})

test('a change replaces a party, but the tags that the site’s form does not know stay', async () => {
  const { world, people } = await start('ana')
  const ana = people[0]!
  const sent = plan(world.now(), { vibe_tags: ['Chill'], music_genres: ['Jazz'] })
  const { party_id } = (await ana.post('create', sent)).body
  // Takes contact_phone out of the plan, which has no tags to begin with. The update treats the
  // two gaps differently: the missing phone number is cleared, the missing tags are kept.
  const { contact_phone: _, ...rest } = plan(world.now())
  expect((await ana.call('PUT', 'update', { ...rest, party_id })).status).toBe(200)
  expect(await ana.party(party_id)).toMatchObject({
    vibe_tags: ['Chill'],
    music_genres: ['Jazz'],
    contact_phone: null,
  })
})

// Refusals come in two shapes: a path to the field at fault, or one sentence for the whole. For
// ages 40 to 30 the upper limit is the field that is named.
test.each<[Partial<PartyCreateRequest>, string | string[]]>([
  [{ max_guests: 0 }, ['body', 'max_guests']],
  [{ age_requirement_min: 40, age_requirement_max: 30 }, ['body', 'age_requirement_max']],
  [{ timezone: 'Moon/Crater' }, ['body', 'timezone']],
  [{ party_date: '2020-01-01T20:00:00' }, 'Party date and time must be in the future'],
])('a party with %j is refused', async (changes, told) => {
  const { world, people } = await start('ana')
  const { status, body } = await people[0]!.post('create', plan(world.now(), changes))
  expect(status).toBeGreaterThanOrEqual(400)
  // A path is looked for in the first entry of a list of errors, a sentence directly in detail.
  expect(typeof told === 'string' ? body.detail : body.detail[0].loc).toEqual(told)
})

test('parties are found by place, words and tags', async () => {
  const { people } = await start('nina')
  const titles = async (search: object): Promise<string[]> =>
    (await people[0]!.post('nearby', { radius_miles: 50, ...search })).body.parties.map(
      ({ party_title }: Party) => party_title,
    )
  // BREAD stands neither in this title nor in capitals there, so the keyword reaches beyond titles
  // and ignores case.
  expect(await titles({ vibe_tags: ['Dinner'], keyword: 'BREAD' })).toEqual(['Rooftop Potluck'])
  const quiet = await titles({ music_genres: ['Techno', 'Classical'], age_requirement_min: 50 })
  expect(quiet).toEqual(['The Slow Boat', 'Paint What You Hear'])
  expect(await titles({ latitude: 40.585, longitude: -73.815, radius_miles: 2 })).toEqual([
    'Cold Swim, Hot Pancakes',
  ])
})

// The sample parties have to make sense at whatever hour the site is opened, so the day is tried
// at steps of five hours.
test.each([0, 5, 10, 15, 20])(
  '%i hours from now, a newcomer finds a party for tonight and one that is on',
  hours => {
    const world = newWorld()
    world.moveClock(hours * HOUR)
    const ana = world.find({ nickname: 'ana' })!
    // Parties that Ana has already asked to join do not count, since a newcomer needs one that is
    // still to be discovered.
    const tonight = partiesNear(world, ana, {}).filter(
      party => timingLabel(party, world.now()) === 'Today' && !party.user_request_status,
    )
    expect(tonight).not.toEqual([])
    // The list may be absent, hence the default. Exactly one invitation has to be open for
    // check-in at each of these hours.
    const { invited_parties = [] } = partiesWith(world, ana)
    expect(invited_parties.filter(party => isCheckinOpen(party, world.now()))).toHaveLength(1)
  },
)

test('a party begins when the clocks there say so', () => {
  // New York is five hours behind UTC in winter and four in summer. On 9 March 2025 clocks jump
  // from 2:00 to 3:00, so 3:30 is 7:30 UTC, not 8:30; on 2 November 0:30 is still summer time. In
  // the last case the time ends in Z, which is UTC already, so the zone is ignored.
  const cases: [time: string, zone: string, moment: string][] = [
    ['2025-03-08T21:00:00', 'America/New_York', '2025-03-09T02:00:00Z'],
    ['2025-03-09T03:30:00', 'America/New_York', '2025-03-09T07:30:00Z'],
    ['2025-11-02T00:30:00', 'America/New_York', '2025-11-02T04:30:00Z'],
    ['2025-06-01T09:00:00', 'Asia/Kolkata', '2025-06-01T03:30:00Z'],
    ['2025-06-01T09:00:00Z', 'Asia/Kolkata', '2025-06-01T09:00:00Z'],
  ]
  for (const [time, zone, moment] of cases) expect(momentOf(time, zone)).toBe(Date.parse(moment))
})

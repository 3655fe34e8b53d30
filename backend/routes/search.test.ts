import { beforeAll, expect, test } from 'vitest'
import type { DiscoverySearchRequest, DiscoveryUserCard } from '#core/records/discovery.ts'
import { tellPresence } from '../service/activity.ts'
import { block } from '../service/blocks.ts'
import { newBackend, newWorld } from '../testing.ts'
import type { Person } from '../world.ts'

let its: Awaited<ReturnType<typeof newBackend>>
let as: string
beforeAll(async () => {
  its = await newBackend()
  as = await its.tokenOf('ana')
})

const find = async (criteria: DiscoverySearchRequest, query = '') =>
  (await its.ask('POST', `/api/search/${query}`, criteria, { as })).body
const idsOf = (users: DiscoveryUserCard[]) => users.map(user => user.profile_secure_id)
const personOf = (id?: string) => its.backend.world.find({ profile_secure_id: id })!

test('pages follow each other without gaps, also when somebody leaves between', async () => {
  const criteria = { min_age: 18, max_age: 80 }
  const all = await find(criteria, '?offset=0&limit=500')
  expect(all.total_count).toBeGreaterThan(60)
  expect(all.users).toHaveLength(all.total_count)
  expect(idsOf(all.users)).not.toContain(its.backend.world.find({ nickname: 'ana' })!.profile_secure_id)

  const first = await find(criteria, '?offset=0&limit=21')
  expect(first.users).toHaveLength(21)
  personOf(first.users[3].profile_secure_id).settings.explorer_paused = true
  const second = await find(criteria, '?offset=20&limit=21')
  expect(second.users[0].profile_secure_id).toBe(first.users[20].profile_secure_id)
  expect(idsOf(second.users)).toEqual(idsOf(all.users).slice(20, 41))
  expect((await find(criteria, '?offset=20')).users).toHaveLength(20)
  expect((await find(criteria, `?offset=${all.total_count}&limit=21`)).users).toEqual([])
  expect((await find(criteria, '?offset=0&limit=21')).total_count).toBe(all.total_count - 1)
})

test('a deck brings whom its owner wishes for, and nobody a second time', async () => {
  const { ask, tokenOf } = its
  const mia = await tokenOf('mia')
  const deck = async (criteria: DiscoverySearchRequest = { min_age: 18, max_age: 80 }) =>
    (await ask('POST', '/api/search/?offset=0&limit=500', criteria, { as: mia })).body.users
  const wishes = { preferred_gender: 'Female', min_age: 30, max_age: 40, max_distance: 6 }
  await ask('PUT', '/api/profile/settings/me', wishes, { as: mia })
  const found: DiscoveryUserCard[] = await deck()
  expect(found.length).toBeGreaterThan(3)
  for (const card of found) {
    expect(profile(card).gender).toBe('Female')
    expect(card.age! >= 30 && card.age! <= 40 && card.distance! <= 6).toBe(true)
  }
  // Filters say it more exactly.
  const [other] = await deck({ min_age: 18, max_age: 29, genders: ['Male'] })
  expect(profile(other)).toMatchObject({ gender: 'Male' })

  const [liked, passed, next] = idsOf(found)
  for (const [target_profile_secure_id, interaction_type] of Object.entries({
    [liked!]: 'like',
    [passed!]: 'dislike',
  }))
    await ask('POST', '/api/search/interaction', { target_profile_secure_id, interaction_type }, { as: mia })
  expect(idsOf(await deck())[0]).toBe(next)
  const list = (await ask('POST', '/api/search/', {}, { as: mia })).body.users
  expect(idsOf(list)).toEqual(expect.arrayContaining([liked, passed]))
})

test('somebody who tries the service far away finds people near them', async () => {
  const here = { latitude: 52.52, longitude: 13.405, max_distance: 50 }
  const { users } = await find(here, '?offset=0&limit=21')
  expect(users).toHaveLength(21)
})

test('distances tell the quarter where somebody is, not the house, from wherever they are measured', async () => {
  const { nick_name, ...ben } = its.backend.world.find({ nickname: 'ben' })!.profile
  const measure = async () => {
    const distances = []
    for (const [latitude, longitude] of [
      [40.7306, -73.9866],
      [40.72, -73.99],
      [40.74, -74],
    ]) {
      const { users } = await find({ latitude, longitude, nickname_query: nick_name })
      distances.push(users[0].distance)
    }
    return distances
  }
  const before = await measure()
  const profile = its.backend.world.find({ nickname: 'ben' })!.profile
  // Half a mile to the south: still in the same square.
  profile.latitude = Math.floor(ben.latitude! / 0.012) * 0.012 + 0.0001
  expect(await measure()).toEqual(before)
  profile.latitude = ben.latitude
})

test.each<[DiscoverySearchRequest, (card: DiscoveryUserCard) => boolean]>([
  [{ min_age: 30, max_age: 33 }, card => card.age! >= 30 && card.age! <= 33],
  [{ min_distance: 3, max_distance: 8 }, card => card.distance! >= 3 && card.distance! <= 8],
  [{ genders: ['Male', 'Other'] }, card => /^(Male|Other)$/.test(profile(card).gender!)],
  [{ min_reputation: 70 }, card => card.reputation_score! >= 70],
  [{ activity_status: 'online' }, card => card.online_status === 'online'],
  [{ education_levels: ["Master's"] }, card => profile(card).education_level === 'Master'],
  [{ wants_kids: false }, card => profile(card).want_kids === false],
  [{ liveness_verified_only: true }, card => card.verification_badges!.liveness!],
])('%o finds those people, and all of them', async (criteria, fits) => {
  const { users }: { users: DiscoveryUserCard[] } = await find(criteria)
  const everybody: DiscoveryUserCard[] = (await find({})).users
  expect(users.length).toBeGreaterThan(0)
  expect(users.length).toBeLessThan(everybody.length)
  expect(idsOf(users)).toEqual(idsOf(everybody.filter(fits)))
})
const profile = (card: DiscoveryUserCard) => personOf(card.profile_secure_id).profile

test('when nobody is found, hints tell what hid people, and following one helps', async () => {
  const { ask, tokenOf } = its
  const ben = await tokenOf('ben')
  const search = async (criteria: object) =>
    (await ask('POST', '/api/search/?offset=0&limit=21', criteria, { as: ben })).body
  const criteria = { min_age: 18, max_age: 80, max_distance: 0 }
  const { users, filter_hints } = await search(criteria)
  expect(users).toEqual([])
  expect(filter_hints).toMatchObject([{ filter_key: 'distance', action: 'filter' }])
  expect((await search({ min_age: 18, max_age: 80 })).total_count).toBe(filter_hints[0].potential_count)

  // Only people with a low score are left: the setting that hides them is named.
  for (const person of its.backend.world.people) person.profile.reputation_score = 30
  const [hint] = (await search({})).filter_hints
  expect(hint).toMatchObject({ action: 'setting', setting_key: 'explorer_hide_low_trust' })
  await ask('PUT', '/api/profile/settings/me', { [hint.setting_key]: false }, { as: ben })
  expect((await search({})).total_count).toBe(hint.potential_count)
})

test('saved searches belong to their owner', async () => {
  const { ask, tokenOf } = its
  const ben = await tokenOf('ben')
  const search = { search_name: 'Near', search_criteria: { maxDistance: 5 } }
  const { body: entry } = await ask('POST', '/api/search/saved', search, { as })
  expect(entry).toMatchObject(search)
  expect((await ask('DELETE', `/api/search/saved/${entry.id}`, undefined, { as: ben })).status).toBe(404)
  expect((await ask('GET', '/api/search/saved', undefined, { as: ben })).body).toEqual([])
  expect((await ask('GET', '/api/search/saved', undefined, { as })).body).toEqual([entry])
  await ask('DELETE', `/api/search/saved/${entry.id}`, undefined, { as })
  expect((await ask('GET', '/api/search/saved', undefined, { as })).body).toEqual([])
})

test('who comes and goes is told to nobody from whom they hide it', () => {
  const world = newWorld()
  world.online = () => true
  const [ana, ben, cleo] = ['ana', 'ben', 'cleo'].map(nickname => world.find({ nickname })!) as [
    Person,
    Person,
    Person,
  ]
  const told = () => {
    world.sent.length = 0
    tellPresence(world, ana, { user_id: ana.user_id, online: true })
    return world.sent.map(({ to }) => to)
  }
  block(world, ana, { profile_secure_id: ben.profile_secure_id, reason: 'Other' })
  expect(told()).toContain(cleo.user_id)
  expect(told()).not.toContain(ben.user_id)
  ana.settings.show_online_status = false
  expect(told()).toEqual([])
})

test('presence of somebody who hides it is not told', async () => {
  const online = its.backend.world.people.filter(person => person.crowd && person.user_id % 5 === 0)
  const [shown, hidden] = online
  hidden!.settings.show_online_status = false
  const profile_secure_ids = [hidden!.profile_secure_id, shown!.profile_secure_id, 'nobody']
  const { body } = await its.ask('POST', '/api/messages/batch-online-status', { profile_secure_ids }, { as })
  const told = Object.fromEntries(
    body.statuses.map((one: { profile_secure_id: string }) => [one.profile_secure_id, one]),
  )
  expect(Object.keys(told)).toHaveLength(2)
  expect(told[shown!.profile_secure_id]).toMatchObject({ status: 'online', online: true })
  expect(told[hidden!.profile_secure_id]).not.toHaveProperty('last_active')
})

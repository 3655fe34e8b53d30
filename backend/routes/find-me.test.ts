/*
 * Runs the people search against a fresh backend, as several people in turn. It covers the filters
 * and the order, the saving of one's own statuses and what others then see, and the rule that a
 * shown position is not the real one.
 */
import { expect, test } from 'vitest'
import type { FindMeUser } from '#core/records/find-me.ts'
import { milesBetween } from '../service/distance.ts'
import { newBackend } from '../testing.ts'

test('people are found near the searcher, wherever that is, by what they share', async () => {
  const { ask, tokenOf, backend } = await newBackend()
  const as = await tokenOf('ana')
  const find = async (query: string): Promise<FindMeUser[]> =>
    (await ask('GET', `/api/games/findme/users?${query}`, undefined, { as })).body.users
  const lisbon = await find('lat=38.72&lng=-9.14&distance_max=20&sort=age')
  expect(lisbon.length).toBeGreaterThan(50)
  const ages = lisbon.map(user => user.age!)
  // Sorts a copy, because sort works in place and would otherwise compare the list with itself.
  // The comparison function is needed since the default order is that of text.
  expect(ages).toEqual([...ages].sort((a, b) => a - b))
  const chess = await find('statuses=Chess&gender=Female&age_max=40')
  expect(chess.length).toBeGreaterThan(0)
  // The search must have found somebody, or this loop would prove nothing.
  for (const user of chess) {
    expect(user.statuses).toContain('Chess')
    expect([user.gender, user.age! <= 40]).toEqual(['Female', true])
  }

  const save = (statuses: string[]) => ask('PUT', '/api/games/findme/my-statuses', { statuses }, { as })
  // A repeated name is stored once.
  expect((await save(['Chess', 'Chess'])).body).toEqual({ statuses: ['Chess'] })
  expect((await save(['Nonsense'])).status).toBe(422)
  const ana = backend.world.find({ nickname: 'ana' })!
  const seen = await ask('GET', '/api/games/findme/users', undefined, { as: await tokenOf('ben') })
  // Ben sees what Ana saved, which also shows that the refused list did not replace it.
  expect(
    seen.body.users.find((user: FindMeUser) => user.profile_secure_id === ana.profile_secure_id),
  ).toMatchObject({
    statuses: ['Chess'],
  })

  // Everybody has shown who they are, and nobody's own door is on the map, from wherever it is measured.
  const of = (user: FindMeUser) => backend.world.find({ profile_secure_id: user.profile_secure_id })!.profile
  expect(seen.body.users.every((user: FindMeUser) => of(user).is_verified_identity)).toBe(true)
  // Looks for Ben on the same longitude but from a chosen latitude, so two calls differ only in
  // where the searcher stands.
  const seenFrom = async (lat: number) =>
    (await find(`lat=${lat}&lng=-74`)).find(user => of(user).nick_name === 'Ben')!
  const [near, far] = [await seenFrom(40.7306), await seenFrom(41)]
  // The shown point must not move with the searcher, and must differ from the one in the profile.
  expect([near.lat, near.lng]).toEqual([far.lat, far.lng])
  expect([near.lat, near.lng]).not.toEqual([of(near).latitude, of(near).longitude])
  // The distance is measured to the shown point. Measured to the real one, it would give away what
  // the shifted point hides.
  expect(far.distance).toBe(
    milesBetween({ latitude: 41, longitude: -74 }, { latitude: far.lat, longitude: far.lng }),
  )

  const nina = await ask('GET', '/api/games/findme/users', undefined, { as: await tokenOf('nina') })
  // Nina sends no coordinates and her profile offers none to fall back on.
  expect([nina.status, nina.body.detail]).toEqual([400, expect.stringMatching(/^location_required/)])
})

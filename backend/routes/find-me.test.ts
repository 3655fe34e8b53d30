import { expect, test } from 'vitest'
import type { FindMeUser } from '#core/records/find-me.ts'
import { newBackend } from '../testing.ts'

test('people are found near the searcher, wherever that is, by what they share', async () => {
  const { ask, tokenOf, backend } = await newBackend()
  const as = await tokenOf('ana')
  const find = async (query: string): Promise<FindMeUser[]> =>
    (await ask('GET', `/api/games/findme/users?${query}`, undefined, { as })).body.users
  const lisbon = await find('lat=38.72&lng=-9.14&distance_max=20&sort=age')
  expect(lisbon.length).toBeGreaterThan(50)
  const ages = lisbon.map(user => user.age!)
  expect(ages).toEqual([...ages].sort((a, b) => a - b))
  const chess = await find('statuses=Chess&gender=Female&age_max=40')
  expect(chess.length).toBeGreaterThan(0)
  for (const user of chess) {
    expect(user.statuses).toContain('Chess')
    expect([user.gender, user.age! <= 40]).toEqual(['Female', true])
  }

  const save = (statuses: string[]) => ask('PUT', '/api/games/findme/my-statuses', { statuses }, { as })
  expect((await save(['Chess', 'Chess'])).body).toEqual({ statuses: ['Chess'] })
  expect((await save(['Nonsense'])).status).toBe(422)
  const ana = backend.world.find({ nickname: 'ana' })!
  const seen = await ask('GET', '/api/games/findme/users', undefined, { as: await tokenOf('ben') })
  expect(
    seen.body.users.find((user: FindMeUser) => user.profile_secure_id === ana.profile_secure_id),
  ).toMatchObject({
    statuses: ['Chess'],
  })

  const nina = await ask('GET', '/api/games/findme/users', undefined, { as: await tokenOf('nina') })
  expect([nina.status, nina.body.detail]).toEqual([400, expect.stringMatching(/^location_required/)])
})

// @vitest-environment node
import { beforeEach, expect, test, vi } from 'vitest'
import { newBackend } from './testing.ts'

// The server warns in the console about unknown addresses and wrong fields, which these tests
// cause deliberately.
beforeEach(() => void vi.spyOn(console, 'warn').mockImplementation(() => {}))

// Each of the four requests breaks a different rule, and the log has to list them in the order
// they were sent. Reading the log adds no entry, since the server does not note requests to local
// routes.
test('what nobody specified is refused, and named in the log', async () => {
  const { ask, tokenOf } = await newBackend()
  const as = await tokenOf('ana')
  await ask('GET', '/api/no/such', undefined, { as })
  await ask('POST', '/api/education/dismiss', { tip_key: 'a', colour: 'red' }, { as })
  await ask('POST', '/api/education/dismiss', { tip_key: 7 }, { as })
  await ask('GET', '/api/notifications?page=2', undefined, { as })
  const log = (await ask('GET', '/local/log')).body as { status: number; fault: string }[]
  expect(log.map(({ status, fault }) => `${status} ${fault}`)).toEqual([
    '404 no such address',
    '422 unexpected field "colour"',
    '422 field "tip_key" is not a text',
    '422 unexpected query "page"',
  ])
  // Four entries exist by now, so since=3 leaves one.
  expect((await ask('GET', '/local/log?since=3')).body).toHaveLength(1)
})

// The valid part stands before the wrong one. A backend that applied the parts one after the other
// would already have set the age to 40 when it met the wallet; the test wants 29 still.
test('a change to somebody with one wrong part changes nothing', async () => {
  const { ask, tokenOf } = await newBackend()
  const change = (body: object) => ask('PATCH', '/local/people/ana', body)
  const wrong = await change({ profile: { age: 40 }, wallet: { gold: 1 } })
  expect(wrong.body.detail).toBe('wallet: unexpected field "gold"')
  const profile = async () =>
    (await ask('GET', '/api/profile/me', undefined, { as: await tokenOf('ana') })).body
  expect((await profile()).age).toBe(29)
  // Fields that are not sent keep their values, as career does, while the trust tier follows the
  // new score of 15.
  await change({ profile: { age: 40, reputation_score: 15 }, gates: { can_like: false } })
  expect(await profile()).toMatchObject({ age: 40, career: 'Architect', trust_tier: 'at_risk' })
})

// The first reply has times 2 and answers requests one and two. The second is set without times
// and answers the third, and the fourth reaches the real route. A set reply without a body is sent
// as an empty object, hence the undefined nicknames.
test('set replies come in order, for the address they were set for, then the real one is back', async () => {
  const { ask, tokenOf } = await newBackend()
  const as = await tokenOf('ana')
  const set = (body: object) => ask('POST', '/local/reply', { method: 'GET', ...body })
  await set({ path: '/api/profile/public/*', status: 500, times: 2 })
  await set({ path: '/api/profile/public/*', status: 200, body: { nickname: 'Nobody' } })
  const id = (await ask('GET', '/local/people')).body[1].profile_secure_id
  const replies = []
  for (let i = 0; i < 4; i++) replies.push(await ask('GET', `/api/profile/public/${id}`, undefined, { as }))
  expect(replies.map(({ status, body }) => [status, body.nickname])).toEqual([
    [500, undefined],
    [500, undefined],
    [200, 'Nobody'],
    [200, 'Ben'],
  ])
  // A body without a status is refused, since the server sends a set body only together with a
  // status.
  expect((await set({ path: '/api/x', body: {} })).status).toBe(422)
})

test('a reset forgets what people did', async () => {
  const { ask, tokenOf } = await newBackend()
  await ask('POST', '/api/education/dismiss', { tip_key: 'safety_primer' }, { as: await tokenOf('nina') })
  await ask('POST', '/local/reset')
  // The token is asked for again because the first one was issued in the world that the reset
  // replaced.
  const tips = await ask('GET', '/api/education/dismissed-tips', undefined, { as: await tokenOf('nina') })
  expect(tips.body).toEqual({ tip_keys: [] })
})

// Calls backend.fetch directly, so the response arrives as the server built it, still compressed
// and with its encoding header.
test('replies travel compressed, and browsers remember what other origins may ask', async () => {
  const { backend, tokenOf } = await newBackend()
  const authorization = `Bearer ${await tokenOf('ana')}`
  const ask = (method: string, headers: object) =>
    backend.fetch(
      new Request('http://localhost:8000/api/profile/me', {
        method,
        headers: { origin: 'http://localhost:5173', ...headers },
      }),
    )
  const reply = await ask('GET', { authorization, 'accept-encoding': 'gzip' })
  expect(reply.headers.get('content-encoding')).toBe('gzip')
  const allowed = await ask('OPTIONS', { 'access-control-request-method': 'GET' })
  expect(Number(allowed.headers.get('access-control-max-age'))).toBeGreaterThan(600)
})

// The last origin begins like an allowed one, and only the end of the server's pattern tells them
// apart.
test.each([
  ['https://localhost', true],
  ['capacitor://localhost', true],
  ['http://app.localhost:8000', true],
  ['https://localhost.example', false],
])('a page of %s may ask: %s', async (origin, may) => {
  const { backend } = await newBackend()
  const { headers } = await backend.fetch(
    new Request('http://localhost:8000/api/profile/me', {
      method: 'OPTIONS',
      headers: { origin, 'access-control-request-method': 'GET' },
    }),
  )
  // For an origin that may not ask, the header is left out altogether, which reads as null.
  expect(headers.get('access-control-allow-origin')).toBe(may ? origin : null)
})

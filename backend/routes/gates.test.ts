// @vitest-environment node
import { expect, test } from 'vitest'
import { newBackend } from '../testing.ts'

const frame = 'data:image/jpeg;base64,AAAA'

test('gates open as somebody new confirms who they are', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const as = await tokenOf('nina')
  const post = (path: string, body: unknown) => ask('POST', path, body, { as })
  const gates = async () => (await ask('GET', '/api/trust/feature-gates', undefined, { as })).body
  const ben = backend.world.find({ nickname: 'ben' })!.profile_secure_id
  const like = { target_profile_secure_id: ben, interaction_type: 'like' }

  expect((await gates()).gates.can_like).toBe(false)
  const refusal = await post('/api/search/interaction', like)
  expect(refusal.status).toBe(403)
  expect(refusal.body.detail).toEqual({ error: 'feature_gate_blocked', gate: 'like' })

  const picture = new FormData()
  picture.set('photo', new File(['x'], 'me.png', { type: 'image/png' }))
  picture.set('is_primary', 'false')
  const upload = await backend.fetch(
    new Request('http://site.localhost/api/profile/photos/me', {
      method: 'POST',
      headers: { authorization: `Bearer ${as}` },
      body: picture,
    }),
  )
  expect(await upload.json()).toMatchObject({ is_primary: true })
  await ask('PUT', '/api/profile/me', { age: 26, bio: 'Hello' }, { as })
  backend.world.find({ nickname: 'nina' })!.profile.email_verified = true
  expect((await gates()).requirements.like.missing).toEqual([])
  expect((await post('/api/search/interaction', like)).body.status).toBe('liked')

  const { session_id } = (await post('/api/auth/liveness/init', { provider: 'custom' })).body
  const look = async () =>
    (await post('/api/auth/liveness/analyze', { session_id, frame, timestamp: 1 })).body
  while (!(await look()).liveness_passed);
  expect((await gates()).verification).toEqual({ liveness: true, gov_id: false })
  const { body } = await ask('GET', '/api/profile/me', undefined, { as })
  expect(body).toMatchObject({ liveness_verified: true, reputation_score: 30 })
})

test('a document is approved after its review, and the person hears of it', async () => {
  const { ask, tokenOf } = await newBackend()
  const as = await tokenOf('nina')
  const status = async () => (await ask('GET', '/api/verify/user-status', undefined, { as })).body.status
  const front_image = 'data:image/png;base64,AAAA'
  await ask('POST', '/api/auth/verify-id', { document_type: 'passport', front_image }, { as })
  expect(await status()).toBe('pending')
  await ask('POST', '/local/clock', { ahead_ms: 10_000 })
  expect(await status()).toBe('approved')
})

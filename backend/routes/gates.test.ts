// @vitest-environment node
import { expect, test } from 'vitest'
import { newBackend } from '../testing.ts'

/** The head of a JPEG of 640 × 480 pixels, and something that changes. */
const frameOf = (moment: number) => {
  const head = [0xff, 0xd8, 0xff, 0xc0, 0, 11, 8, 480 >> 8, 480 & 255, 640 >> 8, 640 & 255, 1, 1, 17, 0]
  return `data:image/jpeg;base64,${Buffer.from([...head, moment]).toString('base64')}`
}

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
  const look = async (frame: string) =>
    (await post('/api/auth/liveness/analyze', { session_id, frame, timestamp: 1 })).body
  const looks = []
  for (const moment of [1, 1, 1, 1, 1, 1, 1, 2, 3, 4, 5, 6]) looks.push(await look(frameOf(moment)))
  // A picture that stands still is nobody.
  expect(looks[6]).toMatchObject({ blink_detected: false, frames_analyzed: 7, liveness_passed: false })
  expect(looks[11]).toMatchObject({ head_tilt_detected: true, liveness_passed: true })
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
  const { verifications } = (await ask('GET', '/api/trust/verification-status', undefined, { as })).body
  expect(verifications.gov_id).toMatchObject({ completed: true, pending: false })
  const { score, details } = (await ask('GET', '/api/trust/score/me', undefined, { as })).body
  const totals = Object.values<{ total: number }>(details).map(({ total }) => total)
  expect([score, totals.reduce((sum, total) => sum + total)]).toEqual([35, 35])
  expect((await ask('GET', '/api/trust/history', undefined, { as })).body).toMatchObject([
    { change_reason: 'verification_complete', old_score: 20, new_score: 35 },
  ])
})

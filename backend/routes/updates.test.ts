/*
 * Walks a rollback from refusal to success on a fresh backend, then reads the manifest and the
 * health list to see what it changed. The publisher's addresses are tried with a wrong token too,
 * while the manifest is read without any.
 */
import { expect, test } from 'vitest'
import { newBackend } from '../testing.ts'

test('a rollback needs the publisher’s token, and phones of that channel hear of it', async () => {
  const { ask } = await newBackend()
  const as = (token: string) => ({ headers: { 'x-update-publish-token': token } })
  const active = async () => (await ask('GET', '/api/updates/health', undefined, as('lumora-demo'))).body
  const manifest = async (platform: string) =>
    (await ask('GET', `/api/updates/manifest?platform=${platform}&channel=production`)).body
  const rollback = (sha: string, token = 'lumora-demo') =>
    ask(
      'POST',
      '/api/updates/rollback',
      { target_bundle_sha: sha, platform: 'ios', channel: 'production' },
      as(token),
    )
  expect((await ask('GET', '/api/updates/health', undefined, as('x'))).status).toBe(401)

  const refusal = await rollback('abc')
  expect(refusal.status).toBe(404)
  // The 404 text carries at least one full hash that a rollback accepts, so the test needs no
  // fixed one.
  const earlier = refusal.body.match(/[0-9a-f]{64}/)[0]
  expect((await rollback(earlier, 'x')).status).toBe(401)
  expect((await rollback(earlier)).status).toBe(200)
  expect(await manifest('ios')).toMatchObject({ rollback_to: earlier, sha256: earlier })
  // The rollback named ios alone, so android keeps its null.
  expect((await manifest('android')).rollback_to).toBeNull()
  expect((await active())[0]).toMatchObject({ platform: 'ios', bundle_sha: earlier, is_rollback: true })
})

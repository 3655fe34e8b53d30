/*
 * Answers phones that look for an update, load its archive and report how it went, and lets a
 * publisher see the active bundles or roll a channel back. Every route is open, so the server asks
 * for no session; the publisher's two routes compare a token header themselves before they touch
 * the world.
 */
import { existsSync, readFileSync } from 'node:fs'
import { type Ask, refuse, routes } from '../kit.ts'
import { activeBundles, manifestFor, PUBLISH_TOKEN, PUBLISHED, rollBack } from '../service/updates.ts'

const EVENTS = [
  'manifest_check_failed',
  'verify_failed',
  'incompatible_native',
  'download_started',
  'download_failed',
  'download_succeeded',
  'apply_failed',
]

const mayPublish = ({ header }: Pick<Ask, 'header'>) => header('x-update-publish-token') === PUBLISH_TOKEN

export default routes(on => {
  on.get('/api/updates/manifest', ({ world, query }) => manifestFor(world, query.platform, query.channel), {
    open: true,
    query: ['platform', 'channel', 'native_version', 'current_bundle'],
  })

  on.get(
    '/updates/:archive',
    ({ params: { archive = '' } }) => {
      // The pattern is tested before the disk is asked: a name such as ../x.zip fails it and never
      // becomes part of a path.
      if (!/^[0-9a-f]{64}\.zip$/.test(archive) || !existsSync(`${PUBLISHED}/${archive}`))
        throw refuse(404, 'There is no such bundle')
      const headers = { 'content-type': 'application/zip' }
      return new Response(readFileSync(`${PUBLISHED}/${archive}`), { headers })
    },
    { open: true },
  )

  on.post(
    '/api/updates/event',
    { bundle_sha: 'text', event_type: 'text', client_native_version: 'text', error_message: 'text?' },
    ({ body }) => {
      // A known event returns nothing, which the server turns into status 200 with an empty
      // object.
      if (!EVENTS.includes(body.event_type)) throw refuse(422, `no such event_type: ${body.event_type}`)
    },
    { open: true },
  )

  // Who publishes shows a token of their own; whether somebody is signed in says nothing here.
  on.get(
    '/api/updates/health',
    ask => {
      if (!mayPublish(ask)) throw refuse(401, 'This token does not publish updates.')
      return activeBundles(ask.world)
    },
    { open: true },
  )
  on.post(
    '/api/updates/rollback',
    { target_bundle_sha: 'text', platform: 'text', channel: 'text' },
    ask => {
      if (!mayPublish(ask)) return new Response('This token does not publish updates.', { status: 401 })
      // A text from rollBack is the reason for a refusal. It goes out as plain text, not as the
      // JSON that a thrown refusal becomes, and the rollback test searches that text for a hash.
      const refusal = rollBack(ask.world, ask.body)
      return refusal ? new Response(refusal, { status: 404 }) : {}
    },
    { open: true },
  )
})

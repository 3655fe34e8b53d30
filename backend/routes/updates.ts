import { existsSync, readFileSync } from 'node:fs'
import type { UpdateManifest } from '#core/records/updates.ts'
import { refuse, routes } from '../kit.ts'

/** Where `npm run bundle` puts what it publishes. */
const PUBLISHED = `${process.env.OUT || 'dist'}/updates`

/** Without a bundle, a phone keeps the web content that it came with. */
const nothing: UpdateManifest = {
  latest_bundle_sha: null,
  bundle_url: null,
  sha256: null,
  file_size: 0,
  manifest_serial: 0,
  rollback_to: null,
  min_native_version: '0.0.0',
  force_update: false,
  manifest_signature: null,
}

const EVENTS = [
  'manifest_check_failed',
  'verify_failed',
  'incompatible_native',
  'download_started',
  'download_failed',
  'download_succeeded',
  'apply_failed',
]

export default routes(on => {
  on.get(
    '/api/updates/manifest',
    () => {
      const file = `${PUBLISHED}/manifest.json`
      return existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : nothing
    },
    { open: true, query: ['platform', 'channel', 'native_version', 'current_bundle'] },
  )

  on.get(
    '/updates/:archive',
    ({ params: { archive = '' } }) => {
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
      if (!EVENTS.includes(body.event_type)) throw refuse(422, `no such event_type: ${body.event_type}`)
    },
    { open: true },
  )
})

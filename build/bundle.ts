// npm run bundle -- [--min-native 1.4.0] [--force]: packs dist/app as newer web content for phones that have the app,
// and signs the manifest that tells them of it.
import { createHash } from 'node:crypto'
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { globSync } from 'tinyglobby'
import type { UpdateManifest } from '#core/records/updates.ts'
import { OUT } from './out.ts'
import { UPDATE_HOST } from './settings.ts'
import { publicKeyOf, signingKey, signManifest } from './update-key.ts'
import { zip } from './zip.ts'

const { values } = parseArgs({
  options: { 'min-native': { type: 'string', default: '0.0.0' }, force: { type: 'boolean', default: false } },
})

const names = globSync('**/*', { cwd: `${OUT}/app`, ignore: '**/*.map', dot: true }).sort()
if (!names.includes('index.html')) throw new Error(`There is no app in ${OUT}/app. Build it first.`)
const archive = zip(names.map(name => ({ name, data: readFileSync(`${OUT}/app/${name}`) })))
/** It names the bundle, and is how a phone knows that it got the right one. */
const sha = createHash('sha256').update(archive).digest('hex')

const manifest: UpdateManifest = signManifest({
  latest_bundle_sha: sha,
  bundle_url: `https://${UPDATE_HOST}/updates/${sha}.zip`,
  sha256: sha,
  file_size: archive.length,
  // Phones refuse a smaller one than they have seen. Seconds always grow.
  manifest_serial: Math.floor(Date.now() / 1000),
  rollback_to: null,
  min_native_version: values['min-native'],
  force_update: values.force,
  manifest_signature: null,
})

mkdirSync(`${OUT}/updates`, { recursive: true })
writeFileSync(`${OUT}/updates/${sha}.zip`, archive)
writeFileSync(`${OUT}/updates/manifest.json`, `${JSON.stringify(manifest, null, 2)}\n`)
console.log(`${OUT}/updates/${sha}.zip, ${(archive.length / 1024 / 1024).toFixed(1)} MB
to be served as ${manifest.bundle_url}
for phones whose build has the key ${publicKeyOf(signingKey())}`)

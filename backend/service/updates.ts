import { createHash } from 'node:crypto'
import { existsSync, readFileSync, statSync } from 'node:fs'
import { UPDATE_HOST } from '#build/settings.ts'
import { signManifest } from '#build/update-key.ts'
import type { ActiveUpdateBundle, UpdateManifest, UpdateRollbackRequest } from '#core/records/updates.ts'
import { slot } from '../kit.ts'
import type { World } from '../world.ts'

/** Where `npm run bundle` puts what it publishes. */
export const PUBLISHED = `${process.env.OUT || 'dist'}/updates`
/** Who may publish says this. */
export const PUBLISH_TOKEN = process.env.UPDATE_PUBLISH_TOKEN || 'lumora-demo'

const DAY = 24 * 3600_000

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
function lastPublished(): UpdateManifest | undefined {
  const file = `${PUBLISHED}/manifest.json`
  return existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : undefined
}

/** Of each platform and channel, the newest first: what was published there, and how many days ago. */
const samples: [platform: string, channel: string, ...releases: [version: string, days: number][]][] = [
  ['ios', 'production', ['1.4.2', 3], ['1.4.1', 17], ['1.4.0', 40]],
  ['android', 'production', ['1.4.2', 3], ['1.4.0', 39]],
  ['ios', 'beta', ['1.5.0', 1], ['1.4.2', 5]],
  ['android', 'beta', ['1.5.0', 1]],
]

interface Channel {
  platform: string
  channel: string
  bundles: Omit<ActiveUpdateBundle, 'platform' | 'channel' | 'is_rollback'>[]
  /** Says that the newest was withdrawn. It ends with the next one that is published. */
  rollback?: UpdateManifest
}
const channelsOf = slot((world): Channel[] =>
  samples.map(([platform, channel, ...releases]) => ({
    platform,
    channel,
    bundles: releases.map(([version, days]) => ({
      bundle_sha: createHash('sha256').update(`${platform} ${version} ${days}`).digest('hex'),
      native_version: version,
      min_native_version: '1.3.0',
      published_at: new Date(world.now() - days * DAY).toISOString(),
    })),
  })),
)

/** The bundles of a channel, with the one that this machine has published itself. */
function bundlesOf({ channel, bundles }: Channel) {
  const own = channel === 'production' ? lastPublished() : undefined
  if (!own?.latest_bundle_sha) return bundles
  const newest = {
    bundle_sha: own.latest_bundle_sha,
    native_version: null,
    min_native_version: own.min_native_version,
    published_at: statSync(`${PUBLISHED}/manifest.json`).mtime.toISOString(),
  }
  return [newest, ...bundles]
}

const rollbackOf = (channel: Channel) =>
  channel.rollback?.latest_bundle_sha === bundlesOf(channel)[0]!.bundle_sha ? channel.rollback : undefined

export const activeBundles = (world: World): ActiveUpdateBundle[] =>
  channelsOf(world).map(each => {
    const { platform, channel } = each
    const target = rollbackOf(each)?.rollback_to
    const bundles = bundlesOf(each)
    const active = bundles.find(({ bundle_sha }) => bundle_sha === target) ?? bundles[0]!
    return { platform, channel, ...active, is_rollback: !!target }
  })

/** Withdraws what is newer. Returns why not, if it can't. */
export function rollBack(world: World, { target_bundle_sha: sha, platform, channel }: UpdateRollbackRequest) {
  const found = channelsOf(world).find(each => each.platform === platform && each.channel === channel)
  if (!found) return `There is no ${platform}/${channel}.`
  const [newest, ...earlier] = bundlesOf(found)
  if (!earlier.some(({ bundle_sha }) => bundle_sha === sha))
    return `${platform}/${channel} can go back to: ${earlier.map(({ bundle_sha }) => bundle_sha).join(', ') || 'nothing'}`
  const archive = `${PUBLISHED}/${sha}.zip`
  found.rollback = signManifest({
    ...nothing,
    latest_bundle_sha: newest!.bundle_sha,
    bundle_url: `https://${UPDATE_HOST}/updates/${sha}.zip`,
    sha256: sha,
    file_size: existsSync(archive) ? statSync(archive).size : 0,
    // Phones refuse a smaller one than they have seen.
    manifest_serial: Math.floor(world.now() / 1000),
    rollback_to: sha,
  })
}

/** What a phone is told to run. */
export function manifestFor(world: World, platform: string | undefined, channel: string | undefined) {
  const asking = channelsOf(world).find(each => each.platform === platform && each.channel === channel)
  return (asking && rollbackOf(asking)) ?? lastPublished() ?? nothing
}

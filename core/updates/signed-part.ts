import type { UpdateManifest } from '#core/records/updates.ts'

/** The part of a manifest that its publisher signs: this very text, member by member in this order. */
export const signedPart = (manifest: UpdateManifest): string =>
  JSON.stringify({
    force_update: !!manifest.force_update,
    latest_bundle_sha: manifest.latest_bundle_sha,
    manifest_serial: Number(manifest.manifest_serial),
    rollback_to: manifest.rollback_to ?? null,
  })

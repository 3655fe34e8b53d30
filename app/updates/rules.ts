import type { UpdateManifest } from '#core/records/updates.ts'

/** Whether a version comes before another one: "1.3.9" before "1.4". Only the first three numbers count. */
export function isOlder(version: string, than: string): boolean {
  const [one, other] = [version, than].map(text => {
    const parts = text.split('.')
    return [0, 1, 2].map(i => Number(parts[i]) || 0)
  }) as [number[], number[]]
  const i = one.findIndex((part, at) => part !== other[at])
  return i >= 0 && one[i]! < other[i]!
}

/** What the number of a manifest says: act on it, nothing new, or somebody shows an old one again. */
export function judgeSerial({ manifest_serial, rollback_to }: UpdateManifest, last: number) {
  const serial = Number(manifest_serial)
  if (serial === last) return rollback_to ? 'act' : 'known'
  return serial > last ? 'act' : 'replay'
}

/**
 * Only a bundle's id is signed, not where it lies. So the id is the archive's SHA-256, which the shell checks, and
 * the archive comes from the host that this build knows.
 */
export function isSafeSource(manifest: UpdateManifest, target: string, host = __UPDATE_HOST__): boolean {
  const { bundle_url, sha256 } = manifest
  if (!/^[0-9a-f]{64}$/.test(target) || sha256 !== target || !URL.canParse(bundle_url ?? '')) return false
  const address = new URL(bundle_url ?? '')
  return address.protocol === 'https:' && address.host === host
}

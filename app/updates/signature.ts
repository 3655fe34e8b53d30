import { hashes, verify } from '@noble/ed25519'
import { sha512 } from '@noble/hashes/sha2.js'
import type { UpdateManifest } from '#core/records/updates.ts'
import { signedPart } from '#core/updates/signed-part.ts'

// Older web views can't check Ed25519 by themselves.
hashes.sha512 = sha512

const fromBase64 = (text: string) => Uint8Array.from(atob(text), sign => sign.charCodeAt(0))

/** Whether one of the keys (base64, 32 bytes each) has signed this manifest. */
export function isGenuine(manifest: UpdateManifest, keys = __UPDATE_KEYS__): boolean {
  const text = new TextEncoder().encode(signedPart(manifest))
  return keys.some(key => {
    try {
      return verify(fromBase64(manifest.manifest_signature ?? ''), text, fromBase64(key))
    } catch {
      return false
    }
  })
}

import { createPrivateKey, createPublicKey, generateKeyPairSync, type KeyObject, sign } from 'node:crypto'
import { existsSync, linkSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import type { UpdateManifest } from '#core/records/updates.ts'
import { signedPart } from '#core/updates/signed-part.ts'

/** Signs what is published on a developer's machine: made there once, and no use anywhere else. */
const OWN = 'generated/update-key.pem'

function ownKey(): string {
  if (existsSync(OWN)) return OWN
  const { privateKey } = generateKeyPairSync('ed25519')
  const whole = `${OWN}.${process.pid}`
  mkdirSync('generated', { recursive: true })
  writeFileSync(whole, privateKey.export({ format: 'pem', type: 'pkcs8' }), { mode: 0o600 })
  try {
    linkSync(whole, OWN)
  } catch {
    // Another build was faster.
  }
  rmSync(whole)
  return OWN
}

/** The key that signs updates: `UPDATE_SIGNING_KEY` names its file (Ed25519, PEM). */
export const signingKey = (): KeyObject =>
  createPrivateKey(readFileSync(process.env.UPDATE_SIGNING_KEY || ownKey()))

/** As phones know it: the 32 bytes in base64. */
export const publicKeyOf = (key: KeyObject): string =>
  Buffer.from(createPublicKey(key).export({ format: 'jwk' }).x!, 'base64url').toString('base64')

/** The manifest with its signature. */
export const signManifest = (manifest: UpdateManifest, key = signingKey()): UpdateManifest => ({
  ...manifest,
  manifest_signature: sign(null, Buffer.from(signedPart(manifest)), key).toString('base64'),
})

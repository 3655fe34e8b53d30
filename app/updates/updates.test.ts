/*
 * Checks the decisions taken on an update manifest before its bundle is used: who signed it,
 * whether its number is new, whether the shell is old enough to matter and where the archive lies.
 * The cases start from one valid manifest and change single fields, so a different verdict comes
 * from that change alone.
 */
import { keygen, sign } from '@noble/ed25519'
import { expect, test } from 'vitest'
import type { UpdateManifest } from '#core/records/updates.ts'
import { signedPart } from '#core/updates/signed-part.ts'
import { isOlder, isSafeSource, judgeSerial } from './rules.ts'
import { isGenuine } from './signature.ts'

/**
 * 64 hex digits, the form that `isSafeSource` demands of a bundle's id.
 */
const sha = 'ab'.repeat(32)
const manifest: UpdateManifest = {
  latest_bundle_sha: sha,
  bundle_url: `https://updates.test/${sha}.zip`,
  sha256: sha,
  file_size: 5,
  manifest_serial: 7,
  rollback_to: null,
  min_native_version: '1.0.0',
  force_update: false,
  manifest_signature: null,
}

test('a manifest holds only as it was signed, by a key that this build knows', () => {
  const inBase64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes))
  const signedBy = (key: Uint8Array) => ({
    ...manifest,
    manifest_signature: inBase64(sign(new TextEncoder().encode(signedPart(manifest)), key)),
  })
  const own = keygen()
  // The unusable first key must not end the search: `isGenuine` goes on to the next.
  const keys = ['not a key', inBase64(own.publicKey)]
  const signed = signedBy(own.secretKey)
  expect(isGenuine(signed, keys)).toBe(true)
  expect(isGenuine(signedBy(keygen().secretKey), keys)).toBe(false)
  // What isn't signed may change, what is may not.
  expect(isGenuine({ ...signed, file_size: 6 }, keys)).toBe(true)
  // Four signed fields are changed one at a time, then the signature is missing, isn't base64, or
  // is too short at three bytes.
  const changes = [
    { force_update: true },
    { latest_bundle_sha: 'cd'.repeat(32) },
    { manifest_serial: 8 },
    { rollback_to: sha },
    { manifest_signature: null },
    { manifest_signature: '§' },
    { manifest_signature: 'AAAA' },
  ]
  // Keeps the changes that still pass, so a failing test shows which they are.
  expect(changes.filter(change => isGenuine({ ...signed, ...change }, keys))).toEqual([])
})

// An equal number acts only with a rollback, a lower one not even then. NaN is neither equal nor
// greater, so it ends as a replay.
test.each([
  [7, null, 'known'],
  [8, null, 'act'],
  [6, null, 'replay'],
  [Number.NaN, null, 'replay'],
  [7, sha, 'act'],
  [6, sha, 'replay'],
])('after manifest 7, number %s with rollback to %s: %s', (manifest_serial, rollback_to, verdict) =>
  expect(judgeSerial({ ...manifest, manifest_serial, rollback_to }, 7)).toBe(verdict),
)

// Parts compare as numbers, so 10 comes after 9. Missing or unreadable ones count as 0: `1.x` is
// 1.0.0, before 1.0.1.
test.each([
  ['1.4', '1.4.0', false],
  ['1.3.9', '1.4.0', true],
  ['1.10.0', '1.9.9', false],
  ['2.0', '1.9.9', false],
  ['0.0.0', '', false],
  ['1.x', '1.0.1', true],
])('a shell %s is older than %s: %s', (version, than, older) => expect(isOlder(version, than)).toBe(older))

// The parsed host must match whole: a longer name fails, and text before `@` is only a user name.
// `v2` equals its own `sha256` but isn't a hash.
test.each([
  [{}, sha, true],
  [{ bundle_url: `http://updates.test/${sha}.zip` }, sha, false],
  [{ bundle_url: `https://updates.test.evil.test/${sha}.zip` }, sha, false],
  [{ bundle_url: `https://updates.test@evil.test/${sha}.zip` }, sha, false],
  [{ bundle_url: null }, sha, false],
  [{ sha256: 'cd'.repeat(32) }, sha, false],
  [{ sha256: 'v2' }, 'v2', false],
])('an archive described by %o for the bundle %s is taken: %s', (change, target, taken) =>
  expect(isSafeSource({ ...manifest, ...change }, target, 'updates.test')).toBe(taken),
)

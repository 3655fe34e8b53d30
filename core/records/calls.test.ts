/*
 * Pins down how call payloads from the other side are judged and read. A table goes through
 * `isValidSDP`; then `readIncomingCall` gets a payload with only the two ids, whose result is the
 * base that the fuller payload is compared with.
 */
import { expect, test } from 'vitest'
import { isValidSDP, readIncomingCall } from './calls.ts'

// Only a rollback passes without `sdp`. Null has its own row because `typeof null` is "object".
test.each([
  [{ type: 'offer', sdp: 'v=0' }, true],
  [{ type: 'rollback' }, true],
  [{ type: 'answer', sdp: '' }, false],
  [{ type: 'answer' }, false],
  [{ type: 'hello', sdp: 'v=0' }, false],
  [null, false],
  ['v=0', false],
])('%j as a session description: %s', (given, valid) => {
  expect(isValidSDP(given)).toBe(valid)
})

test('an incoming call is read under either kind of names, and with fields missing', () => {
  const bare = readIncomingCall({ call_id: 7, caller_id: 101 })
  expect(bare).toEqual({
    call_id: 7,
    caller_id: 101,
    caller_profile_secure_id: '',
    caller_name: '',
    caller_avatar: '',
    caller_trust_score: null,
    caller_trust_tier: '',
    caller_is_verified_identity: false,
    caller_liveness_verified: false,
    call_type: 'audio',
    offer: null,
  })
  // A score of 0 has to stay 0 and not turn into null, which the reader's `??` ensures.
  const known = { callerProfileSecureId: 'a1', callerTrustScore: 0, callerIsVerifiedIdentity: true }
  expect(readIncomingCall({ call_id: 7, caller_id: 101, ...known, callType: 'video' })).toEqual({
    ...bare,
    caller_profile_secure_id: 'a1',
    caller_trust_score: 0,
    caller_is_verified_identity: true,
    call_type: 'video',
  })
})

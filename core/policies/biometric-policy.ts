/*
 * Builds the biometric data policy as a list of numbered sections, with a version line to go with
 * it. The wording is plain data in the `PolicySection` shape, and nothing here lays it out or
 * formats it. The text is fixed apart from one mail address, which the caller passes in and which
 * ends up in the last section. Sections refer to each other by number inside the sentences, so
 * their order and their `n` values belong to the text. Periods such as 30 minutes or three years
 * are words for the reader: changing them here changes no behaviour.
 */
import type { PolicySection } from './section.ts'

/**
 * A finished line of text, not a number to compare or count up. Nothing derives it from the
 * sections, so an edit to the wording below leaves it as it is until somebody changes it by hand.
 * It has the same effective date as `TERMS_VERSION`, but the two are separate strings, and moving
 * one does not move the other.
 */
export const BIOMETRIC_POLICY_VERSION = 'Version 1.0 · Effective August 14, 2026'

/**
 * A function and not a constant, because section 6 puts `privacyMail` into its sentence. The
 * address goes in unchecked: an empty one leaves a gap between "write to" and "or delete your
 * account". Each call builds a new array, so a caller may alter its own copy. Section 3 consists
 * of bullets alone and still carries an empty `paras`, since the type requires that field while
 * `bullets` is optional. Section 6 says "as section 3 says": a section inserted before the
 * retention schedule moves it to 4, and that sentence has to follow.
 */
export const biometricPolicyOf = (privacyMail: string): PolicySection[] => [
  {
    n: 1,
    title: 'What We Collect and When',
    paras: [
      'The liveness check sends a series of pictures from your camera to our servers while it runs. There they are analysed to see you blink and tilt your head, which is a scan of your face geometry.',
      'The ID check sends the photo of your identity document through our servers to our verification provider. The provider may compare the portrait on it with a live selfie, which it then asks you for.',
      'We collect biometric data only after you have given a separate written consent, on the consent screen before your first face scan. Accepting the Terms of Service is never such a consent. Verification is optional; some features are not available without it.',
    ],
  },
  {
    n: 2,
    title: 'Purpose',
    paras: [
      'We use this data only to verify that a real, live person is in front of the camera, to match an identity document to its holder, and to fight fake profiles, impersonation and fraud.',
      'We never use it for advertising or profiling. We do not sell, lease or trade it, and we make no other commercial use of it.',
    ],
  },
  {
    n: 3,
    title: 'Retention and Destruction Schedule',
    paras: [],
    bullets: [
      'The camera pictures of a liveness check are processed in passing and not kept after the verification. The records of the verification, which hold no images, expire by themselves within 30 minutes.',
      'The result of a verification, which is whether you passed and when, is kept with your account. It holds no biometric data.',
      'Any biometric identifier that is collected is destroyed for good once its purpose is met, and at the latest three years after your last interaction with Lumora or when your account is deleted, whichever comes first.',
      'Government IDs are verified by an outside provider that is bound by contract to handle the data in line with this policy. The photo of your ID is not kept on our servers.',
    ],
  },
  {
    n: 4,
    title: 'Storage and Protection',
    paras: [
      "Biometric data is encrypted in transit (TLS). Wherever it is held, it is protected with at least our industry's standard of care, and only the systems and staff that need it have access.",
    ],
  },
  {
    n: 5,
    title: 'Disclosure',
    paras: [
      'We disclose biometric data only to our verification provider, as our service provider; where a valid legal process requires it; or where you have given a further consent.',
    ],
  },
  {
    n: 6,
    title: 'Your Rights and Withdrawal of Consent',
    paras: [
      `You can withdraw your consent at any time: write to ${privacyMail} or delete your account. We then destroy what is left of your biometric data as section 3 says, and scan your face again only after a new consent.`,
      'Some states give you further rights over sensitive data. The Privacy Policy tells how to use them.',
    ],
  },
]

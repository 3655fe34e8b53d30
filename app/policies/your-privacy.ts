/*
 * Holds the wording of the privacy page as plain data, and works out the few figures that depend
 * on the person. The lists are constants and the same for everybody; `glanceOf` alone takes a
 * profile and returns new tiles without changing it. Several facts are told twice, once in
 * `handling` and once in `questions`, so a change to one has to be carried over to the other.
 */
import type { OwnProfile } from '#core/records/profile.ts'

/** Who handles which data, and what stays of it. */
export const handling = [
  {
    type: 'Government ID',
    handler: 'Sumsub',
    storage:
      'The photo of your ID goes through our servers to the verification provider, encrypted on its way. We never store it: all we keep is whether you passed.',
    icon: 'id_card',
    tone: 'blue',
  },
  {
    type: 'Liveness Video',
    handler: 'Lumora',
    storage:
      'Our servers look at the pictures from your camera while the check runs and do not keep them. All we keep is whether you passed, and when.',
    icon: 'face',
    tone: 'pink',
  },
  {
    type: 'Phone Number',
    handler: 'Twilio',
    storage:
      'The provider uses it to send you a one-time code by text message. We keep the number with your account; other members never see it.',
    icon: 'phone_iphone',
    tone: 'green',
  },
  {
    type: 'Profile Photos',
    handler: 'Lumora',
    storage: 'They lie in encrypted cloud storage. You can delete them from your profile at any time.',
    icon: 'photo_camera',
    tone: 'pink',
  },
  {
    type: 'Messages',
    handler: 'Lumora',
    storage:
      'Encrypted in transit and at rest, never stored as plain text. They are not end-to-end encrypted, because our scam detection checks them and reported conversations can be reviewed.',
    icon: 'chat_bubble',
    tone: 'pink',
  },
] as const

/**
 * These promises overlap with the storage texts above: the second one and the entry for the
 * government ID speak of the same picture, and have to agree.
 */
export const neverDone = [
  'Sell your personal data to advertisers or third parties',
  'Store your government ID image on our servers',
  'Share your information without your explicit consent',
]

/**
 * Each `path` is an address inside the app, so an entry has to change along with the route that it
 * leads to.
 */
export const rights = [
  {
    icon: 'delete_forever',
    title: 'Delete your account',
    text: 'Remove all your data permanently',
    path: '/account',
  },
  {
    icon: 'edit',
    title: 'Update your profile',
    text: 'Edit or remove personal information',
    path: '/profile',
  },
  {
    icon: 'policy',
    title: 'Full privacy policy',
    text: 'Read the complete legal document',
    path: '/privacy',
  },
]

/**
 * The answers on messages and on the ID go over the same ground as their entries in `handling`, in
 * more words.
 */
export const questions = [
  {
    question: 'What happens to my data if I delete my account?',
    answer:
      'All of it is removed from our servers within 30 days: your profile, photos, messages and verification status. The verification provider deletes its copy under its own retention policy.',
  },
  {
    question: 'Can Lumora read my messages?',
    answer:
      'Not casually, but in specific cases, yes. Messages are encrypted in transit and at rest, and we hold the key. So our scam detection can check them, and our safety team can review a conversation that was reported. Nobody on our staff reads conversations otherwise. We do not offer end-to-end encryption, because it would make the scam protection impossible.',
  },
  {
    question: 'Why do you need my government ID?',
    answer:
      'The check is optional. It confirms that you are a real person and earns you trust points. The verification provider does the checking; the photo only passes through our servers, and we never store it.',
  },
]

/** What the service holds about somebody, in figures. */
export function glanceOf(profile: OwnProfile) {
  // The four flags are picked by name: another verification would have to be added here, in the
  // list below and in the written-out 4 of the tile.
  const { email_verified, phone_verified, liveness_verified, is_verified_identity } = profile
  // False, null and absent flags all drop out. With email and phone true, liveness false and no
  // identity flag, two remain and the tile says 2/4.
  const passed = [email_verified, phone_verified, liveness_verified, is_verified_identity].filter(Boolean)
  // `??` steps in just for null and undefined, so 0 conversations are shown as 0 and an unknown
  // number as dashes. Absent photos count as 0. The AES tile is fixed text and doesn't come from
  // the profile.
  return [
    { icon: 'verified_user', value: `${passed.length}/4`, label: 'Verifications' },
    { icon: 'photo_library', value: profile.photos?.length ?? 0, label: 'Photos Stored' },
    { icon: 'chat', value: profile.conversation_count ?? '--', label: 'Conversations' },
    { icon: 'lock', value: 'AES', label: 'Encrypted at rest' },
  ]
}

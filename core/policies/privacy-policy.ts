/*
 * Holds the fixed part of the privacy policy and the line that dates it. Unlike the biometric
 * policy and the terms, the sections take no parameters, so they are one array, built when the
 * module loads and shared by all who import it. Whoever adds the closing section therefore needs a
 * new array, as in `[...privacyPolicy, last]`: a `push` would change the shared one and add the
 * section again each time it ran. The numbers here run from 1 to 4, so the section that follows is
 * number 5.
 */
import type { PolicySection } from './section.ts'

/**
 * The whole phrase is meant to be shown, including its "Last updated:" prefix, so a label put
 * before it would say the same twice. It has another form than the version lines of the terms and
 * the biometric policy: there is no version number in it, and code that looks for one finds none.
 * It does not follow from the sections, so a change to their wording leaves it untouched.
 */
export const PRIVACY_POLICY_VERSION = 'Last updated: March 2026'

/** All but the last section, which says where to write to. */
export const privacyPolicy: PolicySection[] = [
  {
    n: 1,
    title: 'Information We Collect',
    paras: [
      'When you sign up and fill in your profile, we collect your name, e-mail address, phone number, date of birth, gender and profile photos. What you write, send and set in the app is kept with your account.',
      'If you allow it, we collect your location to show you people nearby and local events. We also collect usage data to improve the app, and information about your device to find faults and for analytics.',
    ],
  },
  {
    n: 2,
    title: 'How We Use Your Information',
    paras: [
      'We use it to provide Lumora and to fit it to you: to match people, to show you profiles that matter to you, and to let you write to, call and meet each other.',
      'We also use it for trust and safety: to verify identities, to detect fraud and to enforce our community guidelines. Your trust score is worked out from your verifications, the feedback of others and how you behave on Lumora.',
    ],
  },
  {
    n: 3,
    title: 'Data Sharing and Storage',
    paras: [
      'We do not sell your personal data. Other people see your profile. Your messages are encrypted in transit and at rest. Calls go from device to device where that is possible, so that the other device can see your network address.',
      'Service providers work for us and are bound by contract to protect your data: for hosting, analytics, push notifications, text messages and identity verification. What you type into the search for GIFs or for an address goes to the service that answers it.',
    ],
  },
  {
    n: 4,
    title: 'Your Rights and Choices',
    paras: [
      'You can see, change and delete the data of your profile in the app. Under Account, in the settings, you can download a copy of your data and delete your account. Our support does both for you if you cannot.',
      'You decide about push notifications and who discovers you in the settings, and about your location in those of your phone. Without your location, only what depends on distance is limited.',
    ],
  },
]

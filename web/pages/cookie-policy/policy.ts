import type { PolicySection } from '#core/policies/section.ts'

/** In the order and by the names of the bar that asks about them. */
export const cookiePolicy: PolicySection[] = [
  {
    n: 1,
    title: 'Essential',
    paras: [
      'One cookie keeps you signed in. It goes to our servers only, and ends when you log out. Lumora does not work without it, so it cannot be disabled.',
      'Your browser also remembers for us what you have set and typed on this device, such as the theme and your answer about cookies.',
      'The services that check that you are human, or who you are, may set cookies of their own while they do so.',
    ],
  },
  {
    n: 2,
    title: 'Analytics',
    paras: [
      'These would help us understand how people navigate the platform. We set them only if you allow it.',
    ],
  },
  {
    n: 3,
    title: 'Marketing',
    paras: [
      'These would be used to deliver relevant ads. We set them only if you allow it, and we do not sell your data.',
    ],
  },
  {
    n: 4,
    title: 'Your choice',
    paras: [
      'We ask you once for each version of this policy. To be asked again, delete what your browser keeps for this site: that logs you out, too.',
    ],
  },
]

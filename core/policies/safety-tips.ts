/*
 * Keeps the safety advice, two hotlines and the helper that makes their numbers callable. The
 * advice has the same section shape as the legal texts, so whatever can show one of those can show
 * this too. The hotlines store their numbers with hyphens, as people read them, and `dial` turns
 * such a number into a link only when it is needed, so the two forms cannot drift apart.
 */
import type { PolicySection } from './section.ts'

/**
 * One shared array without parameters: a change made to it at run time is seen by every importer.
 * The terms lean on this text. Their section 1 makes the Safety Tips part of the agreement,
 * section 3 sends people here before they meet anybody, and section 19 names them as the safety
 * notice for New York. Rewording a tip therefore also changes something that the terms refer to.
 */
export const safetyTips: PolicySection[] = [
  {
    n: 1,
    title: 'Protect your personal information',
    paras: [
      'Keep your home address, workplace, bank details and daily routine to yourself until you know somebody well. Never share a password or a code that was sent to your phone.',
      'Write and call inside Lumora at first. You can always give out your number later.',
    ],
  },
  {
    n: 2,
    title: 'Meet in person safely',
    paras: [
      'Choose a busy public place for the first dates. Tell a friend whom you meet, where, and when you will be back.',
      'Travel there and home on your own, keep your phone charged, and keep an eye on your drink and your things.',
    ],
  },
  {
    n: 3,
    title: 'Trust your instincts',
    paras: [
      'If something feels wrong, it is reason enough to stop. You can end a chat, a call or a date at any time, and you owe nobody an explanation.',
    ],
  },
  {
    n: 4,
    title: 'Report and block',
    paras: [
      'Block anybody who makes you uncomfortable. Report whoever threatens, pressures or deceives you, or asks for money: that protects others too.',
    ],
  },
  {
    n: 5,
    title: 'Know romance scams',
    paras: [
      'Scammers build trust quickly, then need money for an emergency, a journey or an investment. Never send money, gift cards or cryptocurrency to somebody you have not met in person.',
      'Other red flags are excuses to avoid a video call, love declared within days, and stories that change.',
    ],
  },
]

/** Free and confidential, at any hour. */
export const hotlines = [
  { name: 'National Domestic Violence Hotline', phone: '1-800-799-7233', site: 'thehotline.org' },
  { name: 'National Sexual Assault Hotline', phone: '1-800-656-4673', site: 'rainn.org' },
]
/**
 * Turns '1-800-799-7233' into 'tel:+18007997233'. The plus sign marks an international number, so
 * `phone` has to begin with its country code, as the leading 1 does in both hotlines; a short
 * local number such as '911' would become 'tel:+911', which is another number. `replaceAll`
 * matters, since `replace` with a string would drop only the first hyphen. Nothing but hyphens is
 * removed: spaces and brackets would stay in the link, and a number that already starts with a
 * plus would get a second one.
 */
export const dial = (phone: string) => `tel:+${phone.replaceAll('-', '')}`

/*
 * Holds the wording about dating scams as plain data: descriptions of common schemes, and a list
 * of short warning signs. Nothing here computes or fetches, so a change of wording needs no change
 * of logic. The two lists are independent: no warning sign refers to a scheme by its id.
 */
import type { Point } from '#ui/point.ts'

/**
 * Each entry is a `Point` with an id of its own, such as 'romance' or 'crypto'. Keep the ids
 * distinct, so that an entry can be told from the others even when its title is reworded. The
 * annotation has the compiler check the entries here, where a misspelt field is easy to find, and
 * not at the place of use.
 */
export const scams: (Point & { id: string })[] = [
  {
    id: 'romance',
    icon: 'favorite',
    tone: 'red',
    title: 'Romance Scams',
    text: 'Over weeks or months somebody builds a bond with you, then invents a crisis that only your money can end. They say that they live abroad, serve in the military or work on an oil rig. There is never a video call, and always an excuse not to meet. Never send money, gift cards or cryptocurrency to somebody you have not met in person.',
  },
  {
    id: 'crypto',
    icon: 'currency_bitcoin',
    tone: 'amber',
    title: 'Investment & Crypto Scams',
    text: 'A match pushes a sure-fire investment, a crypto platform or a trading app, and shows you screenshots of large returns. They are fake, and money that you pay in cannot be taken out again. Real investments are not promoted through dating apps.',
  },
  {
    id: 'catfish',
    icon: 'person_off',
    tone: 'purple',
    title: 'Catfishing',
    text: 'Somebody uses stolen photos and an invented identity. Watch for photos like a model’s, no video calls, stories that do not fit and social media accounts that are brand new. Search for the pictures on the web, and have a live video call before you meet.',
  },
  {
    id: 'offplatform',
    icon: 'exit_to_app',
    tone: 'blue',
    title: 'Moving Off-Platform Too Fast',
    text: 'Scammers hurry you on to another messaging app or to text messages. There you lose what protects you on Lumora: messages that are watched for fraud, reports, and blocks that hold. Stay in the app until video calls and verification badges have shown you that the person is real.',
  },
  {
    id: 'emergency',
    icon: 'emergency',
    tone: 'orange',
    title: 'Emergency Money Requests',
    text: 'You have come to like each other, and suddenly there is an emergency: a hospital bill, a stranded relative, a frozen bank account. They promise to pay you back. In a real emergency nobody asks strangers from a dating app for money. It is always a scam.',
  },
]

/**
 * Bare strings without ids: the text itself is all that tells one from another, so don't repeat
 * one.
 */
export const redFlags = [
  'Refuses video calls, or always has technical trouble',
  'Asks for money, gift cards or cryptocurrency',
  'Pushes you to leave the platform at once',
  'Has photos that look too professional or do not match',
  'Claims to live abroad, serve in the military or work on an oil rig',
  'Declares love within days',
  'Tells stories that change when you ask for details',
  'Dodges direct questions about meeting',
]

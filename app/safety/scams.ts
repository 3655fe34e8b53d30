/*
 * Holds the wording about scams as plain data: five patterns, each with a title and an
 * explanation, and a separate list of warning signs. There is no logic here, and the texts are
 * finished English sentences or phrases without placeholders.
 */
import type { Point } from '#ui/point.ts'

/**
 * Each entry is a `Point` with an `id` added. The five ids differ, and a new entry needs one of
 * its own if ids are to tell entries apart.
 */
export const scams: (Point & { id: string })[] = [
  {
    id: 'romance',
    icon: 'favorite',
    tone: 'red',
    title: 'Romance scams',
    text: 'Over weeks or months somebody becomes very close to you. Then there is a crisis, such as an accident, a debt or a stuck journey, and only your money can help. The crisis is invented, and so is the person.',
  },
  {
    id: 'crypto',
    icon: 'paid',
    tone: 'amber',
    title: 'Investment and crypto scams',
    text: 'Your match tells you about easy profits and helps you to open an account. The first gains look real, but they are only numbers on a page. When you want your money back, there are fees, and then silence.',
  },
  {
    id: 'catfish',
    icon: 'person_off',
    tone: 'pink',
    title: 'Catfishing',
    text: 'Somebody uses stolen photos and a made-up life. Ask for a video call early, and look for the verification on the profile. Whoever is real will not mind.',
  },
  {
    id: 'offplatform',
    icon: 'logout',
    tone: 'blue',
    title: 'Leaving the app too fast',
    text: 'After a few messages you are urged to go on in another app. There nobody can see your reports or stop the scammer. Stay here until you have met.',
  },
  {
    id: 'emergency',
    icon: 'emergency',
    tone: 'orange',
    title: 'Sudden emergencies',
    text: 'A hospital bill, a lost wallet, a fine at the border: it is urgent, and it must stay a secret. Take your time, talk to a friend, and send nothing.',
  },
]

/**
 * These are bare strings without ids. Each is a phrase about the other person with the subject
 * left out, so a new one should read the same way.
 */
export const redFlags = [
  'Always has a reason not to make a video call',
  'Asks for money, gift cards or cryptocurrency',
  'Pushes you to leave the app',
  'Has photos that look too professional or do not match',
  'Claims to be overseas, in the military or on an oil rig',
  'Declares love within days',
  'Tells stories that fall apart when you ask for details',
  'Avoids questions about meeting',
]

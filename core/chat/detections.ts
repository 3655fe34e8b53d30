/*
 * Gives an alert the tone and the explanation that belong to its detection category. `detectionOf`
 * looks the category up in a fixed table and takes one general entry for whatever isn't in it, so
 * its caller has something to show in either case.
 */
import type { MessageSafetyAlert } from '../records/chat.ts'

interface Detection {
  tone: 'good' | 'warn' | 'bad'
  /** Why the backend looks for it. */
  explanation: string
}

/**
 * Keys must match the backend's categories letter for letter. 'general', which `readAlert` fills
 * in, has no entry here and so gets the general explanation.
 */
const detections: Record<string, Detection> = {
  contact_redirect: {
    tone: 'bad',
    explanation:
      "Romance scammers often pressure you to move off the platform because they can't be tracked or reported once you're elsewhere. If someone you've just met insists on another channel, that's a red flag.",
  },
  financial_request: {
    tone: 'warn',
    explanation:
      'Sending money to online connections is almost always a scam. Common tactics include fake emergencies, investment "opportunities," or gift card requests. If someone asks for money or crypto, stop the conversation and report them.',
  },
  personal_info_request: {
    tone: 'good',
    explanation:
      "Your phone number can be used to find your social media, location, and other personal data. Share it only when you're confident the person is genuine.",
  },
}
const other: Detection = {
  tone: 'warn',
  explanation:
    'Our AI monitors conversations for patterns associated with scams, catfishing, and harmful behavior. If something feels off, trust your gut. You can block and report any user at any time.',
}

/**
 * Only the table's own keys count: a plain lookup of "constructor" would find an inherited
 * function instead of a detection.
 */
export const detectionOf = ({
  detection_category,
}: Pick<MessageSafetyAlert, 'detection_category'>): Detection =>
  Object.hasOwn(detections, detection_category ?? '') ? detections[detection_category!]! : other

/*
 * Holds the privacy questions with their answers, and whether each is open. The list is reactive,
 * so changing `open` in place is enough for a template that shows it to follow.
 */
import { reactive } from 'vue'

/** All closed at first. */
export const faqs = reactive([
  {
    question: "Is my government ID stored on Lumora's servers?",
    answer:
      'No. Sumsub, an outside verification provider, checks your ID and sends back only whether you passed. Where the photo of your ID passes through our servers on its way there, it is not kept.',
    open: false,
  },
  {
    question: 'What happens when I delete my account?',
    answer:
      'All your personal data is deleted for good within 30 days: your profile, photos, messages and preferences. The verification records that Sumsub holds follow its own retention policy.',
    open: false,
  },
  {
    question: 'Is my data shared with other users?',
    answer:
      'Only what you choose to show on your profile. Your e-mail address, your phone number, the details of your ID check and your private messages are never shown to other users. Messages are encrypted in transit and at rest, but not end to end, so that our scam detection can check them and reports can be acted on.',
    open: false,
  },
])

/**
 * Each question turns on its own: opening one leaves the others as they are. An index outside the
 * list finds no entry and changes nothing.
 */
export function toggleFaq(index: number) {
  const faq = faqs[index]
  if (faq) faq.open = !faq.open
}

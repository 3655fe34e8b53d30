/*
 * Describes the four verification steps and decides from their state what a person sees of them
 * and where they are sent. `markOf` marks one step at a time, `nextCheck` picks a screen and
 * `adviceFor` a text with a button. All three only read the steps, but each has its own rule for
 * what is open, so a change to one doesn't carry over to the others.
 */
import type { RouteLocationRaw } from 'vue-router'
import type { StepKey, Steps } from './record.ts'

export interface VerificationStep {
  key: StepKey
  label: string
  shortLabel: string
  icon: string
  points: number
  screen: RouteLocationRaw
}

/**
 * Shared by the table, `nextCheck` and `adviceFor`, so that all lead to the same screen.
 */
const phone = '/verify/phone-binding?from=trust-center'

/**
 * The order counts: `markOf` makes the first open step the active one.
 */
export const verificationSteps: VerificationStep[] = [
  {
    key: 'email',
    label: 'Email Verified',
    shortLabel: 'Email',
    icon: 'mail',
    points: 5,
    screen: { name: 'verify-email', query: { returnTo: '/trust-center' } },
  },
  { key: 'phone', label: 'Phone Number', shortLabel: 'Phone', icon: 'call', points: 5, screen: phone },
  {
    key: 'liveness',
    label: 'Liveness Check',
    shortLabel: 'Selfie',
    icon: 'face',
    points: 10,
    screen: '/liveness',
  },
  {
    key: 'gov_id',
    label: 'Government ID',
    shortLabel: 'Identity',
    icon: 'badge',
    points: 15,
    screen: '/verify-id',
  },
]
/**
 * The `!` holds as long as every `StepKey` has a row in the table.
 */
const screenOf = (key: StepKey) => verificationSteps.find(step => step.key === key)!.screen

/** Which check brings the most now, leaving the e-mail address aside. */
export function nextCheck(steps: Steps): RouteLocationRaw {
  // The phone comes first even if later steps are open.
  if (!steps.phone.verified) return phone
  // A step under review is passed over: with liveness pending and the ID untouched, the ID is
  // next.
  const open = (['liveness', 'gov_id'] as const).find(key => !steps[key].verified && !steps[key].pending)
  // With nothing left to do, the phone's screen is the fallback.
  return open ? screenOf(open) : phone
}

export type StepMark = 'completed' | 'pending' | 'active' | 'not_started'
/**
 * At most one step is active. With a verified email and nothing else, the phone is `active` and
 * the other two are `not_started`.
 */
export function markOf(steps: Steps, key: StepKey): StepMark {
  const { verified, pending } = steps[key]
  if (verified) return 'completed'
  if (pending) return 'pending'
  const first = verificationSteps.find(step => !steps[step.key].verified && !steps[step.key].pending)
  return first?.key === key ? 'active' : 'not_started'
}

export interface Advice {
  text: string
  /**
   * Missing when no check is left to do.
   */
  button?: { icon: string; label: string; screen: RouteLocationRaw }
}

/** A word for somebody who begins: what to do next. */
export function adviceFor(score: number, steps: Steps): Advice {
  // Renamed to `number`, because `phone` is the address of the screen here.
  const { email, phone: number, liveness, gov_id } = steps
  let advice: Advice
  // The first condition that fits wins, so the ID is mentioned only after phone and liveness are
  // verified.
  if (!number.verified)
    advice = {
      text: 'Verify your phone number to earn 5 trust points. It takes less than a minute.',
      button: { icon: 'call', label: 'Verify Phone', screen: phone },
    }
  else if (!liveness.verified)
    advice = {
      text: 'Great progress! Complete a quick liveness check to prove you are real and earn 10 more points.',
      button: { icon: 'face', label: 'Complete Liveness Check', screen: '/liveness' },
    }
  else if (!gov_id.verified && !gov_id.pending)
    advice = {
      text: 'Almost there! Upload a government ID for the biggest trust boost: 15 points.',
      button: { icon: 'badge', label: 'Upload Government ID', screen: '/verify-id' },
    }
  else
    advice = {
      text: 'You have completed all verifications. Keep going on dates and being active to grow your score naturally.',
    }
  if (score !== 0 || email.verified) return advice
  // `text` has to follow the spread to replace the one in `advice`; the button, if there is one,
  // stays.
  return {
    ...advice,
    text: 'Everyone starts at 0. Complete verifications, go on dates, and be an active member to build your score. Verifying your phone is the fastest way to start.',
  }
}

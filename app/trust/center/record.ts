/*
 * Keeps what is known of the four verification steps and merges two sources into it. `addBadges`
 * can only add a verification, whereas `readStatus` replaces them all, so it has to run last for
 * its word to count. Both return new records and leave the given one alone.
 */
import { asFields, asText, type Fields } from '#core/trust/own-score.ts'

export type StepKey = 'email' | 'phone' | 'liveness' | 'gov_id'
export interface StepState {
  verified: boolean
  pending: boolean
  rejectionReason: string | null
}
export type Steps = Record<StepKey, StepState>

/**
 * Verified rules out pending, whatever the source says. The rejection reason stays even on a
 * verified step.
 */
const step = (verified = false, pending = false, rejectionReason: string | null = null): StepState => ({
  verified,
  pending: pending && !verified,
  rejectionReason,
})
export const newSteps = (): Steps => ({ email: step(), phone: step(), liveness: step(), gov_id: step() })

/** What the score record says of the steps adds to what is known. */
export function addBadges(steps: Steps, badges: Fields): Steps {
  // A badge must be exactly `true`, and its absence takes nothing away.
  const known = (key: StepKey) => steps[key].verified || badges[key] === true
  const reviewed = (key: StepKey) =>
    step(known(key), badges[`${key}_pending`] === true, steps[key].rejectionReason)
  return {
    email: step(known('email')),
    phone: step(known('phone')),
    liveness: reviewed('liveness'),
    gov_id: reviewed('gov_id'),
  }
}

/** The status record has the last word on the steps. It comes in two forms. */
export function readStatus(steps: Steps, reply: unknown): Steps {
  const given = asFields(reply)
  // The presence of `verifications` decides between the forms.
  if (!given.verifications) {
    // No reason is read from this form, so the earlier one is carried over.
    const reviewed = (key: 'liveness' | 'gov_id') =>
      step(!!given[`${key}_verified`], !!given[`${key}_pending`], steps[key].rejectionReason)
    return {
      email: step(!!given.email_verified),
      phone: step(!!given.phone_verified),
      liveness: reviewed('liveness'),
      gov_id: reviewed('gov_id'),
    }
  }
  const verifications = asFields(given.verifications)
  // Here the reason comes from the reply and replaces the earlier one.
  const read = (key: StepKey) => {
    const { completed, pending, rejection_reason } = asFields(verifications[key])
    return step(!!completed, !!pending, asText(rejection_reason))
  }
  return { email: read('email'), phone: read('phone'), liveness: read('liveness'), gov_id: read('gov_id') }
}

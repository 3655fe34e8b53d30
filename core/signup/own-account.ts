import { isUnclear } from '../errors/unclear.ts'
import { registrationTabKeys } from '../storage/registration.ts'

const { unanswered } = registrationTabKeys

/**
 * Registers somebody. Where an earlier answer got lost, their address counts as taken: they are signed in then, if the
 * account is theirs, which their password tells. Gives null for one that waits for its address to be confirmed.
 *
 * Refusals carry the backend's `status` and `detail`. `signIn` gives nothing when the password isn't all that it takes.
 */
export async function openAccount<Opened>(
  email: string,
  register: () => Promise<Opened>,
  signIn: () => Promise<Opened | undefined>,
): Promise<Opened | null> {
  const mayBeTheirs = sessionStorage.getItem(unanswered) === email
  // Whoever waits too long loads the page anew, or goes back.
  sessionStorage.setItem(unanswered, email)
  try {
    return await register()
  } catch (error) {
    if (!mayBeTheirs && !isUnclear(error)) sessionStorage.removeItem(unanswered)
    const isTaken = Object(error).status === 409
    const own = isTaken && mayBeTheirs ? await signIn().catch(unconfirmed) : undefined
    if (own === undefined) throw error
    return own
  }
}

/** What a refused sign-in tells of the account: null when it is theirs, but not confirmed yet. */
function unconfirmed(refusal: unknown): null | undefined {
  const { status, detail } = Object(refusal)
  // Without an answer, the next try finds out.
  if (!status || isUnclear(refusal)) throw refusal
  return (Object(detail).error ?? detail) === 'email_not_verified' ? null : undefined
}

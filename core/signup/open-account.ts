import { isUnclear } from '../errors/unclear.ts'

/** The address whose registration was left without an answer: its account may be there all the same. */
let unanswered = ''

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
  try {
    return await register()
  } catch (error) {
    if (isUnclear(error)) unanswered = email
    const isTaken = Object(error).status === 409
    const own = isTaken && unanswered === email ? await signIn().catch(unconfirmed) : undefined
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

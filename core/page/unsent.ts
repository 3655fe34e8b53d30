/*
 * Tells whether signing out would lose something that this person has written or chosen on the
 * device, and words the warning for it. The person is known only from the stored access token, so
 * ask while that is still there.
 */
import { userIdOf } from '../session/claims.ts'
import { sessionKeys } from '../storage/session.ts'
import { partyDrafts, partyFiles } from './forget-unsent.ts'
import { unsentMessages } from './unsent-messages.ts'

async function hasUnsent(person: number): Promise<boolean> {
  if (partyDrafts(person).length || (await unsentMessages(person).hasAny())) return true
  // One list per store comes back; flattened, empty ones count for nothing.
  return (await Promise.all(partyFiles(person).map(files => files.all()))).flat().length > 0
}

/** For the question before signing out. Empty when everything has gone out. */
export const unsentWarning = async (): Promise<string> =>
  (await hasUnsent(Number(userIdOf(localStorage.getItem(sessionKeys.accessToken)))))
    ? 'Messages, photos and parties that haven’t been sent yet will be lost.'
    : ''

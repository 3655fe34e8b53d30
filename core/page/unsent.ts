import { userIdOf } from '../session/claims.ts'
import { LEFT_LIVE_DRAFT } from '../storage/live.ts'
import { PARTY_ANNOUNCEMENT, PARTY_DRAFT, SITE_PARTY_DRAFT } from '../storage/parties.ts'
import { PARTY_FILES_DATABASE, PHOTO_DATABASE } from '../storage/photos.ts'
import { sessionKeys } from '../storage/session.ts'
import { fileStore } from './file-store.ts'
import { unsentMessages } from './unsent-messages.ts'

// What somebody has written or chosen on this device and the service hasn't got. It waits for them when their session
// merely ends; whoever signs out by hand takes it along.

const partyDrafts = (person: number) =>
  Object.keys(localStorage).filter(key =>
    [PARTY_DRAFT, SITE_PARTY_DRAFT, PARTY_ANNOUNCEMENT].some(begin => key.startsWith(`${begin}${person}:`)),
  )
const partyFiles = (person: number) =>
  [PHOTO_DATABASE, PARTY_FILES_DATABASE].map(name => fileStore(name + person))

/** Leaves nothing of it on a device that others may use. */
export function forgetUnsent(person: number) {
  unsentMessages(person).forget()
  for (const key of [...partyDrafts(person), LEFT_LIVE_DRAFT + person]) localStorage.removeItem(key)
  for (const files of partyFiles(person)) files.forgetAll()
}

async function hasUnsent(person: number): Promise<boolean> {
  if (partyDrafts(person).length || (await unsentMessages(person).hasAny())) return true
  return (await Promise.all(partyFiles(person).map(files => files.all()))).flat().length > 0
}

/** For the question before signing out. Empty when everything has gone out. */
export const unsentWarning = async (): Promise<string> =>
  (await hasUnsent(Number(userIdOf(localStorage.getItem(sessionKeys.accessToken)))))
    ? 'Messages, photos and parties that haven’t been sent yet will be lost.'
    : ''

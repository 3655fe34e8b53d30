import { LEFT_LIVE_DRAFT } from '../storage/live.ts'
import { PARTY_ANNOUNCEMENT, PARTY_DRAFT, SITE_PARTY_DRAFT } from '../storage/parties.ts'
import { PARTY_FILES_DATABASE, PHOTO_DATABASE } from '../storage/photos.ts'
import { fileStore } from './file-store.ts'
import { forgetMessages } from './unsent-entries.ts'

// What somebody has written or chosen on this device and the service hasn't got. It waits for them when their session
// merely ends; whoever signs out by hand takes it along.

export const partyDrafts = (person: number) =>
  Object.keys(localStorage).filter(key =>
    [PARTY_DRAFT, SITE_PARTY_DRAFT, PARTY_ANNOUNCEMENT].some(begin => key.startsWith(`${begin}${person}:`)),
  )
export const partyFiles = (person: number) =>
  [PHOTO_DATABASE, PARTY_FILES_DATABASE].map(name => fileStore(name + person))

/** Leaves nothing of it on a device that others may use. */
export function forgetUnsent(person: number) {
  forgetMessages(person)
  for (const key of [...partyDrafts(person), LEFT_LIVE_DRAFT + person]) localStorage.removeItem(key)
  for (const files of partyFiles(person)) files.forgetAll()
}

import type { OwnProfile } from '#core/records/profile.ts'
import { initials } from '#core/text/initials.ts'
import { storedToken } from '#web/session/tokens.ts'
import { fetchOwnProfile } from '../api.ts'
import { face, fillFace } from './faces.ts'

/** Milliseconds; a face that comes later isn't missed. */
const LIMIT = 8000
let profile: Promise<OwnProfile | undefined> | undefined

/** Nothing for visitors and without an answer: a game never ends a session. */
async function fetchProfile(): Promise<OwnProfile | undefined> {
  const token = storedToken()
  if (!token) return
  try {
    const reply = await fetchOwnProfile(token, LIMIT)
    if (reply.ok) return await reply.json()
  } catch {}
}

/** The player's own face: the Y of "You" until it is known whose it is, and for visitors. */
export function ownFace(): HTMLElement {
  const circle = face('Y')
  profile ??= fetchProfile()
  void profile.then(
    known => known && fillFace(circle, initials(known.nick_name) || 'Y', known.primary_photo_url ?? ''),
  )
  return circle
}

import type { OwnProfile } from '#core/records/profile.ts'
import { storedToken } from '#web/session/tokens.ts'
import { fetchOwnProfile } from '../api.ts'
import { face, fillFace } from './faces.ts'

/** Milliseconds; a face that comes later isn't missed. */
const LIMIT = 8000
let photo: Promise<string> | undefined

/** Empty for visitors and without an answer: a game never ends a session. */
async function fetchPhoto(): Promise<string> {
  const token = storedToken()
  if (!token) return ''
  try {
    const reply = await fetchOwnProfile(token, LIMIT)
    return reply.ok ? (((await reply.json()) as OwnProfile).primary_photo_url ?? '') : ''
  } catch {
    return ''
  }
}

/** The player's own face: a letter until the photo is there, and for visitors. */
export function ownFace(letter = 'Y'): HTMLElement {
  const circle = face(letter)
  photo ??= fetchPhoto()
  void photo.then(url => url && fillFace(circle, letter, url))
  return circle
}

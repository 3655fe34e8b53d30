/*
 * Keeps the photos that guests and hosts share. Listing, adding and removing all enter through
 * `galleryOf`, which finds the party and checks who asks and when. The entry lives in the party,
 * its file in the world's store, and both are added and removed together.
 */
import type { PartyPhoto } from '#core/records/parties.ts'
import { refuse } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { hasBegun, isInside, type KeptParty, partyOf } from './kept.ts'
import { dropFile, keepFile } from './pictures.ts'

const LONGEST_CAPTION = 200

/**
 * Refuses in a fixed order: 404 for an unknown party, 403 for outsiders, 409 before the start.
 */
function galleryOf(world: World, me: Person, id: unknown): KeptParty {
  const party = partyOf(world, me, id)
  if (!isInside(party, me)) throw refuse(403, 'The gallery is for the guests of this party.')
  if (!hasBegun(world, party)) throw refuse(409, 'The gallery opens when the party begins.')
  return party
}

export const photosOf = (world: World, me: Person, id: unknown): PartyPhoto[] =>
  galleryOf(world, me, id).gallery

export function addPhoto(world: World, me: Person, id: unknown, file: File, caption?: string) {
  const party = galleryOf(world, me, id)
  // Stands before `keepFile`, so that a refused caption leaves no file behind. Spaces at the ends
  // still count here.
  if ((caption?.length ?? 0) > LONGEST_CAPTION) throw refuse(422, 'The caption is too long.')
  const photo: PartyPhoto = {
    gallery_id: world.newId(),
    media_url: keepFile(world, file),
    caption: caption?.trim() || null,
    is_host_photo: party.host === me,
    uploader_id: me.user_id,
    uploader_nickname: me.profile.nick_name,
  }
  party.gallery.push(photo)
  return { success: true, ...photo }
}

/** The host may remove every photo, a guest their own. */
export function removePhoto(world: World, me: Person, id: unknown, photoId: unknown) {
  const party = galleryOf(world, me, id)
  const photo = party.gallery.find(({ gallery_id }) => gallery_id === Number(photoId))
  if (!photo) throw refuse(404, 'This photo is no longer there.')
  if (party.host !== me && photo.uploader_id !== me.user_id)
    throw refuse(403, 'You can remove your own photos only.')
  // The entry goes first, so that nothing in the gallery leads to a dropped file.
  party.gallery = party.gallery.filter(other => other !== photo)
  dropFile(world, photo.media_url)
}

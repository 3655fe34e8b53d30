/*
 * Changes the pictures and videos of a party on behalf of its host. Adding and removing both look
 * the party up first, then pass the whole new list to one helper, which replaces party.media with
 * copies whose main-picture flags are worked out afresh.
 */
import type { PartyMedia } from '#core/records/parties.ts'
import { refuse } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { hostedBy, type KeptParty } from './kept.ts'
import { dropFile, keepFile } from './pictures.ts'

/** One picture is the main one: the given one, else the one that was, else the first. */
function keep(party: KeptParty, media: PartyMedia[], main?: PartyMedia) {
  const pictures = media.filter(({ media_type }) => media_type === 'image')
  const primary = main ?? pictures.find(({ is_primary }) => is_primary) ?? pictures[0]
  // The comparison is by identity, so a main picture passed in must be an element of the list.
  // Without pictures, no entry is flagged.
  party.media = media.map(each => ({ ...each, is_primary: each === primary }))
}

export function addMedia(
  world: World,
  me: Person,
  id: unknown,
  sent: { file: File; media_type: string; is_primary?: string | undefined },
) {
  const party = hostedBy(world, me, id)
  const media_type = sent.media_type === 'video' ? 'video' : 'image'
  const media_url = keepFile(world, sent.file, media_type)
  const added: PartyMedia = { media_id: world.newId(), media_url, media_type, is_primary: false }
  keep(
    party,
    [...party.media, added],
    sent.is_primary === 'true' && media_type === 'image' ? added : undefined,
  )
  // The list now holds copies, so the last one is returned for its final flag: a party's first
  // picture becomes the main one unasked.
  return party.media.at(-1)
}

export function removeMedia(world: World, me: Person, id: unknown, mediaId: unknown) {
  const party = hostedBy(world, me, id)
  const gone = party.media.find(({ media_id }) => media_id === Number(mediaId))
  if (!gone) throw refuse(404, 'This photo is no longer there.')
  keep(
    party,
    party.media.filter(each => each !== gone),
  )
  dropFile(world, gone.media_url)
}

/*
 * Lists the stories of a party and adds new ones from guests who are checked in. That check comes
 * before the file is kept, and a file that keepFile refuses leaves the list of stories as it was.
 */
import type { PartyStory } from '#core/records/parties.ts'
import { refuse } from '../../kit.ts'
import type { Person, World } from '../../world.ts'
import { partyOf } from './kept.ts'
import { keepFile } from './pictures.ts'

export const storiesOf = (world: World, me: Person, id: unknown): PartyStory[] =>
  partyOf(world, me, id).stories

export function tellStory(world: World, me: Person, id: unknown, file: File): PartyStory {
  const party = partyOf(world, me, id)
  if (!party.checkedIn.has(me)) throw refuse(403, 'You must be checked in to post a story')
  const story: PartyStory = {
    media_id: world.newId(),
    media_url: keepFile(world, file),
    uploader_nickname: me.profile.nick_name,
    created_at: new Date(world.now()).toISOString(),
  }
  party.stories.push(story)
  return story
}

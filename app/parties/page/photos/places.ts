import { shortText } from '#core/errors/short-text.ts'
import { failureText } from '#core/errors/unclear.ts'
import * as api from '#core/parties/api.ts'
import { useProfile } from '../../../session/useProfile.ts'
import { whoIsHere } from '../../../session/who-is-here.ts'
import * as own from '../../own-parties.ts'

export interface Place {
  /** Of the picture, 0 to 100. */
  quality: number
  /** Said when no photo comes back from the phone; where there is none, nothing is said. */
  unpicked?: string
  sent: string
  /** Why it wasn't taken. */
  refusal: (error: unknown) => string
  /** Which of the person's photos are there. Nothing where the service doesn't say. */
  own: (party: number) => Promise<number[] | undefined>
  /** What it shows in. */
  shows: (party: number) => { expire: () => void }
  send: (party: number, file: File, there: number[] | undefined, isMain?: boolean) => Promise<unknown>
}

const UNPICKED = 'Could not pick photo'

/** Where a photo for a party can go. */
export const places = {
  story: {
    quality: 80,
    unpicked: UNPICKED,
    sent: 'Story shared!',
    refusal: error => failureText(error, 'Failed to upload story'),
    async own(party) {
      const me = await useProfile().loadProfile()
      const stories = await api.fetchStories(party)
      // Nobody's stories taken for none would make every later one look new.
      if (!me) return undefined
      return stories.filter(story => story.uploader_nickname === me.nick_name).map(story => story.media_id)
    },
    shows: own.storiesOf,
    send: own.tellStory,
  },
  gallery: {
    quality: 85,
    sent: 'Photo added!',
    refusal: error => shortText(Object(error).detail, 'Upload failed'),
    async own(party) {
      const me = String(whoIsHere())
      const photos = await api.fetchGallery(party)
      return photos.filter(photo => String(photo.uploader_id) === me).map(photo => photo.gallery_id)
    },
    shows: own.galleryOf,
    send: (party, file) => own.addToGallery(party, file),
  },
  /** The party's own pictures, for its host. The first one becomes the main picture. */
  media: {
    quality: 85,
    unpicked: UNPICKED,
    sent: 'Photo uploaded',
    refusal: () => 'Failed to upload photo',
    own: async party => (await api.fetchParty(party))?.media?.map(picture => picture.media_id),
    shows: own.partyOf,
    send: (party, file, there, isMain) => own.addPicture(party, file, 'image', isMain || there?.length === 0),
  },
} satisfies Record<string, Place>

export type PhotoPlace = keyof typeof places

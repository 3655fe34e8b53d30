import type { OwnProfile, ProfilePhoto } from '#core/records/profile.ts'
import { refuse, routes, slot } from '../kit.ts'
import { portrait } from '../portraits/index.ts'
import { sentFile } from '../sent-file.ts'

const MOST = 6

/** Pictures that people sent, by their number. */
const filesOf = slot(() => new Map<number, File>())

/** Portraits look the same in every world, so they are drawn once. */
const drawn = new Map<string, string>()

/** One photo is the primary one: the given one, else the one that was, else the first. */
function keep(
  profile: OwnProfile,
  photos: ProfilePhoto[],
  primary = photos.find(photo => photo.is_primary) ?? photos[0],
) {
  for (const photo of photos) photo.is_primary = photo === primary
  profile.photos = photos
  profile.primary_photo_url = primary?.photo_url ?? null
}

function ownPhoto({ photos = [] }: OwnProfile, id?: string): ProfilePhoto {
  const photo = photos.find(photo => String(photo.id) === id)
  if (!photo) throw refuse(404, 'This photo is no longer there.')
  return photo
}

export default routes(on => {
  on.get('/api/profile/photos/me', ({ me }) => ({ photos: me.profile.photos }))

  on.post(
    '/api/profile/photos/me',
    { photo: 'file', is_primary: 'text?' },
    ({ world, me: { profile, profile_secure_id }, body }) => {
      const photos = profile.photos ?? []
      if (!body.photo.type.startsWith('image/')) throw refuse(400, 'This is not a picture.')
      if (photos.length >= MOST) throw refuse(400, `You can have up to ${MOST} photos.`)
      const id = world.newId()
      filesOf(world).set(id, body.photo)
      const photo: ProfilePhoto = {
        id,
        photo_url: `/photos/${profile_secure_id}/${id}`,
        is_primary: false,
      }
      keep(profile, [...photos, photo], body.is_primary === 'true' ? photo : undefined)
      return photo
    },
  )

  on.put('/api/profile/photos/:id/primary', {}, ({ me: { profile }, params }) => {
    keep(profile, profile.photos ?? [], ownPhoto(profile, params.id))
  })

  on.delete('/api/profile/photos/:id', ({ world, me: { profile }, params }) => {
    const gone = ownPhoto(profile, params.id)
    keep(
      profile,
      (profile.photos ?? []).filter(photo => photo !== gone),
    )
    filesOf(world).delete(gone.id!)
  })

  // Pictures need no session: an <img> cannot send one.
  on.get(
    '/photos/:person/:file',
    ({ world, params }) => {
      const [, number, frame] = params.file?.match(/^(\d+)(-card)?\.svg$/) ?? []
      const person = world.find({ profile_secure_id: params.person })
      if (number && person) {
        const name = `${person.user_id} ${params.file}`
        const picture = drawn.get(name) ?? portrait(person.sitter, Number(number), frame ? 'card' : 'photo')
        drawn.set(name, picture)
        return new Response(picture, {
          headers: { 'content-type': 'image/svg+xml', 'cache-control': 'public, max-age=86400' },
        })
      }
      // The numbers follow each other: only with its owner's id is one found, and only as long as they show it.
      const address = `/photos/${params.person}/${params.file}`
      const isShown = person?.profile.photos?.some(({ photo_url }) => photo_url === address)
      const file = isShown && filesOf(world).get(Number(params.file))
      if (!file) throw refuse(404, 'No such photo')
      return sentFile(file, file.type)
    },
    { open: true },
  )
})

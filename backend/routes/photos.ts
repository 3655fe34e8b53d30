import type { ProfilePhoto } from '#core/records/profile.ts'
import { refuse, routes, slot } from '../kit.ts'
import { portrait } from '../portraits/index.ts'

const MOST = 6

/** Pictures that people sent, by their number. */
const filesOf = slot(() => new Map<number, File>())

/** Portraits look the same in every world, so they are drawn once. */
const drawn = new Map<string, string>()

export default routes(on => {
  on.get('/api/profile/photos/me', ({ me }) => ({ photos: me.profile.photos }))

  on.post(
    '/api/profile/photos/me',
    { photo: 'file', is_primary: 'text' },
    ({ world, me: { profile, profile_secure_id }, body }) => {
      const photos = profile.photos ?? []
      if (!body.photo.type.startsWith('image/')) throw refuse(400, 'This is not a picture.')
      if (photos.length >= MOST) throw refuse(400, `You can have up to ${MOST} photos.`)
      const id = world.newId()
      filesOf(world).set(id, body.photo)
      const is_primary = body.is_primary === 'true' || !photos.length
      const photo: ProfilePhoto = { id, photo_url: `/photos/${profile_secure_id}/${id}`, is_primary }
      if (is_primary) {
        for (const other of photos) other.is_primary = false
        profile.primary_photo_url = photo.photo_url
      }
      profile.photos = [...photos, photo]
      return photo
    },
  )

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
      const file = filesOf(world).get(Number(params.file))
      if (!file) throw refuse(404, 'No such photo')
      return new Response(file, { headers: { 'content-type': file.type } })
    },
    { open: true },
  )
})

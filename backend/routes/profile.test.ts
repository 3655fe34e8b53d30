/*
 * Exercises the profile routes through a whole backend: photos, interests and the explorer visual.
 * Each test starts a backend of its own and signs one person in, then checks what later requests
 * show rather than the stored records.
 */
import { expect, test } from 'vitest'
import type { ProfilePhoto } from '#core/records/profile.ts'
import { newBackend } from '../testing.ts'

/**
 * Both helpers act as the same person: ask for ordinary calls, send for uploads, which need a form
 * and so build their request by hand.
 */
async function signedIn(nickname: string) {
  const { backend, ask, tokenOf } = await newBackend()
  const as = await tokenOf(nickname)
  return {
    ask: (method: string, path: string, body?: unknown) => ask(method, path, body, { as }),
    /** Sends a file in a form. */
    send: async (path: string, name: string, type = 'image/png') => {
      const body = new FormData()
      body.set(name, new File(['x'], 'me.png', { type }))
      // Only the text "true" makes a new photo primary, so these uploads leave the choice to the
      // route.
      if (name === 'photo') body.set('is_primary', 'false')
      const headers = { authorization: `Bearer ${as}` }
      const reply = await backend.fetch(
        new Request(`http://site.localhost${path}`, { method: 'POST', headers, body }),
      )
      return { status: reply.status, body: await reply.json() }
    },
  }
}

test('one photo is always the primary one, and six are the most', async () => {
  const { ask, send } = await signedIn('nina')
  const photosPath = '/api/profile/photos/me'
  // Checks on each call that exactly one photo is flagged and that the profile names the same
  // address, or that none is flagged when there are no photos.
  const primary = async () => {
    const { photos } = (await ask('GET', photosPath)).body as { photos: ProfilePhoto[] }
    const { primary_photo_url } = (await ask('GET', '/api/profile/me')).body
    const chosen = photos.filter(photo => photo.is_primary)
    expect(chosen.map(({ photo_url }) => photo_url)).toEqual(photos.length ? [primary_photo_url] : [])
    return chosen[0]?.id
  }
  const ids: number[] = []
  for (let n = 0; n < 6; n++) ids.push((await send(photosPath, 'photo')).body.id)
  expect((await send(photosPath, 'photo')).status).toBe(400)
  // Nobody asked for a primary photo, so the first one became it and the five later uploads left
  // it alone.
  expect(await primary()).toBe(ids[0])

  await ask('PUT', `/api/profile/photos/${ids[3]}/primary`)
  expect(await primary()).toBe(ids[3])
  // With the primary photo gone no flag is left, and the first of the remaining photos takes over.
  await ask('DELETE', `/api/profile/photos/${ids[3]}`)
  expect(await primary()).toBe(ids[0])
  expect((await ask('DELETE', `/api/profile/photos/${ids[3]}`)).status).toBe(404)
  // The fourth id is already gone; its 404 is not looked at here.
  for (const id of ids) await ask('DELETE', `/api/profile/photos/${id}`)
  expect(await primary()).toBeUndefined()
  expect((await ask('GET', '/api/profile/me')).body.primary_photo_url).toBeNull()
})

test('a photo is found by its whole address only, and as long as its owner shows it', async () => {
  const { ask, send } = await signedIn('nina')
  const { id, photo_url } = (await send('/api/profile/photos/me', 'photo')).body
  const load = async (address: string) => (await ask('GET', address)).status
  // The number alone is not enough: under "x" no owner is found, though the file exists.
  expect([await load(photo_url), await load(`/photos/x/${id}`)]).toEqual([200, 404])
  await ask('DELETE', `/api/profile/photos/${id}`)
  expect(await load(photo_url)).toBe(404)
})

test('lists of interests that a client leaves out stay', async () => {
  const { ask } = await signedIn('ana')
  const path = '/api/profile/interests/me'
  const lists = {
    interests: ['Art'],
    hobbies: ['Chess'],
    music_genres: [],
    movie_genres: [],
    sports: ['Judo'],
  }
  await ask('PUT', path, lists)
  // Only interests is sent, so hobbies and sports must survive from the first request.
  await ask('PUT', path, { interests: ['Art', 'Wine'] })
  expect((await ask('GET', path)).body).toMatchObject({ ...lists, interests: ['Art', 'Wine'] })
  expect((await ask('GET', '/api/profile/me')).body.interests).toEqual(['Art', 'Wine'])
})

test('a visual is one of those on offer or a picture of one’s own, and can be loaded', async () => {
  const { ask, send } = await signedIn('ana')
  const path = '/api/profile/explorer-video'
  // Samples without a video must come back with null in its place, and only those with one have a
  // video to load.
  for (const { video_url, thumbnail_url } of (await ask('GET', '/api/profile/media-samples')).body) {
    const chosen = { explorer_video_url: video_url ?? null, explorer_video_thumbnail_url: thumbnail_url }
    expect((await ask('POST', path, { video_url, thumbnail_url })).body).toEqual(chosen)
    expect((await ask('GET', thumbnail_url)).status).toBe(200)
    if (video_url) expect((await ask('GET', video_url)).headers.get('content-type')).toBe('video/webm')
  }
  // Neither on offer nor uploaded by this person, so it is refused.
  const stranger = { thumbnail_url: 'https://elsewhere.example/a.gif' }
  expect((await ask('POST', path, stranger)).status).toBe(400)

  const own = (await send('/api/profile/explorer-cover', 'cover')).body
  // A picture of one's own replaces the video as well as the thumbnail.
  expect(own.explorer_video_url).toBeNull()
  expect((await ask('GET', own.explorer_video_thumbnail_url)).headers.get('content-type')).toBe('image/png')
  // Removing the visual must also stop its picture from being served.
  await ask('DELETE', path)
  expect((await ask('GET', own.explorer_video_thumbnail_url)).status).toBe(404)
  expect((await ask('GET', '/api/profile/me')).body.explorer_video_thumbnail_url).toBeNull()
})

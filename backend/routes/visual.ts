/*
 * Lets a person pick what their profile shows, either a sample on offer or a picture they send,
 * and serves the clips and covers behind those addresses. Each change goes through show, which
 * writes both addresses into the profile together. Sent files stay in memory, looked up by world;
 * picking a sample or deleting the visual also drops the sent file, so its address stops
 * answering.
 */
import { randomUUID } from 'node:crypto'
import { serveStatic } from '@hono/node-server/serve-static'
import type { DiscoveryVisual } from '#core/records/profile.ts'
import { refuse, routes, slot } from '../kit.ts'
import { picker } from '../portraits/looks.ts'
import { type SettingName, settings } from '../portraits/settings.ts'
import { Backdrop } from '../portraits/soft.ts'
import { sentFile } from '../sent-file.ts'
import { samples } from '../service/visuals.ts'
import type { Person } from '../world.ts'

/** Covers that people sent: one each, since a new one takes the place of the last. */
const coversOf = slot(() => new Map<Person, { name: string; file: File }>())

/**
 * The whole request path is appended to the root, so /static/visuals/a.mp4 is read from
 * backend/static/visuals/a.mp4.
 */
const clips = serveStatic({ root: 'backend' })
/**
 * Shared by all worlds and kept through a reset. That works because a drawing depends on nothing
 * but its name.
 */
const drawn = new Map<SettingName, string>()

function draw(name: SettingName): string {
  const backdrop = new Backdrop()
  settings[name](backdrop, picker(name.length))
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 800" width="600" height="800">${backdrop.image()}</svg>`
}

function show({ profile }: Person, video: string | null, still: string | null): DiscoveryVisual {
  const visual = { explorer_video_url: video, explorer_video_thumbnail_url: still }
  Object.assign(profile, visual)
  return visual
}

export default routes(on => {
  on.get('/api/profile/media-samples', () => samples, { open: true })

  on.post(
    '/api/profile/explorer-video',
    { video_url: 'text?', thumbnail_url: 'text?' },
    ({ world, me, body }) => {
      // A field left out counts as null, and so does a sample's missing video_url below. Sending a
      // thumbnail alone therefore matches just a sample that has that thumbnail and no clip.
      const { video_url = null, thumbnail_url = null } = body
      // Everybody who meets this person will load it.
      const sample = samples.find(
        sample => sample.thumbnail_url === thumbnail_url && (sample.video_url ?? null) === video_url,
      )
      if (!sample) throw refuse(400, 'This visual is no longer on offer.')
      coversOf(world).delete(me)
      return show(me, video_url, thumbnail_url)
    },
  )

  on.post('/api/profile/explorer-cover', { cover: 'file' }, ({ world, me, body }) => {
    if (!body.cover.type.startsWith('image/')) throw refuse(400, 'This is not a picture.')
    // Nobody finds it by guessing.
    const name = randomUUID()
    coversOf(world).set(me, { name, file: body.cover })
    return show(me, null, `/static/covers/${name}`)
  })

  on.delete('/api/profile/explorer-video', ({ world, me }) => {
    coversOf(world).delete(me)
    show(me, null, null)
  })

  // As pictures and clips are loaded: without a session, a clip in pieces.
  on.get(
    '/static/visuals/:file',
    async ({ http }) => {
      // When the file is missing, serveStatic calls the next handler. The empty one here gives
      // undefined, which becomes the 404 below.
      const file = await clips(http, async () => {})
      if (!file) throw refuse(404, 'No such clip')
      return file
    },
    { open: true },
  )
  on.get(
    '/static/covers/:name',
    ({ world, params }) => {
      // The .svg ending separates drawn covers from sent ones, whose names are bare UUIDs.
      // Object.hasOwn keeps inherited keys out, so toString.svg is not taken for a setting.
      const [, name] = params.name!.match(/^(\w+)\.svg$/) ?? []
      if (name && Object.hasOwn(settings, name)) {
        const picture = drawn.get(name as SettingName) ?? draw(name as SettingName)
        drawn.set(name as SettingName, picture)
        return new Response(picture, {
          headers: { 'content-type': 'image/svg+xml', 'cache-control': 'public, max-age=86400' },
        })
      }
      // A sent cover stops being served once its owner's account is closed, even though its entry
      // is still in the map.
      const sent = [...coversOf(world)].find(([{ isGone }, { name }]) => !isGone && name === params.name)?.[1]
      if (!sent) throw refuse(404, 'No such cover')
      return sentFile(sent.file, sent.file.type)
    },
    { open: true },
  )
})

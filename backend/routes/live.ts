import type { ActiveLiveSessions, LiveSessionCreateRequest, MediaRoomToken } from '#core/records/live.ts'
import { type FieldType, refuse, routes } from '../kit.ts'
import { hasMusic, vibeMusic } from '../people/vibe-music.ts'
import { needAdmin } from '../service/admin.ts'
import { isSecretFrom, onAirFor, whyNot } from '../service/live/audience.ts'
import { showVip } from '../service/live/company.ts'
import { end } from '../service/live/ending.ts'
import { setGoal } from '../service/live/goal.ts'
import { newShareToken, redeem, shareToken } from '../service/live/links.ts'
import { OVER } from '../service/live/live.ts'
import { recordOf } from '../service/live/record.ts'
import { goLive, pause, resume } from '../service/live/running.ts'
import { samplesIn } from '../service/live/samples.ts'
import { findLive, hostedBy, ownLive, runningLive } from '../service/live/sessions.ts'
import { summaryOf, viewersFor } from '../service/live/summary.ts'
import { askVip } from '../service/live/vip.ts'
import { mediaPass } from '../stand-ins/media/door.ts'

/** Made when they are first asked for. */
const tracks = new Map<string, Blob>()

const AT = '/api/live/sessions'

const wish = {
  title: 'text?',
  video_enabled: 'flag',
  format: 'text',
  audience_type: 'text',
  tags: 'list',
  gifts_enabled: 'flag',
  mod_verified_only: 'flag',
  mod_slow_mode: 'flag',
  mod_filter_rude: 'flag',
  mod_no_links: 'flag',
  max_guests: 'number?',
  mood: 'text?',
  vibe_id: 'text?',
  invited_guest_psid: 'text?',
} as const satisfies Record<keyof LiveSessionCreateRequest, FieldType | `${FieldType}?`>

const whole = (value: string | undefined, otherwise: number) =>
  /^\d{1,6}$/.test(value ?? '') ? Number(value) : otherwise

export default routes(on => {
  on.get(
    `${AT}/active`,
    ({ world, me, query }): ActiveLiveSessions => {
      const onAir = onAirFor(world, me)
      const skip = whole(query.skip, 0)
      return {
        sessions: onAir.slice(skip, skip + whole(query.limit, 20)).map(live => recordOf(world, live)),
        total_count: onAir.length,
      }
    },
    { query: ['skip', 'limit'] },
  )

  // Hosting nothing is no fault: the answer is null.
  on.get(`${AT}/host/active`, ({ world, me, http }) => {
    const live = hostedBy(world, me)
    return http.json(live ? recordOf(world, live) : null)
  })

  on.get(`${AT}/:id`, ({ world, me, params }) => {
    const live = runningLive(world, params.id)
    if (!live || isSecretFrom(world, me, live)) throw refuse(404, OVER)
    return recordOf(world, live)
  })

  on.post(AT, wish, ({ world, me, body }) =>
    recordOf(
      world,
      goLive(world, me, {
        ...body,
        title: body.title?.trim() || null,
        tags: body.tags.map(String),
        max_guests: body.max_guests ?? null,
        mood: body.mood ?? null,
        vibe_id: body.vibe_id ?? null,
        invited_guest_psid: body.invited_guest_psid ?? null,
      } as LiveSessionCreateRequest),
    ),
  )

  on.post(
    `${AT}/:id/goal`,
    { goal_title: 'text', goal_coin_target: 'number' },
    ({ world, me, params, body }) => setGoal(world, me, params.id, body.goal_title, body.goal_coin_target),
  )
  on.patch(`${AT}/:id/pause`, {}, ({ world, me, params }) => recordOf(world, pause(world, me, params.id)))
  on.patch(`${AT}/:id/resume`, {}, ({ world, me, params }) => recordOf(world, resume(world, me, params.id)))
  // An end whose answer was lost is asked for again.
  on.patch(`${AT}/:id/end`, {}, ({ world, me, params }) => {
    const live = ownLive(world, me, params.id)
    end(world, live, 'host_ended')
    return recordOf(world, live)
  })

  on.post(`${AT}/:id/rtc-token`, {}, ({ world, me, params, http }): Promise<MediaRoomToken> => {
    const live = runningLive(world, params.id)
    if (!live) throw refuse(404, OVER)
    const error = whyNot(world, me, live)
    if (error) throw refuse(403, error)
    const canPublish = live.host === me || live.guests.has(me)
    const rights = { canPublish, samples: samplesIn(live) }
    return mediaPass(world, live.id, me, rights, new URL(http.req.url).host)
  })

  on.get(`${AT}/:id/viewers`, ({ world, me, params }) => ({ viewers: viewersFor(world, me, params.id) }))
  on.get(`${AT}/:id/summary`, ({ world, me, params }) => summaryOf(world, me, params.id))

  on.post(`${AT}/:id/share-link`, {}, ({ world, me, params }) => shareToken(world, me, params.id))
  on.post(`${AT}/:id/share-link/reset`, {}, ({ world, me, params }) => newShareToken(world, me, params.id))
  on.post(`${AT}/:id/redeem-link`, { token: 'text' }, ({ world, me, params, body }) =>
    redeem(world, me, params.id, body.token),
  )

  on.post(
    `${AT}/:id/vip-requests`,
    { content: 'text', secret_note: 'text?', client_id: 'text?' },
    ({ world, me, params, body }) => {
      const asked = askVip(world, me, params.id, body)
      showVip(world, params.id)
      return asked
    },
  )

  // As an <audio> loads it: without a session.
  on.get(
    '/static/vibes/:file',
    ({ params }) => {
      const name = params.file!.replace(/\.wav$/, '')
      if (!hasMusic(name)) throw refuse(404, 'No such music')
      const music = tracks.get(name) ?? vibeMusic(name)
      tracks.set(name, music)
      return new Response(music, { headers: { 'cache-control': 'public, max-age=86400' } })
    },
    { open: true },
  )

  on.post('/api/live/admin/sessions/:id/terminate', { reason: 'text' }, ({ world, me, params }) => {
    needAdmin(me)
    const live = findLive(world, params.id)
    if (!live) throw refuse(404, OVER)
    end(world, live, 'admin_action')
  })
})

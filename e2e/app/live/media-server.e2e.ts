/*
 * Checks the media server itself, without the app's screens: two bare pages join a session's room
 * with the livekit client and play what they receive. The local server acts for cleo, the host,
 * who has no browser here. Ana is brought on stage by events and publishes from her page, while
 * ben just watches. Success means that pictures and sound really advance, not merely that tracks
 * were announced.
 */
import type { Page } from '@playwright/test'
import type * as client from 'livekit-client'
import type { LiveSession, MediaRoomToken } from '#core/records/live.ts'
import { expect, type Local, test } from '../../kit/fixtures.ts'

/** Enters a session's media room as the app does, and shows all that others send. */
async function enter(page: Page, local: Local, id: number, publish: boolean) {
  // Publishing decides who it is: ana sends camera and microphone, and ben receives.
  const { access_token } = await local.signIn(page.context(), publish ? 'ana' : 'ben')
  // Any plain page of the app's origin will do. It lets the relative fetch below reach the server
  // without the app running beside it.
  await page.goto(`${local.app}/local/people`)
  await page.addScriptTag({ path: 'node_modules/livekit-client/dist/livekit-client.umd.js' })
  await page.evaluate(
    async ({ id, access_token, publish }) => {
      // The UMD build added above puts the library on window under this name.
      const { Room } = (window as unknown as { LivekitClient: typeof client }).LivekitClient
      const headers = { authorization: `Bearer ${access_token}` }
      const reply = await fetch(`/api/live/sessions/${id}/rtc-token`, { method: 'POST', headers })
      const { url, token }: MediaRoomToken = await reply.json()
      const room = new Room({ adaptiveStream: true, dynacast: true, singlePeerConnection: false })
      // Registered before connecting, so that tracks already in the room are not missed. Attaching
      // creates the media element that gets counted later.
      room.on('trackSubscribed', track => document.body.append(track.attach()))
      await room.connect(url, token)
      if (publish) await room.localParticipant.enableCameraAndMicrophone()
    },
    { id, access_token, publish },
  )
}

/**
 * A playback time above zero shows that something has played. The kind is passed as an argument,
 * because the function runs in the browser and can't see the test's variables.
 */
const playing = (page: Page, kind: 'video' | 'audio') =>
  page.evaluate(
    kind => [...document.querySelectorAll(kind)].filter(({ currentTime }) => currentTime > 0).length,
    kind,
  )

test('a viewer sees and hears the host and the guest, with a camera or drawn', async ({ local, browser }) => {
  // Somebody without a phone hosts, and Ana is on stage with them.
  const live = await local.post<LiveSession>('/local/live/session', {
    host: 'cleo',
    wish: { format: 'multi' },
  })
  const { profile_secure_id } = await local.person('ana')
  const send = (as: string, event: string, payload = {}) =>
    local.post('/local/live/send', { as, host: 'cleo', event, payload })
  // The order is fixed: Ana has to be in the session to be invited, and be invited to accept. She
  // takes the stage before her page asks for its token.
  await send('ana', 'live:join')
  await send('cleo', 'live:invite_guest', { target_profile_secure_id: profile_secure_id })
  await send('ana', 'live:guest_response', { accept: true })

  const [guest, viewer] = await Promise.all([1, 2].map(async () => (await browser.newContext()).newPage()))
  await enter(guest!, local, live.live_session_id, true)
  await enter(viewer!, local, live.live_session_id, false)
  // The viewer gets the host and the guest, two of each kind. The guest gets one video, as nobody
  // subscribes to their own tracks.
  await expect.poll(() => playing(viewer!, 'video')).toBe(2)
  await expect.poll(() => playing(viewer!, 'audio')).toBe(2)
  await expect.poll(() => playing(guest!, 'video')).toBe(1)
  await Promise.all([guest, viewer].map(page => page!.context().close()))
})

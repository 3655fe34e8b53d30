/*
 * Sends pictures and videos with a readable place inside through the upload fields of the app and
 * the site. For each one it takes the address from the server's answer, fetches the file again and
 * searches its bytes for the place. The two files are made once and live in the test's process, so
 * they outlast the changes of page.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './kit/fixtures.ts'
import { isConnected, startAs } from './kit/page-state.ts'

/**
 * Plain Latin text, so that a search through the raw file finds it if it is still there.
 */
const PLACE = 'taken at 52.5200 N, 13.4050 E'

/** A photo as a phone's camera leaves it. */
async function photoWithPlace(page: Page) {
  const drawn = await page.evaluate(() =>
    Object.assign(document.createElement('canvas'), { width: 600, height: 300 }).toDataURL('image/jpeg'),
  )
  const jpeg = Buffer.from(drawn.split(',')[1]!, 'base64')
  // The segment's length counts its own two bytes: 2 + 6 for `Exif\0\0` + 29 for the place = 37.
  // It is written as one character after a zero byte, so the sum must stay below 256.
  const notes = Buffer.from(`\xff\xe1\0${String.fromCharCode(PLACE.length + 8)}Exif\0\0${PLACE}`, 'latin1')
  // The first two bytes mark the start of a JPEG; the segment goes directly behind them.
  const buffer = Buffer.concat([jpeg.subarray(0, 2), notes, jpeg.subarray(2)])
  return { name: 'home.jpg', mimeType: 'image/jpeg', buffer }
}

/** A video with its place beside the film, as Android writes it. */
async function videoWithPlace(page: Page) {
  const recorded = await page.evaluate(async () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 600, height: 300 })
    const drawing = canvas.getContext('2d')!
    const recorder = new MediaRecorder(canvas.captureStream(), { mimeType: 'video/mp4' })
    const film = new Promise<Blob>(resolve => {
      recorder.ondataavailable = ({ data }) => resolve(data)
    })
    // Started without a time slice, the recorder hands over its data in one piece after `stop`,
    // which is what the promise waits for.
    recorder.start()
    // The recorder keeps nothing of its first moments.
    for (let n = 0; n < 60; n++) {
      // Paints a new strip further right for each frame, so the picture keeps changing: 60 strips
      // of 9 end at 540 of 600.
      drawing.fillRect(n * 9, 0, 9, 300)
      await new Promise(requestAnimationFrame)
    }
    recorder.stop()
    // `evaluate` carries plain values, so the bytes travel as an array of numbers.
    return [...new Uint8Array(await (await film).arrayBuffer())]
  })
  const film = Buffer.from(recorded)
  // In an MP4 box the four bytes of size come before the name, and the size counts them too.
  const start = film.indexOf('moov') - 4
  const end = start + film.readUInt32BE(start)
  // One box within another, with both sizes left at zero until the length is known: 16 bytes of
  // heads and 29 of text give 45 for the outer and 37 for the inner one, which begins at byte 8.
  const place = Buffer.from(`\0\0\0\0udta\0\0\0\0\xa9xyz${PLACE}`, 'latin1')
  place.writeUInt32BE(place.length)
  place.writeUInt32BE(place.length - 8, 8)
  // The new box goes in at the end of `moov`, so the size of `moov` must grow by the same 45
  // bytes.
  film.writeUInt32BE(end - start + place.length, start)
  const buffer = Buffer.concat([film.subarray(0, end), place, film.subarray(end)])
  return { name: 'home.mp4', mimeType: 'video/mp4', buffer }
}

/** Where a picture can be sent, and at which address its answer says that others get it. */
const places = {
  '/api/messages/upload-file': ({ message_id }) => `/api/messages/file/${message_id}`,
  '/api/profile/photos/me': ({ photo_url }) => photo_url!,
  '/api/profile/explorer-cover': ({ explorer_video_thumbnail_url }) => explorer_video_thumbnail_url!,
} satisfies Record<string, (reply: Record<string, string>) => string>

test('no photo or video tells others where it was taken', async ({ page, local }) => {
  const { user_id, profile_secure_id } = await local.person('ben')
  await startAs('ana', page, page.context(), local, `/#/chat/${user_id}/${profile_secure_id}?name=Ben`)
  const picture = await photoWithPlace(page)
  const video = await videoWithPlace(page)

  async function send(field: string, path: keyof typeof places, sent = picture) {
    // The wait begins before the file is set and is awaited after it; otherwise a quick answer
    // could be missed.
    const answer = page.waitForResponse(
      reply => reply.url().endsWith(path) && reply.request().method() === 'POST',
    )
    await page.locator(field).setInputFiles(sent)
    const address = places[path](await (await answer).json())
    const others = await page.evaluate(async from => {
      const file = await (await window.ApiUtils!.request(from)).blob()
      const film = Object.assign(document.createElement('video'), { src: URL.createObjectURL(file) })
      if (file.type.startsWith('video/')) await film.play()
      // `videoWidth` is 0 for a picture, which is then decoded from the file itself; a video is
      // measured by the frame it shows once it plays.
      const { width } = await createImageBitmap(film.videoWidth ? film : file)
      return { width, text: await file.text() }
    }, address)
    // Proves that the file still opens at its full width. Without this, an empty or broken answer
    // would pass the search below.
    expect(others.width, path).toBe(600)
    expect(others.text, path).not.toContain('taken at')
  }

  await send('input[type=file]', '/api/messages/upload-file')
  await send('input[type=file]', '/api/messages/upload-file', video)
  await page.goto(`${local.app}/#/profile`)
  await send('[aria-label="New photo"]', '/api/profile/photos/me')

  await page.goto(`${local.site}/messages/?with=ben`)
  await isConnected(page)
  await send('input[type=file]', '/api/messages/upload-file')
  await send('input[type=file]', '/api/messages/upload-file', video)
  await page.goto(`${local.site}/profile/`)
  await send('input[type=file]', '/api/profile/photos/me')
  await page.getByRole('button', { name: 'Choose a Visual' }).click()
  await send('[aria-label="Cover image"]', '/api/profile/explorer-cover')
})

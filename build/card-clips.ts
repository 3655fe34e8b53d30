// npx tsx build/card-clips.ts: films the sample people whose card in the explorer moves, into backend/static/visuals/.
// Needed again only when those people or their looks change.
import { writeFileSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { people } from '#backend/people/index.ts'
import { movingPortrait } from '#backend/portraits/moving.ts'
import { chromiumPath } from './install.mjs'

/**
 * Together with the rate below this makes 60 pictures a clip.
 */
const SECONDS = 5
const FRAMES_A_SECOND = 12

/** Runs in the page. */
async function film({ frames, rate }: { frames: string[]; rate: number }) {
  // All pictures are decoded before recording starts, so that the loop below only has to draw and
  // keeps its pace.
  const pictures = await Promise.all(
    frames.map(async svg => {
      const picture = new Image()
      picture.src = `data:image/svg+xml,${encodeURIComponent(svg)}`
      await picture.decode()
      return createImageBitmap(picture)
    }),
  )
  const canvas = Object.assign(document.createElement('canvas'), { width: 360, height: 640 })
  const context = canvas.getContext('2d')!
  const recorder = new MediaRecorder(canvas.captureStream(rate), {
    mimeType: 'video/webm;codecs=vp8',
    videoBitsPerSecond: 150_000,
  })
  const parts: Blob[] = []
  recorder.ondataavailable = ({ data }) => parts.push(data)
  // Set before `stop` is called. The recorder delivers its last data before this event, so `parts`
  // is complete once it has come.
  const ended = new Promise(resolve => {
    recorder.onstop = resolve
  })
  recorder.start()
  for (const picture of pictures) {
    context.drawImage(picture, 0, 0)
    // The recorder works in real time: about 83 ms a picture, so a clip takes some five seconds to
    // film.
    await new Promise(resolve => setTimeout(resolve, 1000 / rate))
  }
  recorder.stop()
  await ended
  // What `evaluate` returns is serialised, so the bytes travel as a plain array of numbers and
  // become a buffer again in Node.
  return [...new Uint8Array(await new Blob(parts).arrayBuffer())]
}

const browser = await chromium.launch({ executablePath: chromiumPath() })
try {
  const page = await browser.newPage()
  // Functions that come from a compiled script ask for this.
  await page.evaluate('globalThis.__name = made => made')
  for (const { nickname, sitter, profile } of people(Date.now())) {
    // Passes over people without a clip, or whose clip is not named after their own nickname.
    if (!profile.explorer_video_url?.endsWith(`/${nickname}.webm`)) continue
    // The second argument runs from 0 to 59/60 and does not reach 1.
    const frames = Array.from({ length: SECONDS * FRAMES_A_SECOND }, (_, n) =>
      movingPortrait(sitter, n / (SECONDS * FRAMES_A_SECOND), false),
    )
    const bytes = await page.evaluate(film, { frames, rate: FRAMES_A_SECOND })
    writeFileSync(`backend/static/visuals/${nickname}.webm`, Buffer.from(bytes))
    console.log(nickname, bytes.length)
  }
} finally {
  await browser.close()
}

// npx tsx build/live-clips.ts: draws, hums and encodes what the sample people of live rooms send, into
// backend/static/live/. Needed again only when those people or their looks change.
import { mkdirSync, writeFileSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { people } from '#backend/people/index.ts'
import { sampleSessions } from '#backend/people/live.ts'
import { movingPortrait } from '#backend/portraits/moving.ts'
import { chromiumPath } from './install.mjs'

const SECONDS = 8
const FRAMES_A_SECOND = 12
const OUT = 'backend/static/live'

/** Seconds in which somebody talks. */
const talks = (second: number) => (second > 0.4 && second < 3.2) || (second > 4.4 && second < 7)

/** Runs in the page. */
async function encode({ frames, rate, hum }: { frames: string[]; rate: number; hum: number[] }) {
  const WIDTH = 360
  const HEIGHT = 640
  const chunks: { video: number[][]; audio: number[][] } = { video: [], audio: [] }
  // The bytes become plain arrays of numbers, which page.evaluate can carry back to Node.
  const keep = (list: number[][]) => (chunk: EncodedVideoChunk | EncodedAudioChunk) => {
    const bytes = new Uint8Array(chunk.byteLength)
    chunk.copyTo(bytes)
    list.push([...bytes])
  }
  const error = (fault: Error) => console.error(fault)
  const video = new VideoEncoder({ output: keep(chunks.video), error })
  video.configure({ codec: 'vp8', width: WIDTH, height: HEIGHT, bitrate: 120_000, framerate: rate })
  const canvas = new OffscreenCanvas(WIDTH, HEIGHT)
  const context = canvas.getContext('2d')!
  for (const [n, svg] of frames.entries()) {
    const picture = new Image()
    picture.src = `data:image/svg+xml,${encodeURIComponent(svg)}`
    // Until the picture is decoded, drawImage would have nothing to draw.
    await picture.decode()
    context.drawImage(picture, 0, 0, WIDTH, HEIGHT)
    // Timestamps are in microseconds: at 12 frames a second, frame 6 stands at 500,000.
    const frame = new VideoFrame(canvas, { timestamp: (n * 1e6) / rate })
    // Only the first frame is demanded as a key frame; later ones may build on those before them,
    // so a clip has to be decoded from its start.
    video.encode(frame, { keyFrame: n === 0 })
    frame.close()
  }
  // Encoders deliver their chunks later, through the callback; the list is complete only after the
  // flush.
  await video.flush()

  const audio = new AudioEncoder({ output: keep(chunks.audio), error })
  audio.configure({
    codec: 'opus',
    sampleRate: 48_000,
    numberOfChannels: 1,
    bitrate: 20_000,
    opus: { frameDuration: 60_000 },
  } as AudioEncoderConfig)
  const data = new Float32Array(hum)
  audio.encode(
    new AudioData({
      format: 'f32',
      sampleRate: 48_000,
      numberOfFrames: data.length,
      numberOfChannels: 1,
      timestamp: 0,
      data,
    }),
  )
  await audio.flush()
  return chunks
}

/** Somebody humming, or the cello that one of them plays. */
function hum(seed: number, isCello: boolean): number[] {
  const RATE = 48_000
  const tune = isCello ? [131, 165, 196, 247, 220, 196, 165, 147] : [0, 2, 4, 2, 0, -3, 0, 2]
  // Gives 120 to 204 Hz according to the seed: seed 10 leaves 3, hence 162 Hz.
  const base = 120 + (seed % 7) * 14
  let turn = 0
  return Array.from({ length: SECONDS * RATE }, (_, n) => {
    const second = n / RATE
    // How far the current note has come, from 0 to 1. A cello note lasts a second, a hummed one
    // 0.4 s: at second 1 the hum is halfway through its third note.
    const part = (second * (isCello ? 1 : 2.5)) % 1
    const note = tune[Math.floor(second * (isCello ? 1 : 2.5)) % tune.length]!
    // The cello's tune is in Hz, the hummed one in semitones from the base: 4 above 120 Hz is
    // about 151 Hz.
    const pitch = isCello ? note : base * 2 ** (note / 12)
    // The phase is summed up sample by sample, so it runs on smoothly when the pitch changes;
    // computed from the time alone, it would jump at each note and click. The inner sine sways the
    // pitch by 0.4 percent, about five times a second.
    turn += (2 * Math.PI * pitch * (1 + 0.004 * Math.sin(second * 33))) / RATE
    const tones = isCello ? [1, 0.6, 0.45, 0.25, 0.2, 0.1] : [1, 0.35, 0.12]
    const sound = tones.reduce((sum, loud, k) => sum + loud * Math.sin(turn * (k + 1)), 0)
    // Both shapes start and end a note at zero. The cello swells over the first eighth and fades
    // over the last twelfth; the hum is a single arch, and silent whenever `talks` says so, which
    // also steers the portrait.
    const loud = isCello
      ? Math.min(1, part * 8, (1 - part) * 12)
      : talks(second)
        ? Math.sin(Math.PI * part)
        : 0
    // The cello's overtones add up to at most 2.6, so its samples stay within 0.312, well inside
    // the range of -1 to 1.
    return 0.12 * loud * sound
  })
}

/** Length and bytes of each chunk, one after the other. */
const pack = (chunks: number[][]) =>
  Buffer.concat(
    chunks.flatMap(chunk => {
      // The length takes four bytes, lowest first, so a chunk of 300 bytes fills 304. A reader
      // needs it to find where the next chunk begins.
      const length = Buffer.alloc(4)
      length.writeUInt32LE(chunk.length)
      return [length, Buffer.from(chunk)]
    }),
  )

mkdirSync(OUT, { recursive: true })
const browser = await chromium.launch({ executablePath: chromiumPath() })
try {
  const page = await browser.newPage()
  page.on('console', message => console.log(message.text()))
  // Encoders are for pages of this machine only.
  await page.route('http://localhost/', route => route.fulfill({ contentType: 'text/html', body: '' }))
  await page.goto('http://localhost/')
  // Functions that come from a compiled script ask for this.
  await page.evaluate('globalThis.__name = made => made')
  const everybody = people(Date.now())
  for (const { host, guests = [], wish } of sampleSessions)
    for (const nickname of [host, ...guests]) {
      // A nickname that is missing among the people stops the run here with an error.
      const { sitter } = everybody.find(person => person.nickname === nickname)!
      const frames = Array.from({ length: SECONDS * FRAMES_A_SECOND }, (_, n) => {
        const second = n / FRAMES_A_SECOND
        // The second argument goes from 0 to 95/96 over the clip. The last one is true for two
        // frames out of four during talk, first in frames 6 and 7.
        return movingPortrait(sitter, second / SECONDS, talks(second) && n % 4 > 1)
      })
      const given = { frames, rate: FRAMES_A_SECOND, hum: hum(sitter.seed, host === 'amira') }
      const { video, audio } = await page.evaluate(encode, given)
      // Only an explicit false leaves the video out; a wish that doesn't mention it counts as yes.
      // Guests follow their session's wish.
      if (wish.video_enabled !== false) writeFileSync(`${OUT}/${nickname}.vp8`, pack(video))
      writeFileSync(`${OUT}/${nickname}.opus`, pack(audio))
      console.log(nickname, video.length, pack(video).length, audio.length, pack(audio).length)
    }
} finally {
  await browser.close()
}

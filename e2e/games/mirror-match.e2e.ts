/*
 * Takes the photo game from its first screen to the verdict, with portraits drawn on a canvas as
 * the camera's picture. One test runs the real face detection on them; the others answer the
 * request for that library with a tiny one whose findings are fixed. Camera, library and clock
 * have to be in place before the page loads, as the game picks them up from there. After that the
 * helpers move page time on step by step, while the camera keeps drawing.
 */
import type { Page } from '@playwright/test'
import { portrait } from '#backend/portraits/index.ts'
import { expect, test, troubles } from '../kit/fixtures.ts'
import { holdTime, passUntil } from '../kit/page-time.ts'

// Playwright's tap, used for the buttons here, fails in a context without touch.
test.use({ hasTouch: true, isMobile: true })

/**
 * The drawing is encoded because a bare # in it, as in a colour, would cut the data address short.
 */
const photo = (seed: number) =>
  `data:image/svg+xml,${encodeURIComponent(portrait({ seed, gender: 'Female', age: 30 }, 0))}`

/** Two drawn people before the camera. */
async function sitBeforeCamera(page: Page) {
  await page.addInitScript(
    faces => {
      const canvas = Object.assign(document.createElement('canvas'), { width: 720, height: 1280 })
      const surface = canvas.getContext('2d')!
      const people = faces.map(src => Object.assign(new Image(), { src }))
      const draw = () => {
        // The background wipes the last picture first. The people then stand at 350 to 710 and at
        // 10 to 370, so their pictures overlap by 20 pixels in the middle.
        surface.fillStyle = '#c9b8a8'
        surface.fillRect(0, 0, 720, 1280)
        // Mirrored, the first one sits on the left.
        for (const [n, person] of people.entries()) surface.drawImage(person, n ? 10 : 350, 400, 360, 480)
      }
      // A camera runs on, whatever the page's clock does. They sit still: a few pictures a second are enough.
      const every = setInterval.bind(window)
      navigator.mediaDevices.getUserMedia = async () => {
        // An image that hasn't loaded draws nothing, so the stream is handed out only after both
        // faces are decoded and drawn once.
        await Promise.all(people.map(person => person.decode()))
        draw()
        every(draw, 250)
        const stream = canvas.captureStream()
        // The track is kept on window for cameraState to read. A further request for the camera
        // replaces it, so the state is that of the latest stream.
        Object.assign(window, { camera: stream.getTracks()[0] })
        return stream
      }
    },
    [photo(4), photo(2)],
  )
}
/**
 * A track is live until it is stopped and then ended for good. Before the game has asked for the
 * camera there is no track, and this would throw.
 */
const cameraState = (page: Page) =>
  page.evaluate(() => (window as unknown as { camera: MediaStreamTrack }).camera.readyState)

async function openMode(page: Page) {
  await page.getByRole('button', { name: 'Let’s Go →' }).tap()
  // A new screen takes no taps at first.
  await page.clock.runFor(400)
  await page.getByRole('button', { name: 'Pick a Mode →' }).tap()
  await page.clock.runFor(400)
}
/** From the countdown to the photo: seven numbers and words, without the pictures in between. */
async function pose(page: Page) {
  await expect(page.locator('#countdown')).toBeVisible()
  // fastForward fires a due timer at most once, however far it jumps, so the count is taken in
  // seven steps of a second and not in one of seven.
  for (let n = 0; n < 7; n++) await page.clock.fastForward(1000)
  await page.clock.runFor(100)
}

test('two faces before one camera are found and compared', async ({ page, local }) => {
  test.slow()
  const wrong = troubles(page)
  await sitBeforeCamera(page)
  // As on a device without a graphics chip, which takes less here than to play one.
  await page.addInitScript(() => {
    // The browser's own method is kept and called with the same canvas for every other kind,
    // because the camera and the game still need their 2d contexts.
    const open = HTMLCanvasElement.prototype.getContext
    HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, kind: string, ...more: []) {
      return kind.startsWith('webgl') ? null : open.call(this, kind, ...more)
    } as typeof open
    // An OffscreenCanvas has a getContext of its own, which the change above doesn't touch, so it
    // would still offer a way to WebGL.
    Object.assign(window, { OffscreenCanvas: undefined })
  })
  await page.clock.install()
  await page.goto(`${local.site}/games/mirror-match/`)
  await holdTime(page)
  await openMode(page)
  await page.getByRole('button', { name: 'Start Round 1 →' }).tap()
  await expect(page.getByText('Loading AI face detection…')).toBeVisible()
  // Real faces are found here, and only here: it takes as long as it takes.
  await expect(page.locator('#countdown')).toBeVisible({ timeout: 0 })
  await expect(page.getByText('Player 1 (Left)')).toBeVisible()
  await pose(page)

  const score = page.locator('#scoreScreen')
  // A timeout of 0 lifts the limit of this one check. What still ends the wait is the test's own
  // limit, which test.slow has tripled.
  await expect(score).toContainText('Round 1 of 5', { timeout: 0 })
  await expect(score.getByRole('img', { name: 'Player 2' })).toBeVisible()
  await expect(page.getByText("AI couldn't clearly see both faces")).toBeHidden()
  await expect(page.locator('#shareExpr')).not.toHaveText('0%')
  expect(wrong.filter(line => !line.includes('restore-session'))).toEqual([])
})

/** A library that finds one smile in every picture, and nobody in half of one. */
const SMILES = `(() => {
  const face = { detection: { box: { x: 0, width: 9 } }, expressions: { happy: 1 } }
  const model = { loadFromUri: async () => {}, detectLandmarks: async () => {}, predictExpressions: async () => {} }
  const found = faces => ({ withFaceLandmarks: () => ({ withFaceExpressions: async () => faces }) })
  window.faceapi = {
    tf: { ready: async () => {} },
    nets: { tinyFaceDetector: model, faceExpressionNet: model, faceLandmark68Net: model },
    TinyFaceDetectorOptions: class {},
    detectSingleFace: picture => found(picture.id ? face : undefined),
    detectAllFaces: () => found([face]),
  }
})()`

/** A page that lies behind another one, or is back. */
const hide = (page: Page, hidden: boolean) =>
  page.evaluate(value => {
    // Without configurable, the second call, which brings the page back, would throw. The event
    // has to be sent by hand, since a changed property tells nobody.
    Object.defineProperty(document, 'hidden', { configurable: true, value })
    document.dispatchEvent(new Event('visibilitychange'))
  }, hidden)

async function openSmiling(page: Page, address: string) {
  // SMILES goes by the id of a picture: one with an id shows a smiling face, one without shows
  // nobody. Passed from hand to hand, the phone therefore finds two equal smiles, while side by
  // side it finds no one.
  await page.route('**/vendor/face-api.js', route =>
    route.fulfill({ contentType: 'text/javascript', body: SMILES }),
  )
  await sitBeforeCamera(page)
  await page.clock.install()
  await page.goto(address)
}

test('the phone goes from hand to hand for five rounds; a hidden page takes no photo; one alone scores nothing', async ({
  page,
  local,
}) => {
  await openSmiling(page, `${local.site}/games/mirror-match/`)
  await holdTime(page)
  await openMode(page)
  await page.getByText('Pass the phone').tap()
  await page.getByRole('button', { name: 'Start Round 1 →' }).tap()

  await expect(page.locator('#countdown')).toBeVisible()
  await hide(page, true)
  // Hiding the page has to switch the camera off, not merely stop the countdown.
  expect(await cameraState(page)).toBe('ended')
  // Ten seconds would be enough for the whole countdown, yet it must still be the first player's
  // turn.
  await page.clock.runFor(10_000)
  await expect(page.locator('#labelLeft')).toHaveText('PLAYER 1')
  await hide(page, false)

  // Each round takes two photos, one for each player, so the loop makes ten. All show the same
  // smile, hence 100% every time and at the end.
  for (let round = 1; round <= 5; round++) {
    await pose(page)
    await expect(page.locator('#thumb')).toBeVisible()
    await page.clock.runFor(1300)
    await page.getByRole('button', { name: 'I’m Ready →' }).tap()
    await expect(page.locator('#labelLeft')).toHaveText('PLAYER 2')
    await pose(page)
    await expect(page.locator('#scoreScreen')).toContainText(`Round ${round} of 5`)
    await page.clock.runFor(1300)
    await expect(page.locator('#scoreTotal')).toHaveText('100%')
    await page.locator('#nextBtn').tap()
  }
  await page.clock.runFor(1500)
  await expect(page.getByRole('heading', { name: 'SOULMATES!' })).toBeVisible()
  await expect(page.locator('#finalTotal')).toHaveText('100%')
  expect(await cameraState(page)).toBe('ended')
  await page.getByRole('button', { name: 'Play Again' }).tap()
  // Play Again keeps the chosen mode, which is why the next round has to change it explicitly.
  await expect(page.getByRole('radio', { name: 'Pass the phone' })).toBeChecked()

  await page.clock.runFor(400)
  await page.getByText('Side-by-side').tap()
  await page.getByRole('button', { name: 'Start Round 1 →' }).tap()
  await pose(page)
  await expect(page.getByText("AI couldn't clearly see both faces")).toBeVisible()
  await expect(page.getByText('Were you even playing the same game?')).toBeVisible()
})

test('in a match the other pair sees the average; when it stays away, the game ends with it', async ({
  context,
  page,
  local,
}) => {
  await local.signIn(context, 'ana')
  // The scripted pair leaves after one round, so Ana's game has to end although she has played
  // only one of five.
  const plan = { of: 'ana', as: 'ben', game: 'mirror-match', leaves_after: 1 }
  const { match_id } = await local.post<{ match_id: string }>('/local/opponent', plan)
  await openSmiling(page, `${local.site}/games/mirror-match/?match=${match_id}`)
  await expect(page.locator('.mp-strip')).toContainText('READY')
  await holdTime(page)
  await openMode(page)
  await page.getByText('Pass the phone').tap()
  await page.getByRole('button', { name: 'Start Round 1 →' }).tap()
  await pose(page)
  await page.clock.runFor(1300)
  await page.getByRole('button', { name: 'I’m Ready →' }).tap()
  await pose(page)
  await expect(page.locator('.mp-strip-row.own')).toContainText('100')

  // This moves the backend's clock only. The page has its own, which the steps of a second below
  // bring on until the verdict is there.
  await local.post('/local/clock', { ahead_ms: 10_000 })
  const second = () => page.clock.fastForward(1000)
  await passUntil(second, () => expect(page.getByText('YOU WIN!')).toBeVisible({ timeout: 10 }))
  // The camera may stop a little after the verdict appears, so its state is asked for again after
  // every step.
  await passUntil(second, async () => expect(await cameraState(page)).toBe('ended'))
})

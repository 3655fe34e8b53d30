/*
 * Takes somebody unverified through the face check and the identity document, with refusals, lost
 * requests and early departures on the way. Each test begins with enter, which signs nina in and
 * wraps the browser's camera before the app loads; later moves change only the hash, so the record
 * of camera tracks lasts until a reload. Tests read that record to see that the camera is off, and
 * move the backend's clock forward to end a review.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { barriers } from '../../kit/barriers.ts'
import { expect, type Local, test, troubles } from '../../kit/fixtures.ts'
import { place } from '../../kit/page-state.ts'
import { photo } from '../../kit/photo.ts'

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

/** A face check may take half a minute. */
const WHOLE_CHECK = { timeout: 30_000 }

declare global {
  interface Window {
    /**
     * A promise as the answer keeps the camera request waiting until it resolves, like a
     * permission prompt nobody has answered yet.
     */
    camera: { tracks: MediaStreamTrack[]; answer: 'allow' | 'refuse' | Promise<void> }
  }
}

/** Keeps what the camera gives, so that a test sees what is left on, and lets it hesitate or refuse. */
const watchCamera = (context: BrowserContext) =>
  context.addInitScript(() => {
    window.camera = { tracks: [], answer: 'allow' }
    const devices = navigator.mediaDevices
    // Bound to its owner, because browsers refuse to run getUserMedia detached from mediaDevices.
    const ask = devices.getUserMedia.bind(devices)
    devices.getUserMedia = async constraints => {
      // Read at each request, so a test can change the answer between two tries.
      const { answer } = window.camera
      if (answer === 'refuse') throw new DOMException('refused', 'NotAllowedError')
      // Waiting for the plain word 'allow' passes at once; only a promise holds it up here.
      await answer
      const stream = await ask(constraints)
      window.camera.tracks.push(...stream.getTracks())
      return stream
    }
  })
/**
 * The tracks cannot leave the page, but their states can: 'live' while the camera runs, 'ended'
 * once it is stopped. An empty list means no camera was ever opened.
 */
const tracks = (page: Page) => page.evaluate(() => window.camera.tracks.map(track => track.readyState))

async function agreeToFaceScans(page: Page) {
  await page.getByRole('checkbox', { name: 'I have read the Biometric Data Policy' }).check()
  await press(page, 'I Consent — Continue')
}

/** Signs somebody in who has yet to show who they are, but has been in the app before. */
async function enter(page: Page, local: Local, context: BrowserContext) {
  await local.patch('/local/people/nina', {
    profile: { onboarding_completed: true },
    tips: ['safety_primer'],
  })
  await local.signIn(context, 'nina')
  // Has to come before the page is opened: an init script reaches only documents loaded after it
  // was added.
  await watchCamera(context)
  await page.goto(`${local.app}/#/privacy`)
  await page.locator('#pre-launch').waitFor({ state: 'detached' })
}
const open = (page: Page, to: string) =>
  page.evaluate(path => {
    // A new hash keeps the document, and with it window.camera and its tracks.
    location.hash = path
  }, to)

test('a newcomer shows their face and a passport, and hears of the review', async ({
  page,
  context,
  local,
}) => {
  await enter(page, local, context)
  // Collects from here on and is read at the very end, so it covers the whole way.
  const wrong = troubles(page)
  await open(page, `/verify/liveness`)
  await press(page, 'I Understand — Start Verification')

  // Without consent nothing is switched on.
  const consent = page.getByRole('dialog', { name: 'Face scan consent' })
  await expect(consent).toBeVisible()
  // Without the tick, which may be out of sight, it leads there.
  await press(page, 'I Consent — Continue')
  await expect(consent.getByRole('checkbox')).toBeFocused()
  await expect(consent.getByRole('checkbox')).toBeInViewport()
  expect(await barriers(page, '[role=dialog]')).toEqual([])
  await press(page, 'Not now')
  await expect(consent).toHaveCount(0)
  // No track at all, not merely a stopped one: the camera was never asked for.
  expect(await tracks(page)).toEqual([])

  await press(page, "I'm Ready -- Start Camera")
  await agreeToFaceScans(page)
  await press(page, 'Begin Liveness Check')
  await expect(page.getByText('Liveness Confirmed')).toBeVisible(WHOLE_CHECK)
  expect(await tracks(page)).toEqual(['ended'])

  await expect.poll(() => place(page)).toBe('#/verify/identity')
  await page.getByText('Passport', { exact: true }).click()
  await press(page, 'Continue')
  const front = page.getByLabel('Tap to take photo')
  // A passport needs one picture, so there is one field.
  await expect(front).toHaveCount(1)
  await front.setInputFiles({ name: 'a.txt', mimeType: 'text/plain', buffer: Buffer.from('a') })
  await expect(page.getByText('Please select an image file')).toBeVisible()
  // 100 is too small to be read; 900 below gets through.
  await front.setInputFiles(await photo(page, 100))
  await press(page, 'Submit ID')
  await expect(page.getByText('This photo is too small to read.')).toBeVisible()
  await press(page, 'Try Again')
  await front.setInputFiles(await photo(page, 900))
  await press(page, 'Submit ID')
  await expect(page.getByText('Submitted for Review')).toBeVisible()

  await expect.poll(() => place(page)).toBe('#/verify/review')
  const layer = (name: string) => page.getByRole('listitem').filter({ hasText: name })
  await expect(layer('Liveness Confirmed').getByRole('img')).toHaveAccessibleName('Done')
  await expect(layer('Phone Bound').getByRole('img')).toHaveAccessibleName('Not done yet')
  await expect(layer('Gov ID Scanned').getByRole('img')).toHaveAccessibleName('In review')
  // Ten seconds on the backend's clock are enough to end the review without waiting for it.
  await local.post('/local/clock', { ahead_ms: 10_000 })
  await expect(layer('Gov ID Scanned').getByRole('img')).toHaveAccessibleName('Done')
  // The good news interrupts nobody on the way into the app.
  const news = page.getByRole('dialog', { name: 'Identity Verified!' })
  await expect(news).toHaveCount(0)
  await open(page, '/trust-center')
  await expect(news).toContainText('+15 points')
  await page.getByRole('button', { name: 'Dismiss', exact: true }).click()
  expect(wrong).toEqual([])
})

test('a face check opens what was closed, and leads back there', async ({ page, context, local }) => {
  await enter(page, local, context)
  // Encoded, because the way back has its own query, which would otherwise mix with this one. The
  // action is added to it at the end: day=1&resumeAction=message.
  await open(page, `/liveness?returnTo=${encodeURIComponent('/schedule?day=1')}&resumeAction=message`)
  await page.evaluate(() => {
    window.camera.answer = 'refuse'
  })
  await press(page, 'Start Verification')
  await agreeToFaceScans(page)
  await expect(page.getByText('Camera Access Required')).toBeVisible()

  await page.evaluate(() => {
    window.camera.answer = 'allow'
  })
  // One lost frame ends nothing; a refused one does.
  const frames = { method: 'POST', path: '/api/auth/liveness/analyze' }
  await local.post('/local/reply', { ...frames, status: 503 })
  await local.post('/local/reply', { ...frames, status: 400, body: { detail: 'Two faces in the picture.' } })
  await press(page, 'Try Again')
  await expect(page.getByRole('alert')).toContainText('Two faces in the picture.')
  // One track from two tries: the refused request threw before the real camera was reached, and
  // the try that ended with the 400 has switched its camera off.
  expect(await tracks(page)).toEqual(['ended'])

  await press(page, 'Try Again')
  await expect(page.getByText('Verified!')).toBeVisible(WHOLE_CHECK)
  await press(page, 'Continue')
  await expect.poll(() => place(page)).toBe('#/schedule?day=1&resumeAction=message')
  expect(await tracks(page)).toEqual(['ended', 'ended'])
})

test('whoever leaves while the camera opens leaves no camera on', async ({ page, context, local }) => {
  await enter(page, local, context)
  await open(page, `/liveness`)
  // A handle, since a function cannot be returned to the test: allow stays in the page until it is
  // called there. The promise sets it at once, so it is already the real one when returned.
  const gate = await page.evaluateHandle(() => {
    let allow = () => {}
    window.camera.answer = new Promise(resolve => {
      allow = resolve
    })
    return { allow }
  })
  await press(page, 'Start Verification')
  await agreeToFaceScans(page)
  await expect(page.getByText('Camera preview')).toBeVisible()
  await page.getByRole('button', { name: 'Go back' }).click()
  await expect(page.getByText('Camera preview')).toHaveCount(0)
  await gate.evaluate(({ allow }) => allow())
  // The camera does open after the departure, so the list goes from empty to one track, and that
  // track has to be stopped although its page is gone.
  await expect.poll(() => tracks(page)).toEqual(['ended'])
})

test('an invitation waits for the document, and then goes on', async ({ page, context, local }) => {
  await enter(page, local, context)
  await open(page, `/verify-id?returnTo=/schedule&resumeAction=accept`)
  await press(page, 'Get Started')
  await page.getByText('National ID Card', { exact: true }).click()
  await press(page, 'Continue')
  const picker = page.getByLabel('Tap to take photo or upload')
  await picker.setInputFiles(await photo(page, 900))
  const refusal = { status: 400, body: { detail: 'This card has expired.' } }
  await local.post('/local/reply', { method: 'POST', path: '/api/auth/verify-id', ...refusal })
  await press(page, 'Submit ID')
  await expect(page.getByRole('alert')).toContainText('This card has expired.')
  await press(page, 'Try Again')
  await picker.setInputFiles(await photo(page, 900))
  await press(page, 'Submit ID')
  await expect(page.getByText('Verification Under Review')).toBeVisible()

  // Somebody who comes back finds the review where it was. It may be over before a busy machine has loaded the page.
  const review = '**/api/verify/user-status'
  // Holds the answer at 'pending' for as long as the page is being looked at; once the route is
  // removed, the backend's own answer counts again.
  await page.route(review, route => route.fulfill({ json: { status: 'pending' } }))
  await page.reload()
  await expect(page.getByText('Your date invitation is being held')).toBeVisible()
  await page.unroute(review)
  await local.post('/local/clock', { ahead_ms: 10_000 })
  // Without a query on the way back, the action starts one with a question mark.
  await expect.poll(() => place(page)).toBe('#/schedule?resumeAction=accept')
})

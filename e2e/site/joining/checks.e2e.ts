/*
 * Takes the newcomer Nina through the checks that need a camera or a photo, once as part of
 * joining and once from a feature that was closed to her. `watchCamera` wraps the browser's camera
 * call before the pages load, and the tests read the collected tracks from `window.cameras` to see
 * whether a camera was opened or left on. What the pages sent is then read back from the local
 * server, since the screens alone don't show what was saved.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { photo } from '../../kit/photo.ts'

/**
 * Without `exact` a name also matches as part of a longer one, and a click that finds two buttons
 * fails.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

declare global {
  interface Window {
    /**
     * Filled in only where `watchCamera` was called on the context first; the type doesn't show
     * that.
     */
    cameras: MediaStreamTrack[]
  }
}

/** Keeps what the camera gives, so that a test sees what is left on. */
const watchCamera = (context: BrowserContext) =>
  context.addInitScript(() => {
    // The init script runs again in each new document, so a full page load starts with an empty
    // list.
    window.cameras = []
    // The browser's method needs its own object as `this`; called unbound, it would throw.
    const ask = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
    navigator.mediaDevices.getUserMedia = async constraints => {
      const stream = await ask(constraints)
      // These are the tracks themselves, not copies, so their `readyState` later tells whether the
      // page has stopped them.
      window.cameras.push(...stream.getTracks())
      return stream
    }
  })

test('a newcomer shows face and ID at a desk, and completes the profile', async ({
  page,
  context,
  local,
}) => {
  await page.setViewportSize({ width: 1280, height: 900 })
  // Has to come before the first `goto`, as an init script doesn't reach a document that is
  // already loaded.
  await watchCamera(context)
  await local.signIn(context, 'nina')
  const wrong = troubles(page)
  await page.goto(`${local.site}/register/anti-deepfake-liveness-check/`)
  // Storage belongs to the site's origin, so it can be prepared only once one of its pages is
  // open.
  await page.evaluate(() => {
    localStorage.removeItem('onboarding_completed')
    localStorage.setItem('reg_birthday', '1995-04-07')
  })
  await press(page, 'Got it')
  await press(page, "I'm Ready")
  const consent = page.getByRole('dialog', { name: 'Face scan consent' })
  await consent.getByRole('checkbox').check()
  // Ticking the box isn't consent yet: no track may exist before "I Consent" is pressed.
  expect(await page.evaluate(() => window.cameras)).toEqual([])
  await consent.getByRole('button', { name: 'I Consent' }).click()
  await expect(page.getByText('Verifying...')).toBeVisible()
  await expect(page.getByRole('listitem').filter({ hasText: 'Blink Check' })).toContainText('check_circle')

  // A pass leads on to the document.
  await expect(page).toHaveURL(/official-identity-scan/, { timeout: 30_000 })
  await expect(page.getByText('Step 4 of 5')).toBeVisible()
  const finish = page.getByRole('button', { name: 'Finish Verification' })
  await expect(finish).toBeDisabled()
  await page.getByLabel('Photo of your ID').setInputFiles(await photo(page, 900))
  await finish.click()
  await expect(page).toHaveURL(/security-clearance-review/)
  await press(page, 'Go to Dashboard')

  await expect(page).toHaveURL(/onboarding/)
  await page.getByLabel('Nickname').fill('Nina')
  await press(page, 'Continue')
  await expect(page.getByText('Please add a profile photo to continue')).toBeVisible()
  await page.getByLabel('Profile photo').setInputFiles(await photo(page, 400))
  await press(page, 'Continue')
  // What somebody signed up with isn't asked for again.
  await expect(page.getByText('April 7, 1995')).toBeVisible()
  await press(page, 'Woman')
  await press(page, 'Continue')
  await press(page, 'Men')
  await press(page, 'Continue')
  await press(page, 'I understand')
  await expect(page.getByRole('heading', { name: "You're all set" })).toBeVisible()
  await expect(page).toHaveURL(/\/home\//)

  // "Continue" was pressed once without a photo; a single upload shows that this attempt sent
  // nothing.
  expect(await local.asked('/api/profile/photos/me', 'POST')).toHaveLength(1)
  const saved = await local.asked('/api/profile/me', 'PUT')
  expect(saved.map(({ body }) => body)).toContainEqual(expect.objectContaining({ gender: 'Female' }))
  // `toEqual` allows no other field, so the flag has to go out by itself, after the other answers
  // have been saved.
  expect(saved.at(-1)?.body).toEqual({ onboarding_completed: true })
  expect(await page.evaluate(() => localStorage.getItem('reg_birthday'))).toBeNull()
  expect(wrong).toEqual([])
})

test('a closed feature sends somebody to the ID scan, which leads back by itself', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'nina')
  await watchCamera(context)
  const back = encodeURIComponent('/trust-center/?resumeAction=message')
  const scan = `/register/official-identity-scan/?returnTo=${back}`
  // Changes the view without loading a new document, so `window.cameras` lives on. After a `goto`
  // the list would be empty and would prove nothing.
  const swapIn = (path: string) => page.evaluate(to => window.NavigationUtils!.loadView!(to), path)
  const tracks = () => page.evaluate(() => window.cameras.map(track => track.readyState))
  await page.goto(local.site + scan)

  // During a call, another page takes this one's place in the same window: the camera goes off.
  await press(page, 'Start Camera')
  await expect(page.getByText('Position your ID in the frame')).toBeVisible()
  await swapIn('/get-app/')
  // One entry, and it has ended: the camera was opened once and stopped. It is polled because the
  // stop may come a moment after the swap.
  await expect.poll(tracks).toEqual(['ended'])

  await swapIn(scan)
  await press(page, 'Start Camera')
  await expect(page.locator('#skipStepBtn')).toBeHidden()
  await expect(page.getByText('ID Captured Successfully!')).toBeVisible({ timeout: 30_000 })
  await expect(page).toHaveURL(/trust-center\/\?resumeAction=message/, { timeout: 30_000 })
  const [sent] = await local.asked<{ id_image: string }>('/api/auth/verify-id')
  expect(sent?.body.id_image).toMatch(/^data:image\/jpeg/)
})

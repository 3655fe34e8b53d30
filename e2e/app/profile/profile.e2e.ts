/*
 * Fills the profile of somebody new, from photos to a moving visual, and follows the detour of a
 * person who is sent here to add photos. Each test starts from the same state of Nina, patched
 * into the local service before sign-in. One drawing serves as the photo, once as a chosen file
 * and once as the answer of a played phone camera. Along the way, open dialogs and the page itself
 * are checked for barriers.
 */
import type { Page } from '@playwright/test'
import { barriers } from '../../kit/barriers.ts'
import { expect, type Local, test, troubles } from '../../kit/fixtures.ts'
import { atRest, place } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const photos = (page: Page) => page.getByRole('region', { name: 'Profile photos' }).getByRole('img')
/**
 * A tiny SVG written in place, so no picture has to lie beside the tests.
 */
const drawing = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="60" height="80"/>')
const picture = { name: 'me.svg', mimeType: 'image/svg+xml', buffer: drawing }
async function isOpenToAll(page: Page) {
  // A notice moves until it has been read.
  await page.evaluate(() => window.ToastUtils!.clear!())
  // The check runs on a still page: notices are cleared first, then movement has to end, since a
  // half-faded element could be measured wrongly.
  await atRest(page)
  expect(await barriers(page)).toEqual([])
}
/** What was sent in the forms with a photo. */
const uploads = async (local: Local) =>
  (await local.asked<{ is_primary: string }>('/api/profile/photos/me', 'POST')).map(
    ({ body }) => body.is_primary,
  )

// The profile is patched before each test signs in. 'Wine' is there from the start, which the
// duplicate interest and the final count of four rely on.
test.beforeEach(async ({ local }) => {
  await local.patch('/local/people/nina', {
    profile: { liveness_verified: true, onboarding_completed: true, interests: ['Wine'] },
    tips: ['safety_primer'],
  })
})

test('somebody new shows who they are, and others see it', async ({ page, context, local }) => {
  const wrong = troubles(page)
  await local.signIn(context, 'nina')
  await page.goto(`${local.app}/#/profile`)
  const files = page.getByLabel('New photo')
  await expect(button(page, 'Add Photo')).toBeVisible()
  for (const count of [1, 2]) {
    // Waiting for the count in each round keeps the uploads in order, so that the first one is the
    // primary photo.
    await files.setInputFiles(picture)
    await expect(photos(page)).toHaveCount(count)
  }
  // Form fields are text, hence 'true' and 'false' as strings.
  expect(await uploads(local)).toEqual(['true', 'false'])
  // The service makes another photo the primary one. By keyboard: a notice lies over the buttons for a while.
  await button(page, 'Delete photo').first().press('Enter')
  await page.getByRole('dialog').getByRole('button', { name: 'Delete', exact: true }).click()
  await expect(photos(page)).toHaveCount(1)
  await expect(page.getByText('Primary', { exact: true })).toBeVisible()

  await button(page, 'Edit').click()
  const editor = page.getByRole('dialog', { name: 'Edit Profile' })
  await editor.getByLabel('Age', { exact: true }).fill('31')
  await isOpenToAll(page)
  await editor.getByLabel('About Me').fill('Bakes at night.')
  await editor.getByRole('combobox', { name: 'Want Kids' }).click()
  await editor.getByRole('option', { name: 'No' }).click()
  // Neither the spaces nor the small letter make it a new interest beside 'Wine'; the count stays
  // at 1.
  await editor.getByLabel('New interest').fill(' wine ')
  await editor.getByLabel('New interest').press('Enter')
  // It is there already.
  await expect(editor.getByText('1/15 interests')).toBeVisible()
  await editor.getByLabel('New interest').fill(' Bread ')
  await editor.getByLabel('New interest').press('Enter')
  await editor.getByRole('button', { name: '+ Yoga' }).click()
  // Without Enter, it counts all the same.
  await editor.getByLabel('New interest').fill('Jazz')
  await button(page, 'Save Changes').click()
  await expect(editor).toBeHidden()
  await expect(page.getByText('31 years old')).toBeVisible()
  // Wine was there, Bread came by Enter, Yoga by its button and Jazz by saving: four in all, with
  // no second wine.
  await expect(
    page
      .getByRole('main')
      .getByRole('listitem')
      .getByText(/^(Wine|Bread|Yoga|Jazz)$/),
  ).toHaveCount(4)

  await page.getByRole('button', { name: 'Choose a visual' }).click()
  await button(page, 'Animated').click()
  await expect(button(page, 'City lights')).toHaveCount(0)
  await button(page, 'Floating hearts').click()
  await isOpenToAll(page)
  await button(page, 'Use This').click()
  const clip = page.locator('main video')
  // A time above 0 means the clip really plays and isn't just shown.
  await expect.poll(() => clip.evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0)

  await isOpenToAll(page)
  await button(page, 'Preview as others see me').click()
  await expect(page.getByRole('heading', { name: 'Nina, 31' })).toBeVisible()
  await expect(page.getByRole('main').getByText('Bakes at night.')).toBeVisible()
  expect(wrong).toEqual([])
})

test('who is sent here for photos comes back with them', async ({ page, context, local }) => {
  const phone = await playPhone(context, 'ios', {
    Camera: {
      getPhoto: () => ({ dataUrl: `data:image/svg+xml;base64,${drawing.toString('base64')}`, format: 'svg' }),
    },
  })
  await local.signIn(context, 'nina')
  // Encoded, so that its own `?` and `=` stay inside `returnTo` and don't mix with the other
  // parameters.
  const back = encodeURIComponent('/search?a=1')
  await page.goto(`${local.app}/#/profile?returnTo=${back}&gateKey=need_3_photos&resumeAction=like`)
  await expect(page.getByText('Complete profile to unlock feature')).toBeVisible()
  // The phone's photos open by themselves, once.
  await expect(photos(page)).toHaveCount(1)
  await button(page, 'Add photo').click()
  await expect(photos(page)).toHaveCount(2)
  // Two photos are one short of the three that `gateKey` asks for, so the page stays.
  expect(place(page)).toContain('#/profile')
  await button(page, 'Add photo').click()
  // The way back keeps its own `a=1`, and the action to resume is added to it.
  await expect.poll(() => place(page)).toBe('#/search?a=1&resumeAction=like')
  // One call by itself and two by the button. A fourth would mean that the camera opened again
  // unasked.
  expect(phone.calls.filter(({ name }) => name === 'Camera.getPhoto')).toHaveLength(3)
})

/*
 * Drives the profile pages in the browser and compares what they show with what the backend was
 * asked. One long test completes the signed-in person's own profile with photos, fields, interests
 * and a visual; two shorter ones visit somebody else and undo a block. In the first two, troubles
 * are gathered from before the first page load and must still be empty at the end.
 */
import { barriers } from '../../kit/barriers.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { atRest } from '../../kit/page-state.ts'

/**
 * A picture held in memory, three units wide and four high, so that the upload needs no file on
 * disk.
 */
const PICTURE = {
  name: 'me.svg',
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 3 4"><path fill="#b30f63" d="M0 0h3v4H0z"/></svg>',
  ),
}

test('somebody sent here by a closed gate completes their profile and goes back', async ({
  page,
  context,
  local,
}) => {
  const wrong = troubles(page)
  await page.setViewportSize({ width: 1280, height: 800 })
  await local.signIn(context, 'ana')
  // The address to return to has a query of its own. Encoding it keeps its "?" and "=" inside the
  // returnTo value instead of mixing them with this page's parameters.
  await page.goto(
    `${local.site}/profile/?require_photo=1&returnTo=${encodeURIComponent('/gifts/?resumeAction=like')}`,
  )

  await page.getByLabel('Add photo').setInputFiles(PICTURE)
  await expect(page.getByText('Photo added successfully!')).toBeVisible()
  await expect(page.getByText('Add a photo to go on')).toBeHidden()
  // The new photo comes last. "5 / 5" below shows that four were there before it.
  await page.getByRole('button', { name: 'Open photo 5' }).click()
  const lightbox = page.getByRole('dialog', { name: 'Photo' })
  await expect(lightbox).toContainText('5 / 5')
  // The lightbox wraps round: one step right of 5 is 1. The step left further down returns to 5,
  // so that "Make primary" acts on the photo just added.
  await page.keyboard.press('ArrowRight')
  await expect(lightbox).toContainText('1 / 5')
  expect(await barriers(page)).toEqual([])
  await page.keyboard.press('ArrowLeft')
  await lightbox.getByRole('button', { name: 'Make primary' }).click()
  await expect(lightbox).toBeHidden()
  await expect(page.getByText('Primary photo updated!')).toBeVisible()
  const { profile_secure_id } = await local.person('ana')
  const address = await page
    .getByRole('button', { name: 'Open primary photo' })
    .getByRole('presentation')
    .getAttribute('src')
  expect(address).toMatch(new RegExp(`/photos/${profile_secure_id}/\\d+$`))
  // The header may show the photo as the source of an image or inside an inline style, so either
  // counts. It must be the same address as in the profile, which shows that the header followed
  // the change.
  await expect(
    page.locator('#app-header-container').locator(`[src="${address}"], [style*="${address}"]`).first(),
  ).toBeAttached()

  await page.getByLabel('Career').fill('Pilot')
  await page.getByRole('combobox', { name: 'Height' }).click()
  await page.getByRole('option', { name: '6\'3"' }).click()
  await page.getByRole('button', { name: 'Add to Sports' }).click()
  // Nothing is clicked or focused here, so the press on "Add to Sports" must have put the cursor
  // into its field. No Enter follows either: saving has to take up the text as it stands.
  await page.keyboard.type('Judo')
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByRole('status').getByText('Profile updated successfully!')).toBeVisible()
  const [saved] = await local.asked('/api/profile/me', 'PUT')
  // An exact comparison: only the two changed fields may be sent. The height goes out in
  // centimetres: 6'3" is 75 inches, times 2.54 is 190.5, rounded to 191.
  expect(saved!.body).toEqual({ career: 'Pilot', height: 191 })
  const [lists] = await local.asked('/api/profile/interests/me', 'PUT')
  // Other lists may be in the body, but sports must hold exactly these two in this order: the one
  // that was there and the new one.
  expect(lists!.body).toMatchObject({ sports: ['Climbing', 'Judo'] })

  await page.getByLabel('Career').fill('Clown')
  await page.getByRole('button', { name: 'Discard' }).click()
  // The first Discard merely opens a question; the one inside the dialog throws the change away.
  // The field then falls back to the saved "Pilot", not to what it held when the page was opened.
  await page.getByRole('dialog').getByRole('button', { name: 'Discard' }).click()
  await expect(page.getByLabel('Career')).toHaveValue('Pilot')

  await page.getByRole('button', { name: 'Choose a Visual' }).click()
  const picker = page.getByRole('dialog', { name: 'Discovery Visual' })
  await picker.getByRole('button', { name: 'Cover Image' }).click()
  await picker.getByRole('button', { name: 'Greenhouse' }).click()
  await atRest(page)
  expect(await barriers(page)).toEqual([])
  await picker.getByRole('button', { name: 'Use This' }).click()
  await expect(page.getByRole('img', { name: 'Your discovery visual' })).toBeVisible()

  await page.getByRole('button', { name: 'Go Back' }).click()
  await expect(page).toHaveURL(/\/gifts\//)
  expect(wrong).toEqual([])
})

test('a shared link leads to somebody, who gets roses', async ({ page, context, local }) => {
  const wrong = troubles(page)
  await page.setViewportSize({ width: 1280, height: 800 })
  await local.signIn(context, 'ana')
  const { profile_secure_id: cleo } = await local.person('cleo')
  await page.goto(`${local.site}/profile/${cleo}`)
  await expect(page.getByRole('heading', { level: 1, name: 'Cleo' })).toBeVisible()
  await page.getByRole('button', { name: 'Send a Rose' }).click()
  await page.getByLabel('Roses').fill('10')
  await atRest(page)
  expect(await barriers(page)).toEqual([])
  await page.getByRole('button', { name: 'Send (90 coins)' }).click()
  await expect(page.getByText('Rose sent!')).toBeVisible()
  const [roses] = await local.asked('/api/roses', 'POST')
  // The tip is sent as 0 although none was entered, and the recipient is named by the id from the
  // address, not by nickname.
  expect(roses!.body).toEqual({ recipient_profile_secure_id: cleo, quantity: 10, tip_coins: 0 })
  await page.getByRole('button', { name: 'Message' }).click()
  await expect(page).toHaveURL(/\/messages\//)
  await expect(page.getByRole('region', { name: 'Conversation with Cleo' })).toBeVisible()
  expect(wrong).toEqual([])
})

test('whom somebody has blocked stands in the settings, and is free again', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  const { profile_secure_id } = await local.person('otto')
  await page.goto(`${local.site}/settings/`)
  await expect(page.getByRole('button', { name: 'Blocked Users 0' })).toBeVisible()
  // The block is made through the page's own client once the list has shown 0, so the open page
  // has to catch up without a reload.
  await page.evaluate(
    id => window.ApiUtils!.post('/api/block', { profile_secure_id: id, reason: 'Spam' }),
    profile_secure_id,
  )
  // The name matches as a part, so this finds the button whichever number stands behind it.
  await page.getByRole('button', { name: 'Blocked Users' }).click()
  await page.getByRole('button', { name: 'Unblock Otto' }).click()
  await expect(page.getByText('User unblocked')).toBeVisible()
  await expect(page.getByText('You haven’t blocked anybody')).toBeVisible()
})

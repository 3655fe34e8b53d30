/*
 * Takes ana through the steps of starting a live session, from the format over the details and the
 * audience to the review, then on air and out again. Alongside the forms it watches the camera,
 * which has to be on while the details are filled in and off at the review or under another
 * screen. What was typed is finally compared with the request that created the session.
 */
import { expect, test } from '../../kit/fixtures.ts'
import { place, startAs } from '../../kit/page-state.ts'

test('somebody goes live for the people they invite, and sees how it went', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local, '/#/live')
  const button = (name: string | RegExp) => page.getByRole('button', { name })
  const field = (name: string) => page.getByRole('textbox', { name })
  /** How many cameras this page has on. */
  const cameras = () =>
    page.locator('video').evaluateAll(
      all =>
        all.filter(one => {
          // An element without a stream yields undefined and isn't counted. A stopped track reads
          // 'ended', so a stream that is still attached to its element doesn't count as a running
          // camera.
          const stream = (one as HTMLVideoElement).srcObject as MediaStream | null
          return stream?.getVideoTracks().some(track => track.readyState === 'live')
        }).length,
    )

  await button(/^Go Live Start/).click()
  await expect(button('Pick a format')).toBeDisabled()
  await button(/Solo Just you/).click()
  await expect.poll(cameras).toBe(1)
  await field('Title').fill('Tea and a question')
  // Of the five tags, Tea repeats tea and falls away, and x comes fourth, beyond the limit of
  // three.
  await field('Tags').fill('tea, Tea, rain, late, x')
  await expect(page.getByText('Trimmed — max 3 tags, 20 characters each.')).toBeVisible()
  // Filling the next field takes the focus from the tags, and their field then shows the shortened
  // list.
  await field('Goal').fill('5 matches')
  await expect(field('Tags')).toHaveValue('tea, rain, late')

  // Another screen comes over it: the camera goes off, and nothing is lost.
  await page.evaluate(() => void window.NavigationUtils!.navigateTo('notifications'))
  await expect(page.getByRole('heading', { name: 'Notifications' })).toBeVisible()
  await expect.poll(cameras).toBe(0)
  await page.goBack()
  await expect(field('Title')).toHaveValue('Tea and a question')

  await button('Next').click()
  await expect(button('Pick an audience')).toBeDisabled()
  await button(/^Private link/).click()
  await button('No links').click()
  await button('Review →').click()
  // The preview has ended by the review.
  await expect.poll(cameras).toBe(0)
  await button(/^Camera/).click()
  await button(/^Microphone/).click()
  await button('Go Live!').click()

  await expect(page.getByPlaceholder('Reply as host')).toBeVisible()
  await expect(page.getByRole('main').getByText('5 matches')).toBeVisible()
  const [created] = await local.asked('/api/live/sessions', 'POST')
  // The tags arrive as they were trimmed, and choosing 'No links' becomes mod_no_links.
  expect(created?.body).toMatchObject({
    title: 'Tea and a question',
    format: 'solo',
    audience_type: 'private',
    tags: ['tea', 'rain', 'late'],
    mod_no_links: true,
  })

  await button(/^End/).click()
  await page.getByRole('button', { name: 'End live', exact: true }).click()
  await expect(page.getByRole('heading', { name: "That's a wrap" })).toBeVisible()
  await expect(page.getByText('Great show, Ana')).toBeVisible()
  await expect(page.getByText('New matches')).toBeVisible()
  await button('Back to Discovery').click()
  await expect.poll(() => place(page)).toBe('#/explorer')
})

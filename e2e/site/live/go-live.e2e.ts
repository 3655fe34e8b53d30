/*
 * Takes Ana through the steps of preparing a stream, puts her on air and ends it, then checks what
 * happens if she leaves while the stream is still being created. The choices made in the steps
 * have to survive a reload and the browser's back and forward, and come together in one request to
 * create the session. The second test delays the answer to that request, so that she is gone
 * before the session exists, and looks in the server's log for the call that ends it.
 */
import type { LiveSession } from '#core/records/live.ts'
import { barriers } from '../../kit/barriers.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'

test('somebody goes live from their desk, step by step, and ends the stream there', async ({
  page,
  context,
  local,
}) => {
  const wrong = troubles(page)
  await page.setViewportSize({ width: 1280, height: 800 })
  await local.signIn(context, 'ana')
  const button = (name: string | RegExp) => page.getByRole('button', { name })
  const field = (name: string) => page.getByRole('textbox', { name })

  // Nothing is chosen yet: the last step leads to the first.
  await page.goto(`${local.site}/live/new/review/`)
  await expect(page).toHaveURL(/\/live\/new\/$/)
  await button(/^Audio room/).click()
  await button('Flirty').click()
  await expect(page.getByText('🎵 Romantic lounge · plays in your room')).toBeVisible()
  await button(/^Solo/).click()
  await field('Title').fill('Tea and a question')
  await expect(page.locator('#preview')).toContainText('Tea and a question')
  // The repeated "Tea" goes, as it differs from "tea" only by its capital, and so does the single
  // letter "x". What is left is "tea, café, late".
  await field('Tags').fill('tea, Tea, café, late, x')
  await field('Goal').fill('5 matches')
  await button('Next').click()

  await button(/^Private link/).click()
  await button('No links').click()
  await page.reload()
  await expect(button(/^Private link/)).toHaveAttribute('aria-pressed', 'true')
  // Somebody looks at the first step once more, by the browser's own way back.
  await page.goBack()
  await expect(field('Tags')).toHaveValue('tea, café, late')
  // Returns to the second step, where the "Review" button is.
  await page.goForward()
  await button('Review').click()

  await expect(page.getByRole('region', { name: 'Summary' })).toContainText(
    /Solo stream.*Tea and a question.*Goal: 5 matches.*Audience: Private link.*No links/s,
  )
  // Closed while camera and microphone are still off. The later click waits until the button is
  // enabled.
  await expect(button('Go Live!')).toBeDisabled()
  expect(await barriers(page)).toEqual([])
  await button('Camera').click()
  await button('Microphone').click()
  await button('Go Live!').click()

  await expect(page.getByRole('heading', { level: 1, name: 'Tea and a question' })).toBeVisible()
  await expect(button('Copy private link')).toBeVisible()
  const [created] = await local.asked('/api/live/sessions', 'POST')
  // "Flirty" was picked for the audio room, before the change to "Solo". The mood must not go
  // along with the solo stream, so it is null.
  expect(created?.body).toMatchObject({
    title: 'Tea and a question',
    tags: ['tea', 'café', 'late'],
    audience_type: 'private',
    mod_no_links: true,
    mood: null,
  })
  // The session's id is known only from the address, once the stream has been created.
  const id = new URL(page.url()).searchParams.get('id')
  await expect
    .poll(async () => (await local.asked<LiveSession>(`/api/live/sessions/${id}/goal`)).length)
    .toBe(1)

  await button('End stream').click()
  // The page's own button has the same name, so the search is limited to the dialog.
  await page.getByRole('dialog').getByRole('button', { name: 'End stream' }).click()
  await expect(page.getByRole('heading', { name: 'Your stream has ended' })).toBeVisible()
  // The way back leads to a new draft, not into a stream that is over.
  await page.goBack()
  await expect(page).toHaveURL(/\/live\/new\/$/)
  await expect(field('Title')).toHaveValue('')
  expect(wrong).toEqual([])
})

test('whoever turns back before their stream is there is not live', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await page.goto(`${local.site}/live/new/`)
  await button('Next').click()
  await button('Review').click()
  await button('Camera').click()
  await button('Microphone').click()
  // It begins when nobody waits for it any more.
  await local.post('/local/reply', { method: 'POST', path: '/api/live/sessions', delay_ms: 1500 })
  // Listening starts before the click. Going back only after `asked` puts the turn between the
  // request and its answer, which takes 1500 ms.
  const asked = page.waitForRequest('**/api/live/sessions')
  await button('Go Live!').click()
  await asked
  await page.goBack()
  // Entries in the log may have no path, hence the `?.`; those are left out of the count.
  const ends = async () =>
    (await local.get<{ path?: string }[]>('/local/log')).filter(({ path }) => path?.endsWith('/end'))
  // The session comes into being after she has left, so it has to be ended once, and without her
  // doing anything.
  await expect.poll(async () => (await ends()).length).toBe(1)
  await expect(button('Review')).toBeVisible()
})

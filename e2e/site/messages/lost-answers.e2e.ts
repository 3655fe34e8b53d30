/*
 * Makes the answers to sending and uploading get lost after the server has stored the message, and
 * checks that nothing is doubled or dropped. Ana sends a GIF, a voice message and a picture that
 * way, then reloads with answers working again. The server's own list is the measure throughout:
 * three entries after the losses, still three after the retry, four once the picture is chosen
 * anew.
 */
import type { Page } from '@playwright/test'
import { expect, type Local, test } from '../../kit/fixtures.ts'
import { loseAnswers } from '../../kit/lose-answer.ts'
import { isConnected } from '../../kit/page-state.ts'

const SEND = '/api/messages/send'
const UPLOAD = '/api/messages/upload-file'

async function openBen(page: Page, local: Local) {
  await page.goto(`${local.site}/messages/?with=ben`)
  await expect(page.locator('[data-row]', { hasText: 'Want to go back there' })).toBeVisible()
  await isConnected(page)
}
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click()
const buffer = Buffer.from('R0lGODlhAQABAIAAAP///wAAACwAAAAAAQABAAACAkQBADs=', 'base64')
const choosePicture = (page: Page) =>
  page.locator('input[type=file]').setInputFiles({ name: 'sea.gif', mimeType: 'image/gif', buffer })

test('what got no answer is there once after a reload, and a picture chosen again on purpose goes out again', async ({
  page,
  context,
  local,
}) => {
  // The writer's own copy would tell that it has arrived.
  await local.patch('/local/messages', { answers: false, echo: 'never' })
  await page.setViewportSize({ width: 1280, height: 800 })
  await local.signIn(context, 'ana')
  await openBen(page, local)
  // Counting what is there beforehand lets arrived() cut it off, so that later comparisons see
  // just what this test sent.
  const before = (await local.get<string[]>('/local/messages?of=ana&with=ben')).length
  const arrived = async () => (await local.get<string[]>('/local/messages?of=ana&with=ben')).slice(before)
  const retry = page.getByRole('button', { name: /retry/i })

  await loseAnswers(context, SEND)
  await press(page, 'Emoji picker')
  await page.getByRole('tab', { name: 'GIFs' }).click()
  await press(page, 'face with tears of joy')
  await expect(retry).toBeVisible()
  await loseAnswers(context, UPLOAD)
  await page.getByRole('button', { name: 'Record a voice message' }).hover()
  await page.mouse.down()
  await expect(page.getByRole('timer')).toHaveText('0:01')
  await page.mouse.up()
  // The GIF and the voice message each offer a retry.
  await expect(retry).toHaveCount(2)
  await choosePicture(page)
  // Notices come one after another.
  await expect(page.getByText('No answer yet, so it may have gone through')).toBeVisible({ timeout: 20_000 })
  const sent = [expect.stringContaining('gifs'), expect.stringMatching(/^Voice: \d/), 'File: sea.gif']
  await expect(page.getByRole('button', { name: 'Open picture' })).toBeVisible()
  expect(await arrived()).toEqual(sent)

  // With the routes taken off, answers get through again. Opening the conversation anew then shows
  // what the page makes of its leftovers.
  await context.unrouteAll()
  await openBen(page, local)
  await expect(page.getByAltText('GIF', { exact: true })).toHaveCount(1)
  // Its speaker sees it beside the one that has arrived, and settles it. Until the answer is here, both stand there.
  const answer = page.waitForResponse(`**${UPLOAD}`)
  // The wait was set up before this click, so even a quick answer can't be missed.
  await retry.click()
  await answer
  await expect(retry).toHaveCount(0)
  await expect(page.getByText(/^0:0[1-3]$/)).toHaveCount(1)
  // The retry must not have stored the voice message a second time.
  expect(await arrived()).toEqual(sent)

  // The same file as before, but a new choice: it has to count as a new message, not as a repeat.
  await choosePicture(page)
  await expect(page.getByText('File sent')).toBeVisible()
  expect(await arrived()).toEqual([...sent, 'File: sea.gif'])
  // What was only begun waits, too.
  const field = page.getByPlaceholder('Type a message')
  await field.fill('Half a thought')
  await page.goto(`${local.site}/schedule/`)
  await openBen(page, local)
  await expect(field).toHaveValue('Half a thought')
  await expect(page.getByRole('button', { name: 'Open picture' })).toHaveCount(2)
  await expect(retry).toHaveCount(0)
})

/*
 * Follows dates through the schedule page, from the invitation to the rating afterwards, with
 * failures on the way. The tests act on cards and dialogs as a person would and turn to the local
 * backend for what happens elsewhere or what was really sent. Within a test the order matters,
 * since each step needs the state the one before has left, such as an accepted date or an open
 * dialog.
 */
import type { Page } from '@playwright/test'
import { barriers } from '../../kit/barriers.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { loseAnswer } from '../../kit/lose-answer.ts'
import { isConnected } from '../../kit/page-state.ts'

/**
 * Finds a card by text it contains, not by an exact title, so the text has to fit one card alone.
 */
const cardOf = (page: Page, title: string) => page.getByRole('article').filter({ hasText: title })

test('on a desk, an invitation becomes a date that both can find, and is called off', async ({
  page,
  context,
  local,
}) => {
  const wrong = troubles(page)
  await page.setViewportSize({ width: 1280, height: 800 })
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/schedule/`)
  const dialog = page.getByRole('dialog')
  // Looks in whichever dialog is open. While two are open, the name must fit a button in just one
  // of them.
  const press = (name: string | RegExp) => dialog.getByRole('button', { name }).click()

  const opener = page.getByRole('button', { name: /^Invitation from Cleo/ })
  // Somebody else calls a date off meanwhile.
  await expect(opener).toBeVisible()
  // The notice about the cancelled date comes over the live connection, so cancelling before it
  // stands could go unseen.
  await isConnected(page)
  // Finn needs no browser here: a token for his session is enough to cancel from his side.
  const { access_token } = await local.post<{ access_token: string }>('/local/session', { of: 'finn' })
  // Only the browser knows the site's name.
  const backend = `http://127.0.0.1:${new URL(local.site).port}`
  const headers = { Authorization: `Bearer ${access_token}` }
  await page.request.post(`${backend}/api/schedule/scheduled/4/cancel`, { headers, data: {} })
  await expect(page.getByText('A scheduled date was cancelled.')).toBeVisible()

  await opener.click()
  await expect(dialog.getByRole('button', { name: 'Close' })).toBeFocused()
  expect(await barriers(page, '[role=dialog]')).toEqual([])
  // A time without a place must not be enough. The first Accept therefore ends in the notice, and
  // the dialog stays open for the second choice.
  await dialog.getByRole('radio', { name: /08:00/ }).check()
  await press('Accept')
  await expect(page.getByText('Please select a time and location')).toBeVisible()
  await dialog.getByRole('radio', { name: /Two Left Feet/ }).check()
  await press('Accept')
  // Accepting moves the person on to the tab where the new date stands, and the card there must
  // show the chosen 08:00.
  await expect(page.getByRole('tab', { name: 'Upcoming' })).toHaveAttribute('aria-selected', 'true')
  await expect(cardOf(page, 'Date with Cleo')).toContainText('08:00')

  await page.getByRole('button', { name: /^Date with Cleo/ }).click()
  await press('Add Meeting Details')
  await dialog.getByLabel('How to spot me').fill('A yellow hat')
  await press('Save')
  await expect(dialog.getByText('A yellow hat')).toBeVisible()
  // The wait begins before the press, as a download that starts at once would otherwise be missed.
  const download = page.waitForEvent('download')
  await press('Download .ics')
  expect((await download).suggestedFilename()).toMatch(/\.ics$/)

  // Escape closes the question alone; the page behind still doesn't scroll.
  const question = page.getByRole('dialog', { name: 'Cancel date' })
  await press('Cancel Date')
  // The question has to be in sight before Escape is pressed, or the key would go to the details
  // behind it.
  await expect(question).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(question).toBeHidden()
  await expect(dialog.getByText('A yellow hat')).toBeVisible()
  expect(await page.evaluate(() => document.body.style.overflow)).toBe('hidden')
  await press('Cancel Date')
  await question.getByRole('button', { name: 'Cancel date' }).click()
  // Confirming closes both layers, the question and the details.
  await expect(dialog).toHaveCount(0)
  await expect(cardOf(page, 'Date with Cleo')).toContainText('Cancelled')

  // The date that Finn cancelled at the start shows so here without a reload.
  await expect(cardOf(page, 'Date with Finn')).toContainText('Cancelled')
  expect(wrong).toEqual([])
})

test('before a date one is careful, during it one can call for help, afterwards one says how it was', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/schedule/`)
  const dialog = page.getByRole('dialog')
  await page.getByRole('button', { name: 'Open Safety Checklist' }).click()
  await expect(dialog.getByText('Keep your phone charged')).toBeVisible()
  // The checklist has to go before the next dialog opens, because the same locator is used for
  // both.
  await page.keyboard.press('Escape')

  await page.getByRole('tab', { name: 'Upcoming' }).click()
  await page.getByRole('button', { name: /^Date with Ben/ }).click()
  const confirm = dialog.getByRole('button', { name: 'Complete Safety Check' })
  await dialog.getByText("I've shared my location with a friend").click()
  // One of the two statements isn't enough; the button becomes usable with the second.
  await expect(confirm).toBeDisabled()
  await dialog.getByText("I'm meeting in a public place").click()
  await confirm.click()
  await expect(page.getByText('Safety check complete! Stay safe. +2 trust score earned!')).toBeVisible()
  await expect(confirm).toHaveCount(0)

  // Just the first request fails with 503. Whatever is sent after it passes this route and reaches
  // the backend, which makes the later success possible.
  await context.route('**/discreet-help', route => route.fulfill({ status: 503, json: {} }), { times: 1 })
  await dialog.getByRole('button', { name: 'Discreet Help' }).click()
  await expect(dialog.getByText(/^Could not send help request/)).toBeVisible({ timeout: 15_000 })
  // It goes on, on whichever page the person is.
  await dialog.getByRole('button', { name: 'Message' }).click()
  await expect(page.getByText('Help request sent — stay safe')).toBeVisible({ timeout: 15_000 })
  const [call] = await local.asked('/api/schedule/scheduled/3/discreet-help')
  expect(call?.body).toMatchObject({ location_context: { name: 'Boathouse' } })
  // The message button has led to another page, so the rest of the test first returns to the
  // schedule.
  await page.goBack()

  await page.getByRole('tab', { name: 'History' }).click()
  const nora = cardOf(page, 'Date with Nora')
  await nora.getByRole('button', { name: 'Complete' }).click()
  // Rating is possible only after the date has been marked as complete, and once given it can't be
  // given again: the button is gone at the end.
  await nora.getByRole('button', { name: 'Rate' }).click()
  await dialog.getByRole('button', { name: '4 star' }).click()
  await dialog.getByRole('button', { name: 'Submit' }).click()
  await expect(nora).toContainText('Completed')
  await expect(nora.getByRole('button', { name: 'Rate' })).toHaveCount(0)
})

test('"Ask on Date" on the card of somebody from a chat leads to an invitation, also when its answer gets lost', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/messages/?with=ben`)
  await page.getByRole('button', { name: 'Chat options' }).click()
  await page.getByText('View profile').click()
  await page.getByRole('button', { name: 'Ask on Date' }).click()
  // A moment far in the future, in the form a date and time field takes, so that it doesn't slip
  // into the past.
  await page.getByLabel('When').fill('2099-03-15T11:30')
  await page.getByLabel('Where').fill('Boathouse')
  // Set up before the press, so that it is the invitation's own answer that gets lost. The card
  // must still appear.
  await loseAnswer(page, '/api/schedule/invitations')
  await page.getByRole('button', { name: 'Send Invitation' }).click()
  await expect(cardOf(page, 'To Ben')).toContainText('Boathouse')
  // No query may be left in the address, or a reload could take up the same request again.
  expect(new URL(page.url()).search).toBe('')
})

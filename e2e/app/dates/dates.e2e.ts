/*
 * Follows ana's dates in the inbox: an invitation is accepted, exported, cancelled and rated;
 * another is answered on a second device while its sheet is open; and a call for help is made
 * without a network. The page does the visible part, while the backend is asked or driven directly
 * where a second device or a proof of delivery is needed. In the first test each step needs the
 * one before, since the card moves from the open invitations to "Upcoming" and on to "History".
 */
import type { Page } from '@playwright/test'
import type { DateInvitation } from '#core/records/dates.ts'
import { expect, test } from '../../kit/fixtures.ts'
import { loseAnswer } from '../../kit/lose-answer.ts'
import { otherDevice } from '../../kit/other-device.ts'
import { isConnected, place, start, startAs } from '../../kit/page-state.ts'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })

test('an invitation becomes a date, which goes into a calendar and is called off', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local, '/#/inbox?tab=dates')
  const cards = page.getByRole('article')
  await cards.filter({ hasText: 'Cleo' }).getByRole('button', { name: 'Review & Accept' }).click()
  const sheet = page.getByRole('dialog', { name: 'Date Invitation' })
  const yes = sheet.getByRole('button', { name: 'Accept Invitation' })
  await expect(yes).toBeDisabled()
  await sheet.getByRole('button', { name: '8:00 PM' }).click()
  await sheet.getByRole('button', { name: 'Two Left Feet' }).click()
  // A list of patterns demands just as many elements in the same order: one time and one place are
  // chosen, and nothing else is pressed.
  await expect(sheet.getByRole('button', { pressed: true })).toHaveText([/8:00 PM/, /Two Left Feet/])
  const waiting = page.getByRole('tab', { name: 'Schedules' })
  await expect(waiting).toContainText('2')
  // An impatient finger opens no other invitation beneath.
  await yes.dblclick()
  await expect(cards.filter({ hasText: 'Cleo' })).toHaveCount(0)
  await expect(sheet).toHaveCount(0)
  // The number fell from 2 to 1. Had the second click of the double click accepted another
  // invitation, it would have fallen further.
  await expect(waiting).toContainText('1')

  await button(page, /^Upcoming/).click()
  const date = cards.filter({ hasText: 'Cleo' })
  await expect(date).toContainText('8:00 PM')
  // The wait begins before the click, or a quick download could be over before anybody listens.
  const download = page.waitForEvent('download')
  await date.getByRole('button', { name: 'Download .ics' }).click()
  expect((await download).suggestedFilename()).toMatch(/\.ics$/)
  await date.getByRole('button', { name: 'Cancel Date' }).click()
  await loseAnswer(page, '/cancel')
  // The card and the dialog both have a "Cancel Date" button, so the confirming one is sought
  // inside the dialog.
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel Date' }).click()
  await expect(date).toHaveCount(0)

  await button(page, /^History/).click()
  await expect(cards.filter({ hasText: '8:00 PM' })).toContainText('Cancelled')
  // What has just appeared takes no tap yet.
  const stars = button(page, 'Rate 4 stars')
  // Repeats the whole block until the stars show. The short limits end a tap that came too early,
  // and the count keeps a later round from pressing again once the stars are there.
  await expect(async () => {
    if (!(await stars.count())) await button(page, 'Rate This Date').click({ timeout: 1000 })
    await expect(stars).toBeVisible({ timeout: 1000 })
  }).toPass()
  await stars.click()
  await button(page, 'Submit').click()
  await expect(button(page, 'Rate This Date')).toHaveCount(0)
})

test('an invitation that was accepted on another device can’t be accepted for another time', async ({
  page,
  context,
  local,
}) => {
  // The other device needs no page of its own: desk sends requests straight to the backend for the
  // same person.
  const desk = otherDevice(local, await local.signIn(context, 'ana'))
  await start(page, local, '/#/inbox?tab=dates')
  await isConnected(page)
  const card = page.getByRole('article').filter({ hasText: 'Cleo' })
  await card.getByRole('button', { name: 'Review & Accept' }).click()
  const sheet = page.getByRole('dialog', { name: 'Date Invitation' })
  await sheet.getByRole('button', { name: '8:00 PM' }).click()
  // Read through the page's own API helper, which gives the times and places in the form in which
  // accepting takes them.
  const [{ proposed_datetimes, locations }] = await page.evaluate(() =>
    window.ApiUtils!.get<[DateInvitation]>('/api/schedule/invitations/received'),
  )
  // Takes the first time offered, whereas the open sheet has 8:00 PM chosen. The card must end up
  // with 7:00 PM, so the answer that came first counts and the choice in the sheet is dropped.
  const yes = { selected_datetime: proposed_datetimes[0], selected_location: locations[0] }
  await desk('POST', '/api/schedule/invitations/1/accept', yes)
  // Nothing was tapped on this page: the sheet has to close because of what happened elsewhere.
  await expect(sheet).toHaveCount(0)
  await expect(page.getByText('This invitation was already responded to.')).toBeVisible()
  await button(page, /^Upcoming/).click()
  await expect(card).toContainText('7:00 PM')
})

test('a call for help goes on after Back, and says how it stands', async ({ page, context, local }) => {
  await startAs('ana', page, context, local, '/#/inbox?tab=dates')
  await button(page, /^Upcoming/).click()
  await page.getByRole('button', { name: /^Ben photo/ }).click()
  await expect.poll(() => place(page)).toBe('#/schedule/3')
  await button(page, "I've shared my location with a friend").click()
  // One of two items is ticked, so the button stays disabled and its label says what is still
  // needed.
  await expect(button(page, 'Check both items above')).toBeDisabled()
  await button(page, "I'm meeting in a public place").click()
  await button(page, 'Complete Safety Check').click()
  await expect(page.getByText('Safety check complete! Stay safe. +2 trust score!')).toBeVisible()

  // The network goes before the tap, so the first attempt is sure to fail and the later success
  // must come from a repeat.
  await context.setOffline(true)
  await button(page, 'Discreet Help').click()
  await expect(button(page, /^Could not send help request/)).toBeVisible({ timeout: 15_000 })
  // It goes on, wherever the person is.
  await page.goBack()
  await context.setOffline(false)
  await expect(page.getByText('Help request sent — stay safe')).toBeVisible({ timeout: 15_000 })
  // Lists what reached the backend. The first call has to name the place of the date, although it
  // was sent after the person had left that screen.
  const [call] = await local.asked('/api/schedule/scheduled/3/discreet-help')
  expect(call?.body).toMatchObject({ location_context: { name: 'Boathouse' } })
})

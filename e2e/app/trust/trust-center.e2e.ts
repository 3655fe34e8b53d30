/*
 * Follows the trust page through three situations: a settled member who reads it and returns to
 * where they came from, requests that fail on the first load and on a later refresh, and a
 * newcomer whose score rises while the page is open. The tests change people and replies on the
 * local backend and then look at the page. A changed score reaches an open page through the
 * 'trust_score_changed' event, which makes it ask again.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../../kit/fixtures.ts'
import { place } from '../../kit/page-state.ts'

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })
const score = '/api/trust/score/me'

test('the trust centre says where somebody stands and leads to the next step', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  // The way back has a query of its own, so the action must be joined to it with & and not with a
  // second question mark.
  await page.goto(`${local.app}/#/trust-center?returnTo=/search?a=1&resumeAction=like`)
  await expect(heading(page, 'Trusted Member')).toBeVisible()
  await expect(page.getByText('84', { exact: true })).toBeVisible()

  await page.getByRole('button', { name: 'Learn about tiers' }).click()
  const tiers = page.getByRole('dialog', { name: 'Trust tiers' })
  // Only the tier somebody is in carries 'You'; 84 points fall into 80-100.
  await expect(tiers.getByRole('listitem').filter({ hasText: 'You' })).toHaveText(/Trusted.*80-100 points/)
  await tiers.getByRole('button', { name: 'Got It' }).click()

  const behaviour = page.getByRole('button', { name: 'Toggle Behavior breakdown' })
  await expect(page.getByText('Response Rate')).toBeHidden()
  await expect(behaviour).toHaveAccessibleDescription(/^\d+\/\d+$/)
  await behaviour.click()
  await expect(page.getByText('Response Rate')).toBeVisible()

  await page.getByRole('button', { name: 'Return' }).click()
  await expect.poll(() => place(page)).toBe('#/search?a=1&resumeAction=like')
})

test('a lost network takes nothing away that was known', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  // Each path fails once, so the first load breaks and the retry gets real answers.
  const down = { method: 'GET', status: 500, times: 1 }
  for (const path of [score, '/api/trust/verification-status', '/api/trust/history'])
    await local.post('/local/reply', { ...down, path })
  await page.goto(`${local.app}/#/trust-center`)
  await expect(page.getByText("Couldn't load Trust Center")).toBeVisible()
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(heading(page, 'Trusted Member')).toBeVisible()

  await page.getByRole('button', { name: 'Toggle Verification breakdown' }).click()
  await expect(page.getByText('+15/15')).toBeVisible()
  await local.post('/local/reply', { ...down, path: score })
  // Listening starts before the event goes out, or a quick answer could be missed. Without waiting
  // for the failed answer, the checks below would pass on what was there before it.
  const answered = page.waitForResponse(reply => reply.url().endsWith(score))
  await local.post('/local/emit', { to: 'ana', event: 'trust_score_changed', payload: {} })
  await answered
  await expect(page.getByText('+15/15')).toBeVisible()
  await expect(heading(page, 'Trusted Member')).toBeVisible()
})

test('somebody who begins is no risk, and sees at once what their first points open', async ({
  page,
  context,
  local,
}) => {
  const be = (reputation_score: number, liveness_verified: boolean) =>
    local.patch('/local/people/ana', { profile: { reputation_score, liveness_verified } })
  await be(0, false)
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/trust-center`)
  await expect(heading(page, 'New Member')).toBeVisible()
  await page.getByRole('button', { name: 'Learn about tiers' }).click()
  const tiers = page.getByRole('dialog', { name: 'Trust tiers' })
  await expect(tiers).toContainText('This person recently joined')
  // With no points, no tier is marked as theirs.
  await expect(tiers.getByText('You', { exact: true })).toHaveCount(0)
  await tiers.getByRole('button', { name: 'Got It' }).click()

  const dates = page.getByRole('button', { name: 'Schedule Dates' })
  await expect(dates).toContainText('1 step left')
  await dates.click()
  await page.getByRole('button', { name: 'See my full trust progress' }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(place(page)).toBe('#/trust-center')

  // The page stays open: the backend changes first, then the event tells it to look. 60 points
  // open what was one step away.
  await be(60, true)
  await local.post('/local/emit', { to: 'ana', event: 'trust_score_changed', payload: {} })
  await expect(heading(page, 'Established Member')).toBeVisible()
  await expect(dates).toContainText('Unlocked')
})

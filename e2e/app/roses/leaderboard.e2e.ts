/*
 * Pages through the rose leaderboard until Ana's own row appears, then hides her and expects the
 * row to go.
 */
import { expect, test } from '../../kit/fixtures.ts'
import { startAs } from '../../kit/page-state.ts'

test('somebody finds themselves among the roses of the week, and goes into hiding', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local, '/#/rose-leaderboard')
  const places = page.getByRole('listitem')
  await expect(places.first()).toContainText('1st')
  const mine = places.filter({ has: page.getByText('Ana', { exact: true }) })
  const next = page.getByRole('button', { name: 'Next page' })
  while ((await next.isEnabled()) && !(await mine.count())) {
    // `count` doesn't wait. The first row therefore has to change before the loop looks again, or
    // it would search the old page and might skip Ana's.
    const before = await places.first().textContent()
    await next.click()
    await expect(places.first()).not.toHaveText(before!)
  }
  await expect(mine).toBeVisible()
  await page.getByRole('switch', { name: 'Hide from leaderboard' }).click()
  await expect(page.getByRole('switch', { name: 'Show on leaderboard' })).toBeVisible()
  await expect(mine).toHaveCount(0)
})

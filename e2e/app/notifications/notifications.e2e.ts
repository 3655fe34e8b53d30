/*
 * Opens the bell's list, filters it and follows two entries to the person they are about. Opening
 * an entry also marks it as read, and the counts checked later rest on that. On the last return to
 * the list the backend is told to fail, so the list must live on what the app already knew.
 */
import { expect, test } from '../../kit/fixtures.ts'
import { place, startAs } from '../../kit/page-state.ts'

test('the bell leads to what happened, and from there to whom it is about', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local)
  const button = (name: string | RegExp) => page.getByRole('button', { name })
  await button('Notifications, 4 unread').click()
  await button('Gifts').click()
  await expect(button(/^Unread: Ben sent you a gift/)).toBeVisible()
  await button('Parties').click()
  await expect(page.getByText('Nothing in this category')).toBeVisible()
  await button(/^All$/).click()

  await button(/Cleo likes you/).click()
  const profile = page.getByRole('dialog', { name: 'Profile of Cleo' })
  await profile.getByRole('button', { name: 'More actions' }).click()
  // Nobody can be called from here.
  await expect(profile.getByRole('menuitem')).toHaveText([/Report/])
  await profile.getByRole('button', { name: /^Close/ }).click()
  await button(/Cleo wrote to you/).click()
  await expect(button("View Cleo's profile").first()).toBeVisible()

  const list = '/api/notifications'
  // Ordered before going back, so that the failure is ready when the list asks again.
  await local.post('/local/reply', { method: 'GET', path: list, status: 500, times: 1 })
  await page.goBack()
  // What was known stays.
  await expect(button(/^Unread/)).toHaveCount(2)
  await button('Mark all as read').click()
  await expect(button(/^Unread/)).toHaveCount(0)
  await expect(button('Mark all as read')).toHaveCount(0)
  await page.goBack()
  await expect.poll(() => place(page)).toBe('#/explorer')
  // The exact name shows that the number is gone from the bell, not merely lower.
  await expect(button(/^Notifications/)).toHaveAccessibleName('Notifications')
})

/*
 * Signs in, loses the network while a second session is opened elsewhere, then signs in again,
 * checking that both the route and the unsent draft outlive the forced sign-out.
 */
import { expect, test } from '../../kit/fixtures.ts'
import { place, startAs } from '../../kit/page-state.ts'

test('whom another device signed out in a tunnel hears of it at its end, and comes back to the same chat', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local, '/#/chat/102')
  const field = page.getByPlaceholder('Type a message...')
  await field.fill('Half a letter')
  await context.setOffline(true)
  await expect(page.getByText('No internet connection.')).toBeVisible()
  // The page is offline at this moment, so it can learn of the other session only after
  // reconnecting.
  await local.post('/local/session', { of: 'ana' })
  await context.setOffline(false)
  await expect(page.getByText('you logged in from another device')).toBeVisible()

  const { email, password } = await local.person('ana')
  await page.getByLabel('Email').fill(email)
  const secret = page.getByLabel('Password', { exact: true })
  await secret.fill(password)
  await secret.press('Enter')
  await expect.poll(() => place(page)).toBe('#/chat/102')
  await expect(field).toHaveValue('Half a letter')
})

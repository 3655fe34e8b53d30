/*
 * Covers what stands between a person and the app, the terms and the safety primer, and the pages
 * with safety advice. The tests follow the links and buttons, and read the place after each
 * decision to see where it leads. Some start signed in as Ana; the last one starts as a visitor.
 */
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { place } from '../../kit/page-state.ts'

test('new terms come before the app, and the primer after them', async ({ page, context, local }) => {
  // Without the entry in `tips`, the primer is due as well, and it has to come after the terms.
  await local.patch('/local/people/ana', { profile: { needs_tos_acceptance: true }, tips: [] })
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/accept-terms`)
  const agree = page.getByRole('button', { name: 'I Agree' })
  await expect(agree).toBeDisabled()
  await page.getByText('I have read and agree').click()
  // `detail` is an object and no text that could be shown, so the alert has to use its own words.
  const refusal = { status: 500, body: { detail: {} } }
  await local.post('/local/reply', { method: 'POST', path: '/api/auth/accept-terms', ...refusal })
  await agree.click()
  await expect(page.getByRole('alert')).toHaveText('Could not save your agreement. Please try again.')
  // The checkbox isn't touched again: the agreement has to survive the failed attempt.
  await agree.click()

  await page.getByRole('button', { name: "I Understand, Let's Go" }).click()
  await expect.poll(() => place(page)).toBe('#/explorer')
  // A reload asks the service anew, so staying on the explorer shows that both answers were kept
  // there or on the device.
  await page.reload()
  await expect.poll(() => place(page)).toBe('#/explorer')
  await page.goBack()
  await expect.poll(() => place(page)).not.toMatch(/terms|primer/)
})

test('whoever does not agree is signed out', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/accept-terms`)
  await expect(page.getByRole('heading', { name: 'Our User Agreement' })).toBeVisible()
  await page.getByRole('button', { name: 'I do not agree' }).click()
  await expect.poll(() => place(page)).toBe('#/login')
  // Signing out has to remove the stored token too, not just change the page.
  expect(await page.evaluate(() => localStorage.getItem('jwt'))).toBeNull()
})

test('safety tips lead to the scams, which open one by one', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  const wrong = troubles(page)
  await page.goto(`${local.app}/#/safety`)
  await expect(page.getByRole('link', { name: '1-800-799-7233' })).toHaveAttribute('href', 'tel:+18007997233')
  await page.getByRole('link', { name: 'common dating scams' }).click()

  const romance = page.getByRole('button', { name: 'Romance scams' })
  const crypto = page.getByRole('button', { name: 'Investment' })
  await romance.click()
  await crypto.click()
  // Both stay open together, and closing one leaves the other as it is.
  await expect(page.getByText('The crisis is invented')).toBeVisible()
  await expect(page.getByText('The first gains look real')).toBeVisible()
  await romance.click()
  await expect(page.getByText('The crisis is invented')).toBeHidden()
  await expect(crypto).toHaveAttribute('aria-expanded', 'true')

  await page.getByRole('button', { name: 'Go back' }).last().click()
  await page.getByRole('link', { name: 'common dating scams' }).click()
  // Coming back starts with the section closed: what was open isn't remembered.
  await expect(crypto).toHaveAttribute('aria-expanded', 'false')
  expect(wrong).toEqual([])
})

test('visitors read the tips, and sign in for the scams', async ({ page, context, local }) => {
  // Runs before the app's own scripts, so the mark is there when they first read the storage.
  await context.addInitScript(() => localStorage.setItem('lu_launched_before', '1'))
  await page.goto(`${local.app}/#/safety`)
  await page.getByRole('link', { name: 'common dating scams' }).click()
  await expect.poll(() => place(page)).toBe('#/login?return=/scam-education')
})

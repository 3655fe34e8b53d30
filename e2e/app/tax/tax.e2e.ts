/*
 * Walks one person through the tax form: two presses of the submit button that must send nothing,
 * then one that sends everything. Focus shows which gap stopped a press, and the list of requests
 * the backend was asked shows what went out.
 */
import { expect, test } from '../../kit/fixtures.ts'
import { startAs } from '../../kit/page-state.ts'

test('a W-9 goes out whole or not at all', async ({ page, context, local }) => {
  await startAs('ana', page, context, local, '/#/settings')
  await page.getByRole('button', { name: 'Tax Profile' }).click()
  await expect(page.getByText('not_started')).toBeVisible()
  const submit = page.getByRole('button', { name: 'Submit W-9' })
  await submit.click()
  const first = page.getByLabel('Legal first name')
  await expect(first).toBeFocused()

  // Typed key by key as a person would, so 'nyc' has to be cut short on the way: the request below
  // carries 'ny'.
  for (const [label, text] of [
    ['Legal first name', 'Ana'],
    ['Legal last name', 'Reyes'],
    ['Address line 1', '1 Bleecker Street'],
    ['City', 'New York'],
    ['State (2-letter code)', 'nyc'],
    ['ZIP code', '10012'],
  ] as const)
    await page.getByLabel(label).pressSequentially(text)
  await page.getByLabel('Tax ID type').selectOption('ssn')
  const number = page.getByLabel('Social Security Number (SSN)')
  await number.fill('123-45-6789')
  await expect(number).toHaveAttribute('type', 'password')
  await page.getByRole('button', { name: 'Show tax ID' }).click()
  await expect(number).toHaveAttribute('type', 'text')
  await submit.click()
  const consent = page.getByRole('checkbox')
  await expect(consent).toBeFocused()
  expect(await local.asked('/api/tax/w9')).toEqual([])

  await consent.check()
  await submit.click()
  await expect(page.getByText('pending', { exact: true })).toBeVisible()
  // After sending, the number is gone from the form, while the name stays.
  await expect(number).toHaveValue('')
  await expect(first).toHaveValue('Ana')
  expect(await local.asked('/api/tax/w9')).toMatchObject([{ body: { state: 'ny', tax_id: '123-45-6789' } }])
})

/*
 * Walks one person through the gift shop in a single long test, where each stage lives on what the
 * last one left. A heart is bought and kept, then given to Ben, points are cashed out, and the
 * Memory Box has to show the traces of it. The starting wallet is set so that the amounts just
 * fit, and the last steps lead back to the shop by way of Ben's profile.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../../kit/fixtures.ts'

/**
 * Strings have to match the whole name, which keeps similar labels apart; a regular expression is
 * matched as it is written.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' })

test('the shop keeps a gift for later and gives it away, and points become money', async ({
  page,
  local,
}) => {
  await local.signIn(page.context(), 'ana')
  // The heart costs 600 of the 700 cents and leaves 100, just the price of a flower. The 1240
  // points come to $12.40, one cent for each.
  await local.patch('/local/people/ana', { wallet: { balance_cents: 700, points_balance: 1240 } })
  const ben = await local.person('ben')
  await page.goto(`${local.app}/#/gifts?to=${ben.profile_secure_id}`)

  const buy = button(page, /^Buy & Save: Heart/)
  await buy.click()
  await button(page, 'Buy Heart · $6.00').click()
  await expect(page.getByText('❤️ Heart added to inventory!')).toBeVisible()
  // A dollar is left, for a flower.
  await expect(buy).toHaveCount(0)
  await button(page, 'Send Flower now').click()
  // A locator is looked up anew at each use, so this one also serves for the sheet that opens at
  // the end of the test.
  const sheet = page.getByRole('dialog', { name: 'Send Flower' })
  await expect(sheet.getByText('Sending to Ben')).toBeVisible()
  await sheet.getByRole('button', { name: 'Close', exact: true }).click()
  await expect(sheet).toHaveCount(0)

  await button(page, 'Send Heart').click()
  const kept = page.getByRole('dialog', { name: 'Send Heart' })
  // A kept gift has no recipient yet, even though the shop was opened with Ben in its address, so
  // sending waits for a choice.
  await expect(kept.getByRole('button', { name: 'Send Gift' })).toBeDisabled()
  await kept.getByRole('button', { name: 'Ben' }).click()
  await kept.getByLabel('Add a message (optional)').fill('For the bread')
  await kept.getByRole('button', { name: 'Send Gift' }).click()
  await expect(page.getByText('❤️ sent to Ben!')).toBeVisible()
  // There was one heart in the inventory, and giving it away has used it up.
  await expect(button(page, 'Send Heart')).toHaveCount(0)

  await button(page, 'Cash Out').click()
  const cashout = page.getByRole('dialog', { name: 'Cash Out Points' })
  // One point more than the balance is refused; the next try takes exactly the 1240 that are
  // there.
  await cashout.getByLabel(/Points to cash out/).fill('1241')
  await cashout.getByRole('button', { name: 'Request Cash Out' }).click()
  await expect(page.getByText('Insufficient points balance')).toBeVisible()
  await cashout.getByLabel(/Points to cash out/).fill('1240')
  await expect(cashout.getByText('Estimated payout: $12.40')).toBeVisible()
  await cashout.getByRole('button', { name: 'Request Cash Out' }).click()
  await expect(page.getByText('Cash-out approved! $12.40 will be processed.')).toBeVisible()
  await expect(page.getByText('Earn Points from Gifts')).toBeVisible()

  await page.getByRole('link', { name: /Memory Box/ }).click()
  await page.getByRole('tab', { name: 'Sent' }).click()
  await expect(page.getByRole('listitem').first()).toContainText('"For the bread"')
  await page.getByRole('tab', { name: 'Wallet' }).click()
  // The cash-out comes first in the wallet's list, above the earlier purchase, as a negative
  // amount with a thousands separator.
  await expect(page.getByRole('listitem').first()).toContainText(/Cash-out.*-1,240 pts/)
  await page.getByRole('tab', { name: 'Received' }).click()
  await button(page, 'Profile of Ben').first().click()
  await page
    .getByRole('dialog', { name: 'Profile of Ben' })
    .getByRole('button', { name: 'Send Gift' })
    .click()
  await button(page, 'Send Flower now').click()
  // Coming from the profile, the shop knows its recipient again without anybody being chosen.
  await expect(sheet.getByText('Sending to Ben')).toBeVisible()
})

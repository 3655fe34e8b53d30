/*
 * Accepts Cleo's invitation with a double click and prints the dialogs and cards that are there
 * afterwards.
 */
import { expect, test } from '../kit/fixtures.ts'
import { startAs } from '../kit/page-state.ts'
test('double tap', async ({ page, context, local }) => {
  await startAs('ana', page, context, local, '/#/inbox?tab=dates')
  const cards = page.getByRole('article')
  await cards.filter({ hasText: 'Cleo' }).getByRole('button', { name: 'Review & Accept' }).click()
  const sheet = page.getByRole('dialog', { name: 'Date Invitation' })
  await sheet.getByRole('button', { name: '8:00 PM' }).click()
  await sheet.getByRole('button', { name: 'Two Left Feet' }).click()
  // The second press comes at once, on whatever stands in that place by then; the pause lets its
  // effects show before the print.
  await sheet.getByRole('button', { name: 'Accept Invitation' }).dblclick()
  await page.waitForTimeout(1500)
  console.log('DIALOGS', await page.getByRole('dialog').allInnerTexts(), await cards.allInnerTexts())
})

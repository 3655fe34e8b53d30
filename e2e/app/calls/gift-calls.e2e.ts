/*
 * Checks that calling back from the call history asks for the gift that the person called demands,
 * and that paying it both makes their window ring and sends the gift to them.
 */
import { openCallWindow } from '../../kit/call-window.ts'
import { expect, test } from '../../kit/fixtures.ts'

test('whoever is called back and asks for a gift is the one who gets it', async ({ browser, local }) => {
  // 1000 cents is the least gift accepted, and it appears as $10.00 on the button.
  const settings = { explorer_call_policy: 'gift_required', call_gift_min_cents: 1000 }
  await local.patch('/local/people/ben', { settings })
  const ben = await openCallWindow(browser, local, 'ben')
  const ana = await openCallWindow(browser, local, 'ana', `${local.app}/#/call-history`)
  await ana
    .getByRole('button', { name: /^Call back Ben/ })
    .first()
    .click()
  const gift = ana.getByRole('dialog', { name: /requires a gift/ })
  await expect(gift).toHaveAccessibleName('Ben requires a gift to receive calls')
  await gift.getByRole('button', { name: /Gift & Call · \$10\.00$/ }).click()
  await expect(ben.getByRole('alertdialog', { name: /Incoming/ })).toBeVisible()
  const { profile_secure_id } = await local.person('ben')
  // Exactly one gift may have been sent, addressed to ben and not to the caller.
  expect(await local.asked('/api/gifts/send', 'POST')).toMatchObject([
    { body: { receiver_profile_secure_id: profile_secure_id } },
  ])
  for (const page of [ana, ben]) await page.context().close()
})

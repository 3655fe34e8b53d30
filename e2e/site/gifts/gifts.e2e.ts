/*
 * Follows gifts and money through the shop, the memory box and the rose ranking. The first test
 * sets a wallet with known sums and spends it step by step, so later expectations depend on the
 * earlier purchases. The others check what shows when the shop's requests fail, and what visitors
 * and members may see and change in the ranking. The pages are watched from outside, with the
 * backend's answers as the measure.
 */
import type { Page } from '@playwright/test'
import { barriers } from '../../kit/barriers.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { isConnected } from '../../kit/page-state.ts'

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' })

test('gifts on the site: bought, given, remembered, and points that become money', async ({
  page,
  context,
  local,
}) => {
  const wrong = troubles(page)
  await page.setViewportSize({ width: 1280, height: 800 })
  await local.signIn(context, 'ana')
  // The sums are chosen for what follows: $9.00 pays for a Heart at $6.00 and leaves $3.00, which
  // is too little for Chocolate at $5.00.
  await local.patch('/local/people/ana', { wallet: { balance_cents: 900, points_balance: 1240 } })
  await page.goto(`${local.site}/gifts/`)

  await button(page, /^Buy & Save: Heart/).click()
  // What takes money names the price.
  expect(await local.asked('/api/gifts/buy', 'POST')).toEqual([])
  await button(page, 'Buy Heart · $6.00').click()
  await expect(page.getByText('❤️ Heart added to your inventory!')).toBeVisible()
  await expect(page.getByText('$3.00').first()).toBeVisible()
  // The backend has the last word on what is too dear.
  await button(page, 'Send Chocolate now').click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Ben' }).click()
  await dialog.getByLabel('Add a message').fill('For the bread')
  await dialog.getByRole('button', { name: 'Send Chocolate · $5.00' }).click()
  await expect(page.getByText(/insufficient balance/)).toBeVisible()
  // A refused gift keeps its message, so nobody has to write it again.
  await expect(dialog.getByLabel('Add a message')).toHaveValue('For the bread')
  expect(await barriers(page, '[role=dialog]')).toEqual([])
  await page.keyboard.press('Escape')

  await button(page, 'Send Heart').click()
  await dialog.getByRole('button', { name: 'Ben' }).click()
  await dialog.getByLabel('Add a message').fill('For the bread')
  // This Heart comes from the inventory and is paid for already, so the button names no price.
  await dialog.getByRole('button', { name: 'Send Gift' }).click()
  await expect(dialog).toHaveCount(0)
  // It was the last Heart, and with it goes the button to send one.
  await expect(button(page, 'Send Heart')).toHaveCount(0)

  await button(page, 'Cash Out').click()
  await dialog.getByLabel('Points to cash out').fill('1240')
  // A point is worth a cent: 1240 points make $12.40, and cashing out all of them leaves 0.
  await expect(dialog.getByText('$12.40')).toBeVisible()
  await dialog.getByRole('button', { name: 'Request Cash Out' }).click()
  await expect(dialog).toHaveCount(0)
  await expect(page.getByText('0 Points', { exact: true })).toBeVisible()

  await page.getByRole('link', { name: 'Memory Box' }).click()
  await page.getByRole('tab', { name: 'Sent' }).click()
  // The newest gift stands first. It is the Heart, since the Chocolate with the same message was
  // refused.
  await expect(page.getByRole('listitem').first()).toContainText('“For the bread”')
  await page.getByRole('tab', { name: 'Wallet' }).click()
  await expect(page.getByRole('listitem').first()).toContainText(/Cash-out.*-1,240 pts/)
  await button(page, /Points earned/)
    .first()
    .click()
  // An entry of the wallet opens to show whom the points came from.
  await expect(dialog.getByText('Received from')).toBeVisible()
  await page.keyboard.press('Escape')
  await page.getByRole('tab', { name: 'Received' }).click()
  await button(page, 'Cleo').first().click()
  await expect(dialog.getByRole('heading', { name: 'Cleo' })).toBeVisible()
  await page.keyboard.press('Escape')

  // Somebody nearby got something spectacular: nothing beneath it is out of reach.
  await isConnected(page)
  const gift = { item_emoji: '💎', message: 'A diamond nearby!' }
  await local.post('/local/emit', { to: 'ana', event: 'gift_cascade', payload: gift })
  await expect(page.getByText(gift.message)).toBeVisible()
  // Playwright doesn't click what another element covers, so this press also shows that the
  // pointer gets through the effect.
  await page.getByRole('tab', { name: 'Sent' }).click()
  await expect(page.getByText(gift.message)).toHaveCount(0)
  // The Chocolate was refused on purpose, and a line with 400 is the expected trace of that.
  // Anything else in the list fails the test.
  expect(wrong.filter(line => !line.includes('400'))).toEqual([])
})

test('a shop that could not be loaded shows no empty purse', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  await page.route('**/api/gifts/**', route => route.fulfill({ status: 500, json: {} }))
  await page.goto(`${local.site}/gifts/`)
  await expect(page.getByText('The gift shop could not be loaded')).toBeVisible()
  // A missing balance must not look like one of zero, so the whole line has to be absent until the
  // wallet has been read.
  await expect(page.getByText('Available Balance')).toHaveCount(0)
  await page.unroute('**/api/gifts/**')
  await button(page, 'Try again').click()
  await expect(page.getByText('Available Balance')).toBeVisible()
})

test('visitors read the week’s roses; whoever is signed in can leave the ranking', async ({
  page,
  context,
  local,
}) => {
  // Limited to the main part, as lists in the header or footer would shift which item comes first.
  const places = page.getByRole('main').getByRole('listitem')
  await page.goto(`${local.site}/rose-leaderboard/`)
  await expect(places.first()).toContainText(/1st.*Cleo.*Rose King\/Queen.*12/)
  await button(page, 'Next →').click()
  // The second page goes on at 21, so a page holds twenty places.
  await expect(places.first()).toContainText('#21')
  await expect(page.getByRole('switch')).toHaveCount(0)

  await local.signIn(context, 'cleo')
  // The page was loaded for a visitor and has to be loaded anew to take up the sign-in.
  await page.reload()
  const choice = page.getByRole('switch', { name: 'Show me on the leaderboard' })
  await expect(choice).toBeChecked()
  await choice.click()
  await expect(page.getByText('You are now hidden from the leaderboard')).toBeVisible()
  await page.reload()
  // First place must be on the page before the absence of a name means anything; an empty list
  // would have no Cleo either.
  await expect(places.first()).toContainText('1st')
  await expect(places.first()).not.toContainText('Cleo')
})

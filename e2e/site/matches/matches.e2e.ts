import { barriers } from '../../kit/barriers.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'

test.use({ viewport: { width: 1440, height: 900 } })

test('somebody answers a like, and writes to the match', async ({ page, context, local }) => {
  const wrong = troubles(page)
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/matches/`)
  const cards = page.getByRole('article')
  await expect(cards.first()).toBeVisible()
  expect(await barriers(page)).toEqual([])
  const before = await cards.count()
  await page.getByRole('tab', { name: 'Likes You' }).click()
  const name = (await cards.first().getAttribute('aria-label'))!
  await cards.first().hover()
  await cards.first().getByRole('button', { name: 'Like back' }).click()
  await expect(page.getByText(`It's a match with ${name.split(',')[0]}!`)).toBeVisible()
  await expect(page.getByRole('tab', { name: 'Mutual' })).toHaveAttribute('aria-selected', 'true')
  await expect(cards).toHaveCount(before + 1)
  await expect(cards.first()).toHaveAttribute('aria-label', name)

  // By the keyboard, the actions appear with the focus.
  await cards
    .first()
    .getByRole('button', { name: /^View profile/ })
    .press('Enter')
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.keyboard.press('Escape')
  await cards.first().getByRole('button', { name: 'Message' }).press('Enter')
  await expect(page).toHaveURL(/\/messages\/.*with=/)
  expect(wrong).toEqual([])
})

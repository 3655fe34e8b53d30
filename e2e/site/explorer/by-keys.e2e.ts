/*
 * Ben passes somebody and takes it back using only the keyboard. After each step the focus has to
 * stay where he was working.
 */
import { expect, test } from '../../kit/fixtures.ts'

test('by keys alone: past the bar, pass somebody, take it back, and never lose the place', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ben')
  await page.goto(`${local.site}/explorer/`)
  const cards = page.getByRole('article')
  // Locators are looked up anew at each use, so first means whichever card leads at that moment.
  // The names read below tell whether it has changed.
  const [first, second] = [cards.nth(0), cards.nth(1)]
  await expect(second).toBeVisible()
  const name = await first.getAttribute('aria-label')
  const next = await second.getAttribute('aria-label')

  await page.getByRole('button', { name: 'Skip to content' }).press('Enter')
  await expect(page.getByRole('main')).toBeFocused()

  await first.getByRole('button', { name: 'Pass' }).press('Enter')
  await expect(first).toHaveAccessibleName(next!)
  // Browsers drop the focus to the body when its element is removed.
  await expect.poll(() => page.evaluate(() => document.activeElement?.tagName)).not.toBe('BODY')
  // From beside the card that has gone, Tab leads to the next one.
  await page.keyboard.press('Tab')
  await expect(first.getByRole('link', { name: 'View profile' })).toBeFocused()

  await page.getByRole('button', { name: 'Undo' }).press('Enter')
  await expect(first).toHaveAccessibleName(name!)
  await expect(first.getByRole('link', { name: 'View profile' })).toBeFocused()
})

/*
 * One case is played twice on one page that two detectives hand to each other. In the first game
 * each pins clues without seeing the other's pins, then the shared board shows both counts, and
 * the accusation fails once and succeeds once. The second game starts without pins and is left
 * until its time runs out. The steps depend on each other, because the counts on the board are the
 * sum of the earlier calls of pin.
 */
import type { Page } from '@playwright/test'
import { barriers } from '../kit/barriers.ts'
import { expect, test, troubles } from '../kit/fixtures.ts'

/**
 * A name given as a string matches a part of the button's name in any case, so the title of a clue
 * is enough to find its button.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).click()
/**
 * The same suspect has a card on more than one screen, so the id of the list says which is meant.
 */
const card = (page: Page, of: string, name: string) => page.locator(`#${of} .suspect`, { hasText: name })

async function pin(page: Page, clue: string, suspect: string) {
  await press(page, clue)
  // The suspect's button is looked for inside the article of this clue, since other articles may
  // offer the same names.
  await page.getByRole('article').filter({ hasText: clue }).getByRole('button', { name: suspect }).click()
}
/** Both detectives name somebody, one after the other. */
async function accuse(page: Page, a: string, b: string) {
  await press(page, 'Accuse')
  const dialog = page.getByRole('dialog', { name: 'The Accusation' })
  for (const [detective, suspect] of [
    ['Detective A', a],
    ['Detective B', b],
  ]) {
    await expect(dialog.getByRole('status')).toHaveText(`${detective} is choosing`)
    // Checked for both detectives: on the second turn it also shows that the first one's choice
    // hasn't been carried over.
    await expect(dialog.getByRole('button', { name: 'Confirm' })).toBeDisabled()
    await dialog.getByRole('button', { name: suspect }).click()
    await dialog.getByRole('button', { name: 'Confirm' }).click()
  }
}

test('two share a phone: each pins alone, they talk, disagree, agree, and once they talk for too long', async ({
  page,
  local,
}) => {
  const wrong = troubles(page)
  await page.clock.install()
  await page.goto(`${local.site}/games/whodunit/`)
  await press(page, 'Start Investigation')
  await press(page, 'Open Case File')
  await press(page, 'Hand Over to Detective A')
  await press(page, 'Begin Investigation')
  await pin(page, 'The Open Window', 'Counsel Long')
  await pin(page, 'The Study', 'Counsel Long')
  await expect(card(page, 'investSuspects', 'Counsel Long')).toContainText('2')
  expect(await barriers(page)).toEqual([])

  await press(page, 'Done Investigating')
  await expect(page.getByRole('heading', { name: 'Pass the phone to Detective B' })).toBeVisible()
  await press(page, 'Begin Investigation')
  await expect(page.getByRole('button', { name: 'The Open Window' })).toHaveCount(0)
  // Detective A's two pins on this suspect must not show through to Detective B.
  await expect(card(page, 'investSuspects', 'Counsel Long')).not.toContainText('2')
  await pin(page, 'Changed for Midnight', 'Counsel Long')
  // Another language takes no pin away.
  await press(page, 'Switch language')
  await expect(card(page, 'investSuspects', 'Luật sư Long')).toContainText('1')
  await press(page, 'Switch language')
  await press(page, 'Done Investigating')

  await card(page, 'boardSuspects', 'Counsel Long').click()
  const file = page.getByRole('dialog', { name: 'Counsel Long' })
  // Two pins by A and one by B, now side by side; the pattern allows for line breaks between
  // number and label.
  await expect(file).toContainText(/2\s*Det. A pins\s*1\s*Det. B pins/)
  // The suspect's file has to be closed before the accusation, whose button lies outside it.
  await page.keyboard.press('Escape')
  await accuse(page, 'Counsel Long', 'Madam Linh')
  const disagreement = page.getByRole('dialog', { name: 'No Consensus' })
  await expect(disagreement).toContainText(/Detective A accused\s*Counsel Long/)
  expect(await barriers(page)).toEqual([])
  await press(page, 'Keep Discussing')
  await accuse(page, 'Counsel Long', 'Counsel Long')
  await expect(page.getByRole('heading', { name: 'CASE SOLVED!' })).toBeVisible()
  expect(await barriers(page)).toEqual([])

  await press(page, 'Play Again')
  await press(page, 'Hand Over to Detective A')
  // Both turns of the new game are passed without a pin. A count of 0 in each shows that the pins
  // of the first game are gone.
  for (const _ of [1, 2]) {
    await press(page, 'Begin Investigation')
    await expect(page.locator('#investPinCount')).toHaveText('0')
    await press(page, 'Done Investigating')
  }
  await press(page, 'Accuse')
  // The text means minutes and seconds, so twenty minutes pass while the accusation is open; its
  // dialog has to go with them.
  await page.clock.runFor('20:00')
  await expect(page.getByRole('heading', { name: "TIME'S UP" })).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(wrong.filter(line => !line.includes('restore-session'))).toEqual([])
})

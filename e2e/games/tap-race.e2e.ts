/*
 * Two racers take turns on one phone, with the page's clock moved by the test. Ana taps before the
 * signal in all ten rounds, which gives her a fixed time; Ben waits for each challenge and answers
 * it by key. Names left empty are dropped on the way, which the setup screen shows when it is
 * opened again.
 */
import { expect, test, troubles } from '../kit/fixtures.ts'

test.use({ hasTouch: true, isMobile: true })

test('two pass the phone: one is always too early, the other waits for the challenges', async ({
  page,
  local,
}) => {
  const wrong = troubles(page)
  await page.clock.install()
  await page.goto(`${local.site}/games/tap-race/`)
  const press = async (name: string) => {
    await page.getByRole('button', { name, exact: true }).tap()
    // A screen takes no taps as it comes.
    await page.clock.runFor(400)
  }
  await press("Let's Go")
  await press('Setup Players')
  await page.getByPlaceholder('Racer 1 name').fill('Ana')
  // The handler must be in place before the press, as the dialog holds up the page until it is
  // answered.
  page.once('dialog', dialog => {
    expect(dialog.message()).toBe('Need at least 2 racers with names!')
    return dialog.accept()
  })
  await press('Start Race')
  await press('+ Add Player')
  // Field 2 stays empty, so Ben in field 3 becomes player 2 of 2, and is found in field 2 at the
  // end.
  await page.getByPlaceholder('Racer 3 name').fill('Ben')
  await press('Start Race')

  await expect(page.getByText('PLAYER 1 / 2')).toBeVisible()
  await press('Go!')
  const card = page.getByText('Tap to continue')
  for (let round = 1; round <= 10; round++) {
    await page.getByText('GET READY...').tap()
    await expect(page.getByText('FAUL!')).toBeVisible()
    await page.clock.runFor(200)
    await card.tap()
  }
  // Ten fouls add up to 20.00 s, which is 2 s for each.
  await expect(page.getByText('20.00s')).toBeVisible()
  await page.clock.runFor(400)
  await press('▸ Next Player')

  await expect(page.getByText('Can you beat the previous time?')).toBeVisible()
  await press('Go!')
  const ready = page.getByText('GET READY...')
  for (let round = 1; round <= 10; round++) {
    await expect(page.getByText(`ROUND ${round}/10`)).toBeVisible()
    // The wait differs from round to round, so time goes on in steps of 200 ms until the text is
    // gone; a key before that would be a foul.
    while (await ready.isVisible()) await page.clock.runFor(200)
    // Whatever is asked for: a key finds the first answer, or the screen where there is none.
    await page.keyboard.press((await page.locator('[data-answer]').count()) ? 'q' : 'Space')
    await expect(card).toBeVisible()
    // Nobody touches the card: it goes by itself.
    await page.clock.runFor(1800)
  }
  await page.clock.runFor(400)
  await press('▸ See Results')
  // The first answer may be a wrong one, so Ben's time isn't known and either name will do.
  await expect(page.getByText('BEN WINS!').or(page.getByText('ANA WINS!'))).toBeVisible()
  await expect(page.getByText('Ana — 10 faul starts')).toBeVisible()
  await press('Home')
  await press("Let's Go")
  await press('Setup Players')
  await expect(page.getByPlaceholder('Racer 2 name')).toHaveValue('Ben')
  expect(wrong.filter(line => !line.includes('restore-session'))).toEqual([])
})

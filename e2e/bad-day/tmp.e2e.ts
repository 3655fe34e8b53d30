/*
 * Presses "Send Flower now" in three rounds and prints how many dialogs and "Sending to" texts
 * show after each press, with a screenshot per round.
 */
import { Phone } from './day.ts'
import { test } from '../kit/fixtures.ts'
test('x', async ({ browser, local }) => {
  const ana = await Phone.of('ana', browser, local)
  const ben = await local.person('ben')
  for (let i = 0; i < 3; i++) {
    await ana.open(`/#/gifts?to=${ben.profile_secure_id}`)
    if (i === 2) await ana.page.waitForTimeout(1500)
    await ana.button('Send Flower now').click()
    // The waits add up, to roughly 0, 300 and 1800 ms after the click.
    for (const t of [0, 300, 1500]) {
      await ana.page.waitForTimeout(t)
      console.log(i, t, await ana.page.getByRole('dialog').count(), await ana.page.getByText(/^Sending to/).count(), ana.page.url())
    }
    await ana.page.screenshot({ path: `/tmp/bd-${i}.png` })
  }
})

/*
 * Opens the first entry of each list page with Ctrl held, and checks that it lands in a tab of its
 * own while the list keeps its address and shows no dialog.
 */
import { expect, test } from '../../kit/fixtures.ts'

test.use({ viewport: { width: 1440, height: 900 } })

const listed: [page: string, place: string, opens: RegExp][] = [
  ['explorer', 'main article', /\/profile\/[0-9a-f]{32}$/],
  ['matches', 'main article', /\/profile\/[0-9a-f]{32}$/],
  ['messages', '[aria-label="Conversations"] li', /\/messages\/\?with=/],
  ['parties', 'main article', /\/parties\/\?id=\d+$/],
]

test('whoever is listed opens in another tab with Ctrl, and this page stays as it was', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  for (const [name, place, opens] of listed) {
    await page.goto(`${local.site}/${name}/`)
    // The wait for the tab starts before the click, since a tab that opens quickly would otherwise
    // be missed.
    const [tab] = await Promise.all([
      context.waitForEvent('page'),
      page
        .locator(place)
        .first()
        .click({ modifiers: ['Control'] }),
    ])
    await expect(tab).toHaveURL(opens)
    await tab.close()
    await expect(page).toHaveURL(`${local.site}/${name}/`)
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }
})

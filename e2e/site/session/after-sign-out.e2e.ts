import { existsSync } from 'node:fs'
import { expect, test } from '../../kit/fixtures.ts'

// The small Chromium of the other tests keeps no page in its memory, and Playwright tells the whole one not to.
const CHROMIUM = process.env.CHROMIUM || '/usr/bin/chromium'
test.use({
  launchOptions: { executablePath: CHROMIUM, ignoreDefaultArgs: ['--disable-back-forward-cache'] },
})
test.skip(!existsSync(CHROMIUM), 'needs the whole Chromium')

test('a step back after a sign-out shows nothing of the person who left', async ({
  page,
  context,
  local,
}) => {
  // A page out of the memory doesn't load.
  const back = () => page.goBack({ waitUntil: 'commit' })
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/password-reset/forgot/?first`)
  await page.evaluate(() => document.body.append('Only for Ana'))
  await page.goto(`${local.site}/password-reset/forgot/?second`)
  await back()
  await expect(page.getByText('Only for Ana')).toBeVisible()
  await page.goForward({ waitUntil: 'commit' })
  await page.evaluate(() => window.AuthUtils!.logout())
  await page.waitForURL(`${local.site}/`)

  const shown = page.waitForEvent('load')
  await back()
  await shown
  await expect(page.locator('body')).toBeVisible()
  await expect(page.getByText('Only for Ana')).toHaveCount(0)
})

import type { Page } from '@playwright/test'

/** Milliseconds for placeholders to go: some pages show one for good. */
const PATIENCE = 5000

/** Listens to a page from its start. The returned function waits until everything has come and no placeholder is left. */
export function calmOf(page: Page) {
  let awaited = 0
  page.on('request', () => awaited++)
  page.on('requestfinished', () => awaited--)
  page.on('requestfailed', () => awaited--)
  const isBusy = () =>
    page
      .evaluate(() =>
        [...document.querySelectorAll('[aria-busy="true"], .skeleton')].some(part =>
          part.checkVisibility({ visibilityProperty: true }),
        ),
      )
      // It is on its way to another address.
      .catch(() => true)
  return async () => {
    const end = Date.now() + PATIENCE
    // Playwright's "networkidle" comes once a page, and says nothing of the screens that follow.
    for (let quiet = 0; quiet < 6; quiet = awaited || (Date.now() < end && (await isBusy())) ? 0 : quiet + 1)
      await page.waitForTimeout(50)
  }
}

/*
 * Tries the shared interface components one by one in a browser: toasts, sounds, tier colours,
 * tips, the checklist, the select, the registration bar and the footer. Most tests open a section
 * of the examples page and use it as a person would, reaching into the window's globals where the
 * screen does not tell enough. The registration bar and the footer depend on the markup around
 * them, so these tests serve small pages of their own.
 */
import type { Page } from '@playwright/test'
import { expect, test, troubles } from '../../kit/fixtures.ts'

test.use({ warm: true })

const examples = '/local/examples/'
/** A page of its own that loads one shared component. */
async function pageWith(page: Page, address: string, body: string, script: string) {
  // Only the document is made up. It is served under an address of the site, so the root-relative
  // style sheet and script load from there.
  await page.route(address, route =>
    route.fulfill({
      contentType: 'text/html',
      body: `<!doctype html><link rel="stylesheet" href="/css/site.css">${body}<script src="/js/shared/components/${script}.js"></script>`,
    }),
  )
  await page.goto(address)
}

test('toasts show one at a time, wait under the mouse and close by hand', async ({ page, local }) => {
  await page.goto(`${local.site}${examples}#toasts`)
  await page.getByRole('button', { name: 'Error' }).click()
  const error = page.getByRole('alert')
  // The mouse stays on the toast from here on, which keeps it open while the next one waits.
  await error.hover()
  await page.evaluate(() => window.ToastUtils!.show('Using your last known location'))
  await expect(error).toHaveText(/Could not open chat/)
  await expect(page.locator('.lu-toast')).toHaveCount(1)
  await error.getByRole('button', { name: 'Dismiss notification' }).click()
  await expect(page.locator('.lu-toast')).toHaveText(/Using your last known location/)
  const place = async () => {
    const { x, y, width } = (await page.locator('.lu-toast').boundingBox())!
    return [x, y, width]
  }
  // The width is 390 − 32 = 358: the window less 16 pixels on either side. Polled, because the
  // toast may still be moving into place.
  await expect.poll(place).toEqual([16, 60, 390 - 32])
})

test('toasts show in the app, too', async ({ page, local }) => {
  await page.goto(local.app)
  await page.waitForFunction(() => window.ToastUtils)
  await page.evaluate(() => window.ToastUtils!.show('Saved', 'success'))
  await expect(page.getByRole('status').filter({ hasText: 'Saved' })).toBeVisible()
})

test('every recorded sound is served and plays; call tones end on demand', async ({ page, local }) => {
  const wrong = troubles(page)
  await page.goto(`${local.site}${examples}#sounds`)
  const lengths = await page.evaluate(async () => {
    const files = [
      ...Object.values((window.SoundUtils as unknown as { _files: Record<string, string> })._files),
      ...['incoming-call', 'outgoing-call', 'call-connected', 'call-ended', 'busy-tone', 'declined'].map(
        name => `/sounds/call/${name}.wav`,
      ),
    ]
    const length = async (file: string) => {
      const audio = new Audio(file)
      // A file that cannot be loaded rejects, and through Promise.all that fails the whole test.
      await new Promise((resolve, reject) => {
        audio.addEventListener('canplaythrough', resolve)
        audio.addEventListener('error', reject)
      })
      return audio.duration
    }
    return Promise.all(files.map(length))
  })
  // Six call tones are named above, so the other nine come from the component's own list. A sound
  // added there changes this number.
  expect(lengths).toHaveLength(15)
  // The shortest sound decides. A length that is not a number would make the minimum NaN and fail
  // here, too.
  expect(Math.min(...lengths)).toBeGreaterThan(0.3)

  await page.getByRole('button', { name: 'Incoming call' }).click()
  const rings = () => page.evaluate(() => window.CallSoundManager!.isPlaying('incoming'))
  await expect.poll(rings).toBe(true)
  await page.getByRole('button', { name: 'Stop the call tones' }).click()
  // Asked once and not polled: the tones have to be silent as soon as the click is done.
  expect(await rings()).toBe(false)
  await page.getByRole('button', { name: 'Hamper gift' }).click()
  const playing = () =>
    page.evaluate(
      () => (window.SoundUtils as unknown as { _assetPlayers: Map<unknown, unknown> })._assetPlayers.size,
    )
  await expect.poll(playing).toBe(1)
  // The player has to leave the map when its sound ends; otherwise players would pile up.
  await expect.poll(playing).toBe(0)
  expect(wrong).toEqual([])
})

test('tier colours come from the style sheet; an explanation closes when the page lets it', async ({
  page,
  local,
}) => {
  await page.goto(`${local.site}${examples}#trust`)
  const colours = await page.evaluate(() =>
    ['trusted', 'established', 'building', 'new', 'at_risk', 'gold', undefined].map(tier =>
      window.TrustTierColors!.get(tier),
    ),
  )
  // An unknown tier and a missing one both get the colour of new, #9ca3af.
  expect(colours).toEqual(['#22c55e', '#3b82f6', '#eab308', '#9ca3af', '#ef4444', '#9ca3af', '#9ca3af'])
  await expect(page.getByRole('heading', { name: /Tier$/ })).toHaveCount(5)
  await page.getByRole('button', { name: 'Close' }).first().click()
  await expect(page.getByRole('heading', { name: 'Trusted Tier' })).toHaveCount(0)
})

test('a dismissed tip stays away and is told to the service once', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}${examples}#tips`)
  const tip = page.getByRole('complementary').filter({ hasText: 'Say hello first' })
  // The second click must neither add the key again nor send a second request.
  await tip.getByRole('button', { name: 'Dismiss tip' }).dblclick()
  await expect(tip).toHaveCount(0)
  expect(await page.evaluate(() => localStorage.edu_dismissed)).toBe('["safety_primer","example_info"]')
  const told = async () => (await local.asked('/api/education/dismiss')).map(({ body }) => body)
  await expect.poll(told).toEqual([{ tip_key: 'example_info' }])
  await page.reload()
  // This tip shows that the section is drawn, so the absence of the other one means something.
  await expect(page.getByText('Never send money')).toBeVisible()
  await expect(tip).toHaveCount(0)
})

test('the safety checklist is ready when every step is ticked', async ({ page, local }) => {
  await page.goto(`${local.site}${examples}#tips`)
  await expect(page.getByText('Before your date with Noor on Friday at 19:00:')).toBeVisible()
  // The list of boxes is taken at once, without waiting for any, so the text above has to be
  // visible first.
  for (const step of await page.getByRole('checkbox').all()) await step.press('Space')
  // Unticks the first step again. With one step open the button must offer Dismiss; ticking it by
  // its label brings back the ready button.
  await page.getByRole('checkbox').first().press('Space')
  await expect(page.getByRole('button', { name: 'Dismiss', exact: true })).toBeVisible()
  await page.getByText('Meet in a public place').click()
  await page.getByRole('button', { name: "I'm ready!" }).click()
  await expect(page.getByText('Safety Checklist')).toHaveCount(0)
})

test('a select opens below itself, scrolls, and closes by a choice or a click elsewhere', async ({
  page,
  local,
}) => {
  await page.goto(`${local.site}${examples}#select`)
  // The filter is applied anew at each use and still matches after the choice, as 200 miles
  // contains the word, too.
  const control = page.getByRole('combobox').filter({ hasText: 'miles' })
  await control.click()
  const panel = page.getByRole('listbox')
  const [above, below] = [(await control.boundingBox())!, (await panel.boundingBox())!]
  // The gap is the panel's top less the control's bottom: a control at 100 with a height of 40
  // needs a panel at 144. Rounded, because positions can be fractions of a pixel.
  expect([Math.round(below.y - above.y - above.height), below.height]).toEqual([4, 240])
  await page.getByRole('option', { name: '200 miles' }).click()
  await expect(panel).toHaveCount(0)
  await expect(control).toContainText('200 miles')
  // Focus returns to the control, so somebody using the keyboard does not lose their place.
  await expect(control).toBeFocused()
  await control.click()
  await page.getByRole('heading', { name: 'Select' }).click()
  await expect(panel).toHaveCount(0)
  await expect(page.getByRole('combobox').filter({ hasText: 'Not available' })).toBeDisabled()
})

test('the registration bar grows to the step that the page states', async ({ page, local }) => {
  const address = `${local.site}/register/sample/`
  const body = '<body data-reg-step="3"><main><p>Content</p></main>'
  await pageWith(page, address, body, 'registration-progress')
  await expect(page.locator('main > :first-child')).toHaveText('Step 3 of 5 — Liveness Check')
  // Step 3 of 5 is 60 percent.
  await expect(page.locator('.reg-progress-fill')).toHaveAttribute('style', 'width: 60%;')
  expect(await page.evaluate(() => localStorage.regProgress)).toBe('3')
  // Replaces the first 3 in the markup, which is the step. Coming from the trust center, step 4
  // must not be remembered.
  await pageWith(page, `${address}?from=trust-center`, body.replace('3', '4'), 'registration-progress')
  // Step 6 lies beyond the five there are: no bar, and the stored 3 stays.
  await pageWith(page, address, body.replace('3', '6'), 'registration-progress')
  await expect(page.locator('#reg-progress-bar')).toHaveCount(0)
  expect(await page.evaluate(() => localStorage.regProgress)).toBe('3')
})

test('the footer brings its two parts, each on its own', async ({ page, local }) => {
  const address = `${local.site}/sample/`
  await pageWith(page, address, '<div id="app-footer"></div>', 'footer')
  await expect(
    page.locator('footer #app-footer-container').getByRole('link', { name: 'Safety' }),
  ).toBeVisible()
  await expect(page.locator('footer #app-navigation').getByRole('link', { name: 'Messages' })).toBeVisible()

  // Only the footer's own part fails from here on; the navigation has to come all the same.
  await page.route('**/components/footer.html', route => route.fulfill({ status: 500 }))
  // Here the page brings both containers itself. The one for the navigation holds a single space,
  // which must not count as content.
  const own = '<div id="app-footer-container"></div><div id="app-navigation"> </div>'
  await pageWith(page, address, own, 'footer')
  await expect(page.getByRole('link', { name: 'Messages' })).toBeVisible()
  await expect(page.locator('#app-footer-container')).toBeEmpty()
})

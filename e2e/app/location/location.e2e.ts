/*
 * Walks through the page that asks for the position, with the position granted, refused, or still
 * unanswered when the user moves on. Each test starts signed in as ana, sets what the browser or
 * the played phone will answer, and then follows the address to see where the app ends up. The
 * last test skips that page and reads the requests the backend has received instead.
 */
import type { Page } from '@playwright/test'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { place } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

const press = (page: Page, name: string) => page.getByRole('button', { name }).click()
const refusal = 'You can enable location later in Settings'

test.beforeEach(async ({ context, local }) => {
  await local.signIn(context, 'ana')
})

test('the app explains once why it asks for the position, and finds it', async ({ page, context, local }) => {
  const wrong = troubles(page)
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 52.5, longitude: 13.4 })
  await page.goto(`${local.app}/#/allow-location`)
  await press(page, 'Allow Location Access')
  await expect.poll(() => place(page)).toBe('#/explorer')
  const kept = await page.evaluate(() => JSON.parse(localStorage.getItem('lu_last_position')!))
  expect(kept).toMatchObject({ lat: 52.5, lng: 13.4 })

  // Only the hash differs, so the running app moves there without loading anew. Nothing is pressed
  // this time: the page has to pass the user on by itself.
  await page.goto(`${local.app}/#/allow-location`)
  await expect.poll(() => place(page)).toBe('#/explorer')
  expect(wrong).toEqual([])
})

test('a refusal holds nobody up', async ({ page, context, local }) => {
  await playPhone(context, 'ios', { Geolocation: { checkPermissions: () => ({ location: 'denied' }) } })
  await page.goto(`${local.app}/#/allow-location`)
  await press(page, 'Allow Location Access')
  await expect(page.getByText(refusal)).toBeVisible()
  await expect.poll(() => place(page)).toBe('#/explorer')
  // The mark is set after a refusal as well, not just after a position was found.
  expect(await page.evaluate(() => localStorage.getItem('location_priming_shown'))).toBe('1')
})

test('who goes on before the phone has answered is left alone', async ({ page, context, local }) => {
  let answer = () => {}
  // A promise runs its function at once, so `answer` is already the real resolve when the phone is
  // set up. Until it is called, the question for the position stays open.
  const asked = new Promise<void>(resolve => {
    answer = resolve
  })
  await playPhone(context, 'ios', {
    Geolocation: {
      checkPermissions: () => ({ location: 'granted' }),
      getCurrentPosition: async () => {
        await asked
        throw { code: 'OFF', message: 'Location services are off' }
      },
    },
  })
  await page.goto(`${local.app}/#/allow-location`)
  await press(page, 'Allow Location Access')
  await press(page, 'Not Now')
  await expect.poll(() => place(page)).toBe('#/explorer')
  await page.evaluate(() => void location.assign('#/settings'))
  await expect.poll(() => place(page)).toBe('#/settings')
  // The wait starts before the answer is released, or the message could be logged before anybody
  // listens. It also gives the checks below a fixed point: the failure has reached the page by
  // then.
  const failed = page.waitForEvent('console', message => message.text().includes('getCurrentPosition failed'))
  answer()
  await failed
  await expect(page.getByText(refusal)).toHaveCount(0)
  expect(place(page)).toBe('#/settings')
})

test('the backend learns where somebody is, at the start and only with permission', async ({
  page,
  context,
  local,
}) => {
  const told = () => local.asked('/api/profile/location')
  await context.setGeolocation({ latitude: 48.1, longitude: 11.6 })
  await page.goto(`${local.app}/#/settings`)
  await expect(page.getByRole('heading', { name: 'Settings' }).first()).toBeVisible()
  // The heading was awaited first, so the empty list counts for an app that is already showing its
  // screen.
  expect(await told()).toEqual([])
  await context.grantPermissions(['geolocation'])
  // The permission alone sends nothing that this test waits for. The reload gives the app a second
  // start, and the list must then hold exactly one report.
  await page.reload()
  await expect.poll(told).toMatchObject([{ body: { latitude: 48.1, longitude: 11.6 } }])
})

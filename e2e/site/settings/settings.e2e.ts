/*
 * Takes one signed-in person through the settings page and compares what it shows with the bodies
 * of the PUT requests the service recorded. Sound settings are sent as soon as they change, the
 * others wait for Save, and both ways are refused once before they succeed. The steps build on
 * each other, so their order matters.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../../kit/fixtures.ts'

const ADDRESS = '/api/profile/settings/me'
const control = (page: Page, name: string) => page.getByRole('switch', { name })

// Fixes the browser's zone, which the saved quiet hours are expected to carry.
test.use({ timezoneId: 'Europe/Berlin' })

test('somebody sets how they are found and called; what waits for Save is kept until it is taken', async ({
  page,
  context,
  local,
}) => {
  const saved = async () => (await local.asked<object>(ADDRESS, 'PUT')).map(({ body }) => body)
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/settings/`)

  // Sounds are saved by themselves, and return when they are refused.
  const sounds = control(page, 'Notification Sounds')
  await local.post('/local/reply', {
    method: 'PUT',
    path: ADDRESS,
    status: 409,
    body: { detail: 'Not now.' },
  })
  await sounds.click()
  await expect(page.getByText('Not now.')).toBeVisible()
  await expect(sounds).toBeChecked()
  expect(await page.evaluate(() => localStorage.getItem('sound_muted'))).toBe('false')
  const volume = page.getByLabel('Ringtone volume')
  await volume.fill('30')
  // Refused requests are recorded as well, so the switch's body stays first in the list. The
  // slider's 30 is sent as the fraction 0.3.
  await expect.poll(saved).toEqual([{ sound_enabled: false }, { ringtone_volume: 0.3 }])
  await expect(page.getByRole('button', { name: 'Save changes' })).toHaveCount(0)

  await page.getByRole('combobox', { name: 'Who Can Call You' }).click()
  await page.getByRole('option', { name: /gift/ }).click()
  await page.getByRole('combobox', { name: 'Smallest Gift' }).click()
  await page.getByRole('option', { name: '$25 Diamond' }).click()
  await expect(control(page, 'Open Contact')).not.toBeChecked()
  await page.getByLabel('From', { exact: true }).fill('22:30')
  await control(page, 'Stealth Mode').click()

  const save = page.getByRole('button', { name: 'Save changes' })
  await local.post('/local/reply', { method: 'PUT', path: ADDRESS, status: 500, body: {} })
  await save.click()
  await expect(page.getByText('Failed to save settings')).toBeVisible()
  // Nothing is chosen again after the failure: the page has to have kept the changes.
  await save.click()
  await expect(page.getByText('Settings saved successfully')).toBeVisible()
  await expect(save).toHaveCount(0)
  await expect(page.getByTitle('Stealth Mode is ON')).toBeVisible()
  // Takes the last body, since the refused attempt was recorded before it. The $25 gift is sent as
  // 2500 cents.
  expect((await saved()).at(-1)).toMatchObject({
    explorer_call_policy: 'gift_required',
    call_gift_min_cents: 2500,
    quiet_hours_start: '22:30',
    quiet_hours_timezone: 'Europe/Berlin',
    is_stealth_mode: true,
  })

  // The header's switch and the page tell the same.
  await page.getByRole('button', { name: 'Dark', exact: true }).click()
  await page.locator('#dark-mode-toggle').click()
  await expect(page.getByRole('button', { name: 'Light', exact: true })).toHaveAttribute(
    'aria-pressed',
    'true',
  )

  await page.reload()
  await expect(page.getByRole('combobox', { name: 'Timezone' })).toHaveText(/Berlin/)
})

/*
 * Drives the sign-in form from the welcome screen to the route that a person ends on. The helper
 * typeAs opens and fills the form without sending it, so a test can change the network, the
 * captcha or the next reply between typing and pressing. Outcomes are read from the route, the
 * alert, the storage and the backend's log. The last test needs no account: it checks the page of
 * shared controls and the shrinking of photos.
 */
import type { Page } from '@playwright/test'
import { barriers } from '../../kit/barriers.ts'
import { expect, type Local, test, troubles } from '../../kit/fixtures.ts'
import { place } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

/**
 * Without exact, the name would match as part of a longer one, such as the "Biometric Sign In"
 * button that a phone shows.
 */
const submit = (page: Page) => page.getByRole('button', { name: 'Sign In', exact: true })
const emailField = (page: Page) => page.getByLabel('Email')
const passwordField = (page: Page) => page.getByLabel('Password', { exact: true })

/** Opens the sign-in and types somebody's name and password. */
async function typeAs(page: Page, local: Local, nickname: string, wanted = '') {
  await page.addInitScript(() => localStorage.setItem('lu_launched_before', '1'))
  // The last argument is appended as it is and must bring its own question mark: "?return=/games"
  // opens "#/login?return=/games".
  await page.goto(`${local.app}/#/login${wanted}`)
  await emailField(page).fill(`${nickname}@lumora.example`)
  await passwordField(page).fill('lumora-demo')
}

test('a newcomer is welcomed and finds both ways in', async ({ page, local }) => {
  await page.goto(local.app)
  await expect(page.getByRole('heading', { level: 1 })).toContainText('Find real connections')
  await page.getByRole('button', { name: 'Create Account' }).click()
  await expect.poll(() => place(page)).toBe('#/register')
  await page.goBack()
  await page.getByRole('button', { name: 'Sign In' }).click()
  await expect(page.getByRole('heading', { name: 'Welcome Back' })).toBeVisible()
})

test('signing in leads to the wanted screen and lasts', async ({ page, local }) => {
  await typeAs(page, local, 'ana', '?return=/games')
  const wrong = troubles(page)
  await passwordField(page).press('Enter')
  await expect.poll(() => place(page)).toBe('#/games')
  const [login] = await local.asked<Record<string, string>>('/api/auth/login')
  const { turnstile_token, fingerprint } = login!.body
  expect(turnstile_token).toMatch(/^local-/)
  expect(fingerprint).toMatch(/^[0-9a-f]+$/)
  // The reload empties the page's memory, so staying on the same screen shows that the session was
  // stored.
  await page.reload()
  await expect.poll(() => place(page)).toBe('#/games')
  expect(wrong).toEqual([])
})

test('whoever has set the clock an hour ahead comes in and stays', async ({ page, local }) => {
  await page.addInitScript(() => {
    // The original function is taken out first; a replacement that called Date.now would call
    // itself without end. The 3,600,000 milliseconds added are one hour.
    const { now } = Date
    Date.now = () => now() + 3_600_000
  })
  await typeAs(page, local, 'ana')
  await passwordField(page).press('Enter')
  const profile = page.getByRole('button', { name: 'Your profile' })
  await expect.poll(() => place(page)).toBe('#/explorer')
  await page.reload()
  await expect(profile).toBeVisible()
  // The refresh requests are counted only after the socket has connected, when the start-up has
  // had its chance to make one. A clock that runs ahead must not make a new token look expired.
  await page.waitForFunction(() => window.GlobalSocketManager?.socket?.connected)
  expect(await local.asked('/api/auth/refresh')).toHaveLength(0)
})

test('a new account goes on with its first steps', async ({ page, local }) => {
  // To a browser, an address that begins with two slashes names another host. The sign-in has to
  // end inside the app all the same.
  await typeAs(page, local, 'nina', '?return=//elsewhere.example')
  await submit(page).click()
  await expect.poll(() => place(page)).toBe('#/onboarding')
})

test('a second factor is asked for before anything is stored', async ({ page, local }) => {
  await typeAs(page, local, 'otto')
  await submit(page).click()
  await expect.poll(() => place(page)).toMatch(/^#\/verify-mfa\?pending_id=[^&]+&email=otto@lumora.example$/)
  expect(await page.evaluate(() => localStorage.getItem('jwt'))).toBeNull()
})

test('every refusal says what happened and keeps what was typed', async ({ page, context, local }) => {
  await typeAs(page, local, 'ana', '?oauth_error=The provider said no.')
  const alert = page.getByRole('alert')
  await expect(alert).toContainText('The provider said no.')
  const refuse = (status: number, detail: unknown) =>
    local.post('/local/reply', { method: 'POST', path: '/api/auth/login', status, body: { detail } })
  // One round of refusal: send, read the message, find both fields unchanged. Closing the alert
  // and waiting until it is gone keeps an old message from passing for the next one.
  const says = async (text: string) => {
    await submit(page).click()
    await expect(alert).toContainText(text)
    await expect(emailField(page)).toHaveValue('ana@lumora.example')
    await expect(passwordField(page)).toHaveValue('lumora-demo')
    await page.getByRole('button', { name: 'Close' }).click()
    await expect(alert).toHaveCount(0)
  }

  await refuse(401, { error: 'invalid_credentials' })
  await says('Incorrect email or password.')
  // A detail given as text is shown word for word, whereas the error code before it was turned
  // into the app's own sentence.
  await refuse(400, 'The security token was already used. Please try again.')
  await says('The security token was already used. Please try again.')

  // The token is there before the network goes.
  await expect(page.getByText('is checking security')).toHaveCount(0)
  await context.setOffline(true)
  await says('Network error. Please check your connection.')
  await context.setOffline(false)

  await local.post('/local/captcha', { mode: 'fail' })
  await says("Security check didn't complete. Please try again.")
  await expect(page.getByText("Security check couldn't load.")).toBeVisible()
  await local.post('/local/captcha', { mode: 'pass' })

  // The planted reply serves one request. Its remaining_time of 2 seconds is short enough for the
  // notice to run out while the expectation below waits, and the next press then reaches the
  // normal sign-in.
  await refuse(429, { error: 'rate_limited', remaining_time: 2 })
  await submit(page).click()
  await expect(page.getByText('Too many attempts')).toBeVisible()
  await expect(submit(page)).toBeDisabled()
  await expect(page.getByText('Too many attempts')).toHaveCount(0)
  await submit(page).click()
  await expect.poll(() => place(page)).toBe('#/explorer')
})

test('a visible security check can be passed', async ({ page, local }) => {
  // Set before the page opens, because the security check starts together with the form.
  await local.post('/local/captcha', { mode: 'ask' })
  await typeAs(page, local, 'ben')
  await expect(page.getByText('Quick security check')).toBeVisible()
  // Pressed while the check is still unanswered: the sign-in waits, and goes on by itself once the
  // box is ticked, without a second press.
  await submit(page).click()
  await expect(page.getByRole('button', { name: 'Signing in' })).toBeDisabled()
  await page.getByRole('checkbox', { name: 'I am a person' }).check()
  await expect.poll(() => place(page)).toBe('#/explorer')
})

test('a phone offers its finger or face, and says why it cannot sign in', async ({
  page,
  context,
  local,
}) => {
  const haptic = () => {}
  // The device answers that biometry is not available because nobody is enrolled, and the button
  // is expected nevertheless.
  await playPhone(context, 'ios', {
    BiometricAuthNative: { checkBiometry: () => ({ isAvailable: false, code: 'biometryNotEnrolled' }) },
    Haptics: { impact: haptic, notification: haptic },
  })
  await typeAs(page, local, 'ana')
  await expect(page.getByRole('button', { name: 'Biometric Sign In' })).toBeVisible()
  // This build knows no origin of the API, as a phone needs one.
  await submit(page).click()
  await expect(page.getByRole('alert')).toContainText('Mobile build has an invalid API URL')
})

test('the shared controls are sound in both themes, and photos are made smaller', async ({ page, local }) => {
  const wrong = troubles(page)
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.goto(`${local.app}/#/dev/controls`)
  // The picture is drawn in the page, which can encode a PNG. Only the base64 text after the comma
  // of the data URL is returned, since a canvas cannot be handed over to the test.
  const picture = await page.evaluate(async () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 2000, height: 1000 })
    canvas.getContext('2d')!.fillRect(0, 0, 2000, 1000)
    return canvas.toDataURL('image/png').split(',')[1]!
  })
  const photo = page.getByLabel('Photo', { exact: true })
  const file = { name: 'holiday.photo.png', mimeType: 'image/png', buffer: Buffer.from(picture, 'base64') }
  await photo.setInputFiles(file)
  // The width of 2000 shrinks to 1080, and the height of 1000 by the same ratio to 540. Only the
  // last extension changes, so "holiday.photo" survives.
  await expect(page.getByText('holiday.photo.jpg, image/jpeg, 1080 × 540')).toBeVisible()
  // Name and type stay those of a picture, so the failure can come only from reading the content.
  await photo.setInputFiles({ ...file, buffer: Buffer.from('no picture') })
  await expect(page.getByText('Image load failed')).toBeVisible()

  for (const theme of ['Light', 'Dark']) {
    await page.getByRole('tab', { name: theme }).click()
    // The theme is passed along as the message, so that a failure says in which of the two it
    // happened.
    expect(await barriers(page), theme).toEqual([])
  }
  // Lines that mention restore-session are tolerated here; any other trouble fails the test.
  expect(wrong.filter(line => !line.includes('restore-session'))).toEqual([])
})

/*
 * Takes new people from registration through code, phone number, identity check and onboarding,
 * and compares what the screens show with the profile the backend holds. The birthday typed at
 * registration waits in local storage under reg_birthday until the onboarding uses it, so the
 * tests also check that it is removed and never reaches another person's profile. The later tests
 * cover refusals, a late confirmation of the address and an onboarding whose end the backend has
 * yet to hear of.
 */
import type { Page } from '@playwright/test'
import { expect, type Local, test, troubles } from '../../kit/fixtures.ts'
import { place } from '../../kit/page-state.ts'
import { photo } from '../../kit/photo.ts'

/**
 * The exact match matters, since "Continue" is also a part of "I Consent — Continue".
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
/**
 * Changes only the hash, so the running app keeps its memory. The test in which a phone changes
 * hands depends on that, as a reload would wipe what might leak.
 */
const open = (page: Page, to: string) =>
  page.evaluate(hash => {
    location.hash = hash
  }, to)
const stored = (page: Page, key: string) => page.evaluate(name => localStorage.getItem(name), key)

/** Types or pastes a code as the phone does: all its digits at once. */
const fillCode = (page: Page, code = '123456') => page.getByLabel('Digit 1 of 6').fill(code)

async function fillRegistration(page: Page, name: string) {
  await page.getByLabel('Full Name').fill(name)
  await page.getByLabel('Email Address').fill(`${name.toLowerCase()}@mail.example`)
  await page.getByLabel('Month').selectOption('May')
  await page.getByLabel('Day', { exact: true }).selectOption('17')
  await page.getByLabel('Year').selectOption('1994')
  await page.getByLabel('Password', { exact: true }).fill('Str0ng-one')
  await page.getByLabel('Confirm Password', { exact: true }).fill('Str0ng-one')
  await page.getByRole('checkbox').check()
}

/**
 * An empty patch serves as a read, because its answer carries the person's current profile.
 */
const profileOf = async (local: Local, nickname: string) =>
  (await local.patch<{ profile: Record<string, unknown> }>(`/local/people/${nickname}`, {})).profile

test('a stranger becomes a trusted member', async ({ page, local }) => {
  // A friend has sent her a link.
  await page.goto(`${local.app}/#/gifts`)
  await press(page, 'Create Account')
  const wrong = troubles(page)
  await fillRegistration(page, 'Lea')
  // Two clicks in quick succession must still create one account; the register requests are
  // counted at the end.
  await page.getByRole('button', { name: 'Join Lumora' }).dblclick()

  await expect(page.getByText('lea@mail.example')).toBeVisible()
  await fillCode(page)
  await page.getByLabel('Country').selectOption('US')
  // Typed key by key, so that the field formats as it goes. The x is dropped, and of the eleven
  // digits left only ten are kept: 5551234567 becomes (555) 123-4567, without the final 8.
  await page.getByLabel('Phone Number').pressSequentially('555x12345678')
  await expect(page.getByLabel('Phone Number')).toHaveValue('(555) 123-4567')
  await press(page, 'Send Verification Code')
  await expect(page.getByText('Sent to +1 (555) 123-4567')).toBeVisible()
  // The code is read in another app, and the phone has needed this one's room meanwhile.
  await page.reload()
  // After the reload the page's memory is empty, so the number and the step must have been kept
  // elsewhere. Falling back to the number form would cost the person the code already sent.
  await expect(page.getByText('Sent to +1 (555) 123-4567')).toBeVisible()
  await fillCode(page)

  await press(page, 'I Understand — Start Verification')
  await page.getByRole('checkbox', { name: 'I have read the Biometric Data Policy' }).check()
  await press(page, 'I Consent — Continue')
  await press(page, 'Begin Liveness Check')
  await page.getByText('Passport', { exact: true }).click()
  await press(page, 'Continue')
  await page.getByLabel('Tap to take photo').setInputFiles(await photo(page))
  await press(page, 'Submit ID')
  await page.getByRole('button', { name: 'Set Up My Profile' }).click()

  // The first press comes without a photo: the step has to stay and say why.
  await press(page, 'Continue')
  await expect(page.getByText('Please add a profile photo to continue')).toBeVisible()
  await page.locator('input[type=file]').setInputFiles(await photo(page, 2000))
  await expect(page.getByRole('button', { name: 'Change photo' })).toBeAttached()
  await press(page, 'Continue')
  await expect(page.getByText('From registration')).toBeVisible()
  // Whoever listens begins with the new step.
  await expect(page.locator('[tabindex="-1"]').filter({ hasText: 'From registration' }).last()).toHaveClass(
    /scroll-mt/,
  )
  await press(page, 'Woman')
  await press(page, 'Long-term')
  await press(page, 'Continue')
  await press(page, 'Everyone')
  await press(page, 'Set a limit')
  await page.getByLabel('Maximum distance').fill('30')
  await press(page, 'Start Discovering')
  await press(page, "I Understand, Let's Go")
  // The screen that the link named at the very start has survived registration, a reload and the
  // whole onboarding.
  await expect.poll(() => place(page)).toBe('#/gifts')

  expect(await local.asked('/api/auth/register')).toHaveLength(1)
  // Once the birthday is in the profile, its copy on the device has to go, or the next person on
  // this phone would inherit it.
  expect(await stored(page, 'reg_birthday')).toBeNull()
  // Labels and stored values differ: "Woman" is kept as Female and "Long-term" as "Long-term
  // relationship". Fields not named here are not compared.
  expect(await profileOf(local, 'lea')).toMatchObject({
    nick_name: 'Lea',
    email_verified: true,
    phone: '+1-5551234567',
    liveness_verified: true,
    age_verified: true,
    gender: 'Female',
    looking_for: 'Long-term relationship',
    max_distance: 30,
    onboarding_completed: true,
    photos: [{ is_primary: true }],
  })
  expect(wrong).toEqual([])
})

test('a phone that changes hands halfway keeps nothing of the first person', async ({ page, local }) => {
  await page.goto(`${local.app}/#/register`)
  await fillRegistration(page, 'Lea')
  await press(page, 'Join Lumora')
  await expect.poll(() => place(page)).toContain('#/verify-email')
  // The birthday now lies in storage, and the photo uploaded below is added to what the first
  // person leaves behind.
  expect(await stored(page, 'reg_birthday')).toBe('1994-05-17')
  await open(page, '/onboarding')
  await page.locator('input[type=file]').setInputFiles(await photo(page))
  await expect(page.getByText('Photo uploaded')).toBeAttached()

  // Her session runs out; the next person signs in.
  await page.evaluate(() => {
    localStorage.removeItem('jwt')
    localStorage.removeItem('refresh_token')
    // A leftover mark of a finished onboarding. The next person must be sent to the onboarding in
    // spite of it, because her own account has not finished it.
    localStorage.setItem('onboarding_completed', '1')
  })
  await open(page, '/login')
  await page.getByLabel('Email').fill('nina@lumora.example')
  await page.getByLabel('Password', { exact: true }).fill('lumora-demo')
  await page.getByLabel('Password', { exact: true }).press('Enter')
  await expect.poll(() => place(page)).toBe('#/onboarding')
  await expect(page.getByLabel('Nickname')).toHaveValue('Nina')
  await expect(page.getByText('Add photo')).toBeVisible()
  await press(page, 'Skip for now')
  // Notices come one after the other.
  await expect(page.getByText('Please confirm your date of birth')).toBeVisible({ timeout: 15_000 })
  // Nina never registered on this phone, so a birthday shown as coming from registration could
  // only be Lea's.
  await expect(page.getByText('From registration')).toHaveCount(0)
  // The screen alone would not prove it: neither Lea's age nor her photo may have been written to
  // Nina's account.
  expect(await profileOf(local, 'nina')).toMatchObject({ age: null, photos: [] })

  // A third one signs up while her session still stands in the phone's storage, already out of date.
  await page.evaluate(() => {
    // A token has three parts separated by dots. Only the claims in the middle are rewritten, with
    // exp set to 1, one second after the start of 1970 and so long past; the other two parts are
    // put back unchanged.
    const [head, claims, signature] = localStorage.getItem('jwt')!.split('.')
    const old = btoa(JSON.stringify({ ...JSON.parse(atob(claims!)), exp: 1 }))
    localStorage.setItem('jwt', [head, old, signature].join('.'))
    localStorage.setItem('onboarding_completed', '1')
    // Another leftover: if it counted for Tom, he would miss the safety primer that he is expected
    // to reach below.
    localStorage.setItem('edu_dismissed', '["safety_primer"]')
  })
  await open(page, '/register')
  // The last screen has slid away.
  await expect(page.getByText('About You')).toHaveCount(0)
  await fillRegistration(page, 'Tom')
  await press(page, 'Join Lumora')
  await expect.poll(() => place(page)).toContain('#/verify-email')
  // The route is changed by hand before the address is confirmed, and the unfinished account is
  // led to the onboarding instead.
  await open(page, '/explorer')
  await expect.poll(() => place(page)).toBe('#/onboarding')
  await expect(page.getByLabel('Nickname')).toHaveValue('Tom')
  await press(page, 'Skip for now')
  await expect.poll(() => place(page)).toBe('#/safety-primer')
  // Skipping was enough for Tom because his own birthday came along from the registration, so he
  // has an age. Nina had none and was asked for it.
  expect(await profileOf(local, 'tom')).toMatchObject({ age: expect.any(Number), onboarding_completed: true })
  expect(await stored(page, 'reg_birthday')).toBeNull()
})

test('a registration says what is missing and what was refused, and keeps what was typed', async ({
  page,
  context,
  local,
}) => {
  await page.goto(`${local.app}/#/register`)
  await fillRegistration(page, 'Ana')
  const join = page.getByRole('button', { name: 'Join Lumora' })
  const alert = page.getByRole('alert')
  const password = page.getByLabel('Password', { exact: true })
  // Strength and rules are judged apart: this password rates as Very Strong, yet its three zeros
  // in a row keep the button disabled.
  await password.fill('Str000ng-one')
  await expect(page.getByText('Very Strong')).toBeVisible()
  await expect(page.getByText('Password can’t repeat a character 3+ times in a row')).toBeVisible()
  await expect(join).toBeDisabled()
  await password.fill('Str0ng-one')
  // The 31st is valid while May is selected. Changing to June, which has 30 days, makes the date
  // impossible, so the form asks for it again.
  await page.getByLabel('Day', { exact: true }).selectOption('31')
  await page.getByLabel('Month').selectOption('June')
  await expect(page.getByText('Select your date of birth')).toBeVisible()
  await page.getByLabel('Day', { exact: true }).selectOption('30')

  await page.getByLabel('Email Address').fill('ana@lumora.example')
  await join.click()
  await expect(alert).toContainText('This address already has an account.')
  // The message has to be brought into view; being somewhere on the page is not enough for a
  // person who has just pressed the button.
  await expect(alert).toBeInViewport()

  // The security check must be over before the network goes, or the press could fail for a reason
  // other than the connection.
  await expect(page.getByText('is checking security')).toHaveCount(0)
  await context.setOffline(true)
  await join.click()
  await expect(alert).toContainText('Network error. Please try again.')
  await context.setOffline(false)

  const limit = { status: 429, body: { detail: { error: 'rate_limited', remaining_time: 2 } } }
  await local.post('/local/reply', { method: 'POST', path: '/api/auth/register', ...limit })
  await join.click()
  await expect(page.getByText('Too many attempts')).toBeVisible()
  await expect(join).toBeDisabled()
  await expect(page.getByText('Too many attempts')).toHaveCount(0)
  await expect(password).toHaveValue('Str0ng-one')
  // None of the three refused attempts may leave a session behind.
  expect(await stored(page, 'jwt')).toBeNull()
})

test('an address is confirmed later, and leads back to where it was asked for', async ({
  page,
  context,
  local,
}) => {
  await local.patch('/local/people/nina', { tips: ['safety_primer'] })
  await local.signIn(context, 'nina')
  // A code that couldn't be sent is asked for again at once.
  await local.post('/local/reply', { method: 'POST', path: '/api/auth/send-verification', status: 503 })
  // Opening the screen sends a code by itself, and that first request meets the planted 503. No
  // text may then claim that a code was sent.
  await page.goto(`${local.app}/#/verify-email?returnTo=/trust-center`)
  await expect(page.getByRole('alert')).toContainText('Could not send a new code. Please try again.')
  await expect(page.getByText('code sent to')).toHaveCount(0)
  await press(page, 'Resend Code')
  // Nobody has to tell their address twice: the code is on its way already.
  await expect(page.getByText('nina@lumora.example')).toBeVisible()
  await expect(page.getByText(/Resend in/)).toBeVisible()
  const sent = () => local.asked('/api/auth/send-verification')
  // One request came from opening the screen and one from the resend button. A third would mean
  // that a code was sent unasked.
  await expect.poll(async () => (await sent()).length).toBe(2)

  // What nobody has looked at stays for the next try.
  await page.route('**/api/auth/verify-email', route => route.abort(), { times: 1 })
  // This first attempt is cut off in the browser and never reaches the backend, so the code has
  // been neither accepted nor refused.
  await fillCode(page, '000000')
  await expect(page.getByRole('alert')).toContainText('Network error. Please try again.')
  // Nothing is typed again: the digits have outlasted the network error, and this time the backend
  // gets to refuse them.
  await press(page, 'Verify Email')
  await expect(page.getByRole('alert')).toContainText('This code is wrong or too old.')
  await expect(page.getByLabel('Digit 1 of 6')).toBeFocused()
  // A used code cannot be used again, so an answer without words counts as the yes that it is.
  await page.route('**/api/auth/verify-email', route => route.fulfill({ status: 204 }))
  // The 204 has no body to parse, yet the page must take it as success and go on to the address in
  // returnTo.
  await fillCode(page)
  await expect.poll(() => place(page)).toBe('#/trust-center')
})

test('the end of the onboarding reaches the backend, if need be at the next start', async ({
  page,
  context,
  local,
}) => {
  await local.patch('/local/people/nina', { profile: { age_verified: true } })
  await local.signIn(context, 'nina')
  await page.goto(`${local.app}/#/privacy`)
  await page.locator('#pre-launch').waitFor({ state: 'detached' })
  // No button is pressed and no onboarding screen is opened, so the start of the app alone has to
  // bring the flag to the backend. It is polled because that may happen after the start screen has
  // gone.
  await expect.poll(async () => (await profileOf(local, 'nina')).onboarding_completed).toBe(true)
})

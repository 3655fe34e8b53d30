/*
 * Follows three ways into an account: the single form, joining in steps, and a password reset
 * followed by a second factor. The first two begin in a browser where Ben is still signed in, so
 * they also check that nothing of his passes to the new person. Small helpers read both storages
 * and ask the API through the page's own `ApiUtils`, which makes the answer depend on who that
 * page is signed in as. Answers are lost or cut off on purpose along the way, to see that a second
 * try works.
 */
import type { Page } from '@playwright/test'
import { expect, type Local, test, troubles } from '../../kit/fixtures.ts'
import { loseAnswer } from '../../kit/lose-answer.ts'

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
/**
 * Without `exact` this would also find "Confirm password".
 */
const password = (page: Page) => page.getByLabel('Password', { exact: true })
/**
 * Spreading the storage gives a plain object, which can be handed from the page to the test.
 */
const stored = (page: Page) => page.evaluate(() => ({ ...localStorage }) as Record<string, string>)
const inTab = (page: Page) => page.evaluate(() => ({ ...sessionStorage }) as Record<string, string>)
/**
 * Needs an open page that has loaded `ApiUtils`; on an empty page the call throws.
 */
const me = (page: Page) =>
  page.evaluate(() => window.ApiUtils!.get<Record<string, unknown>>('/api/profile/me'))

/** Ben has used this browser, and is still signed in. */
async function leaveBen(page: Page, local: Local) {
  // Both `AuthUtils` and the storage belong to the site, so one of its pages has to be open first.
  await page.goto(local.site)
  const { email } = await local.person('ben')
  // The function runs in the browser and can't see the test's variables, so the address goes in as
  // an argument.
  await page.evaluate(async address => {
    await window.AuthUtils!.login(address, 'lumora-demo')
    // Traces of Ben that the tests later expect to be gone.
    Object.assign(localStorage, { onboarding_completed: '1', lu_header_avatar: 'of ben' })
  }, email)
}

async function bindPhone(page: Page) {
  await page.getByLabel('Country').selectOption('DE')
  // Typed key by key, with a letter in between: the field has to drop the "x" and group the rest,
  // so "170x12345678" becomes "170 123 45678".
  await page.getByLabel('Phone number').pressSequentially('170x12345678')
  await expect(page.getByLabel('Phone number')).toHaveValue('170 123 45678')
  await press(page, 'Send OTP')
  await expect(page.getByText('Resend in 2:00')).toBeVisible()
  // The whole code goes into the first box and no button follows, so the page has to spread the
  // digits and move on by itself.
  await page.getByLabel('Digit 1 of 6').fill('123456')
  await page.waitForURL('**/register/anti-deepfake-liveness-check/')
}

async function fillForm(page: Page) {
  await page.getByLabel('Full name').fill('Lea Sommer')
  // Together with the day and year below, this is stored as "1994-05-17": the month's name becomes
  // "05".
  await page.getByLabel('Month').selectOption('May')
  await page.getByLabel('Day', { exact: true }).selectOption('17')
  await page.getByLabel('Year').selectOption('1994')
  await page.getByLabel('Email').fill('lea@mail.example')
  await password(page).fill('Str0ng-one')
  await page.getByLabel('Confirm password').fill('Str0ng-one')
}

test('the form opens an account that has nothing of the last person', async ({ page, local }) => {
  await leaveBen(page, local)
  const wrong = troubles(page)
  await page.goto(`${local.site}/register/`)
  await fillForm(page)
  // Only the hyphen is missing, so the message must name the special character and nothing else.
  await password(page).fill('Str0ngone')
  await expect(page.getByText('Password still needs: special character')).toBeVisible()
  await password(page).fill('Str0ng-one')
  // Checked here because the lost answer below may cause troubles of its own, which are cleared
  // before the last check.
  expect(wrong).toEqual([])
  // The account is there, but nobody hears of it.
  await loseAnswer(page, '/api/auth/register')
  await press(page, 'Register')
  await expect(page.getByRole('alert')).toContainText('Registration failed. Please try again.')
  await page.reload()
  await fillForm(page)
  // The reload has emptied the form, so it was filled again. The double click must not register
  // twice.
  await page.getByRole('button', { name: 'Register' }).dblclick()

  await expect(page.getByText('Step 2 of 5 — Phone Verification')).toBeVisible()
  // Empties the same array in place, so what `troubles` adds from here on still reaches the last
  // check.
  wrong.length = 0
  // The token differs from run to run, so it is taken out and the rest compared as a whole. Any
  // key left over from Ben would fail the comparison.
  const { jwt, ...others } = await stored(page)
  expect(jwt).toBeTruthy()
  expect(others).toEqual({
    lu_consent_version: '1.0',
    onboarding_needed: '1',
    reg_birthday: '1994-05-17',
    regProgress: '2',
  })
  expect(await inTab(page)).toEqual({
    newUserEmail: 'lea@mail.example',
    newUserNickname: 'Lea Sommer',
    justRegistered: 'true',
  })
  // An empty page takes the place of the next step, so the address is reached but no camera check
  // starts.
  await page.route('**/anti-deepfake-liveness-check/', route => route.fulfill({ body: '' }))
  await bindPhone(page)
  // One request whose answer was lost, and one for the double click.
  expect(await local.asked('/api/auth/register')).toHaveLength(2)
  // `me` needs `ApiUtils`, which the empty page before this one doesn't have.
  await page.goto(`${local.site}/register/security-clearance-review/`)
  expect(await me(page)).toMatchObject({ email: 'lea@mail.example', phone: '+49-17012345678' })
  expect(wrong).toEqual([])
})

test('who joins in steps has an account of their own at the end', async ({ page, local }) => {
  await leaveBen(page, local)
  await page.goto(`${local.site}/register/secure-account-entry/`)
  await page.getByLabel('Email').fill('lea@mail.example')
  await password(page).fill('weak')
  await page.getByRole('checkbox').check()
  await expect(page.getByText('Checked')).toBeVisible()
  await press(page, 'Next')
  // The message may stand in more than one place; `first` keeps a second match from failing the
  // check.
  await expect(page.getByText('This password is too easy to guess.').first()).toBeVisible()
  // Ben's session isn't there for her any more.
  expect((await stored(page)).jwt).toBeUndefined()
  expect((await stored(page)).lu_header_avatar).toBeUndefined()
  await password(page).fill('Str0ng-one')
  await expect(page.getByText('Checked')).toBeVisible()
  await press(page, 'Next')

  await page.route('**/anti-deepfake-liveness-check/', route => route.fulfill({ body: '' }))
  await expect(page.getByRole('heading', { name: 'Confirm your phone' })).toBeVisible()
  const first = page.getByLabel('Digit 1 of 6')
  await first.fill('000000')
  await expect(page.getByRole('button', { name: 'OK' })).toBeVisible()
  // A wrong code has to be cleared, so that the next one can be entered from the first box once
  // the message is closed.
  await expect(first).toHaveValue('')
  await press(page, 'OK')
  await expect(first).toBeFocused()
  await bindPhone(page)
  // The steps hand data on through both storages, and the password must be in neither.
  expect(JSON.stringify([await stored(page), await inTab(page)])).not.toContain('Str0ng-one')
  await page.goto(`${local.site}/register/security-clearance-review/`)
  // A browser that gets a 204 stays on the page it has. The test can see the request for the next
  // page and still use `ApiUtils` and the tab's storage here.
  await page.route('**/onboarding/', route => route.fulfill({ status: 204 }))
  // Set up before the click, or the request could pass unseen.
  const onward = page.waitForRequest('**/onboarding/')
  await press(page, 'Go to Dashboard')
  await onward
  expect(await me(page)).toMatchObject({ email: 'lea@mail.example', phone_verified: true })
  expect((await inTab(page)).draftToken).toBeUndefined()
})

test('a new password and the second factor lead back into an account', async ({ page, local }) => {
  await page.goto(`${local.site}/password-reset/forgot/`)
  await page.getByLabel('Email').fill('otto@lumora.example')
  await press(page, 'Send reset link')
  await expect(page.getByRole('alert')).toContainText('We have just sent you a link.')
  await expect(page.getByRole('button', { name: 'Send the link again' })).toBeDisabled()

  // The part after "#" isn't sent to the server, so the page itself has to read the token.
  await page.goto(`${local.site}/password-reset/reset/#token=123456`)
  await page.getByLabel('New password').fill('New-passw0rd')
  await page.getByLabel('Repeat it').fill('New-passw0rd')
  await press(page, 'Save password')
  await expect(page.getByText('Password reset successfully!')).toBeVisible()
  // The link is used up.
  await expect(page.getByRole('button', { name: 'Save password' })).toBeDisabled()

  await page.goto(`${local.site}/auth/login/`)
  await page.getByLabel('Email').fill('otto@lumora.example')
  await password(page).fill('New-passw0rd')
  await press(page, 'Sign In')
  await page.getByLabel('Digit 1 of 6').pressSequentially('000000')
  await expect(page.getByRole('alert')).toContainText('Invalid verification code. Please try again.')
  await expect(page.getByLabel('Digit 1 of 6')).toHaveValue('')
  // What nobody has looked at stays for the next try.
  await page.route('**/api/auth/mfa/verify', route => route.abort(), { times: 1 })
  await page.getByLabel('Digit 1 of 6').pressSequentially('123456')
  await expect(page.getByRole('alert')).toContainText('Network error.')
  await press(page, 'Verify Code')
  await expect(page.getByRole('status')).toContainText('Verification successful! Redirecting...')
  // Waits for the redirect first, since a call into the page can be broken off when the page
  // changes.
  await page.waitForURL('**/home/')
  expect(await me(page)).toMatchObject({ nick_name: 'Otto' })
})

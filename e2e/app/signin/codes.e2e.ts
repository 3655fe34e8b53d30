/*
 * Drives the six-digit sign-in code and the password reset through the app's screens against a
 * local backend. Requests under /local plant replies, captcha modes or profile changes, and must
 * be made before the step that is to meet them. Afterwards the route, the alert, the stored token
 * and the backend's log of requests show what came of it. The shared hook stores the first-launch
 * mark before each test.
 */
import type { Page, Request } from '@playwright/test'
import { expect, type Local, test, troubles } from '../../kit/fixtures.ts'
import { place } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

const alert = (page: Page) => page.getByRole('alert')

/** Types or pastes a code as the phone does: all its digits at once. */
const fillCode = (page: Page, code: string) => page.getByLabel('Digit 1 of 6').fill(code)

// An init script runs before the page's own scripts on every load, so the mark is there when the
// app first reads the storage.
test.beforeEach(({ context }) => context.addInitScript(() => localStorage.setItem('lu_launched_before', '1')))

async function startAs(page: Page, local: Local, nickname: string) {
  await page.goto(`${local.app}/#/login`)
  await signInHere(page, nickname)
}
/**
 * Fills the form that is already on screen and does not navigate, so it also works after a
 * redirect to the sign-in or after going back, where a fresh visit would lose the wanted route.
 */
async function signInHere(page: Page, nickname: string) {
  await page.getByLabel('Email').fill(`${nickname}@lumora.example`)
  await page.getByLabel('Password', { exact: true }).fill('lumora-demo')
  await page.getByLabel('Password', { exact: true }).press('Enter')
}

test('a wrong code can be tried again, the right one signs in', async ({ page, local }) => {
  await startAs(page, local, 'otto')
  const verify = page.getByRole('button', { name: 'Verify' })
  await expect(verify).toBeDisabled()
  // Nobody presses Verify: six digits alone send the code, so the two fills in this test make the
  // two verify requests counted at its end.
  await fillCode(page, '000000')
  await expect(alert(page)).toContainText('Invalid verification code. Please try again.')
  await expect(page.getByLabel('Digit 1 of 6')).toHaveValue('')
  await expect(page.getByLabel('Digit 1 of 6')).toBeFocused()
  expect(await page.evaluate(() => localStorage.getItem('jwt'))).toBeNull()

  // Collecting begins after the refused code, so whatever that refusal causes in the page does not
  // count.
  const wrong = troubles(page)
  await local.patch('/local/people/otto', { profile: { needs_tos_acceptance: true } })
  await fillCode(page, '123456')
  await expect.poll(() => place(page)).toBe('#/accept-terms')
  expect(await local.asked('/api/auth/mfa/verify')).toHaveLength(2)
  expect(wrong).toEqual([])
})

test('a reset link can be asked for, and again after a failure', async ({ page, context, local }) => {
  await page.goto(`${local.app}/#/login`)
  await page.getByRole('button', { name: 'Forgot Password?' }).click()
  const send = page.getByRole('button', { name: 'Send Reset Link' })
  const email = page.getByRole('textbox', { name: 'Email' })
  const sent = page.getByText('Check your email for a reset link.')
  await expect(send).toBeDisabled()
  // A text without an @ enables the button but is not sent; the press only puts the focus back
  // into the field.
  await email.fill('ana')
  await send.click()
  await expect(email).toBeFocused()
  await email.fill('ana@lumora.example')

  await local.post('/local/captcha', { mode: 'fail' })
  // The reload starts the form and its security check anew, now in the failing mode.
  await page.reload()
  await email.fill('ana@lumora.example')
  await send.click()
  await expect(alert(page)).toContainText("Security check didn't complete. Please try again.")
  await local.post('/local/captcha', { mode: 'pass' })
  await send.click()
  await expect(sent).toBeVisible()
  await expect(alert(page)).toHaveCount(0)

  await local.post('/local/reply', { method: 'POST', path: '/api/auth/forgot-password', status: 502 })
  await send.click()
  await expect(alert(page)).toContainText('Failed to send reset link. Please try again.')
  await expect(sent).toHaveCount(0)
  // The check has to finish while there is still a network. Otherwise the offline press could fail
  // for want of a token and show a different message.
  await expect(page.getByText('is checking security')).toHaveCount(0)
  await context.setOffline(true)
  await send.click()
  await expect(alert(page)).toContainText('Network error. Please check your connection.')
  await expect(email).toHaveValue('ana@lumora.example')

  // The two are the link that was sent and the planted 502. The incomplete address, the failed
  // security check and the offline press never got this far.
  expect(await local.asked('/api/auth/forgot-password')).toHaveLength(2)
})

test('a phone that does not know its backend sends the address nowhere', async ({ page, context, local }) => {
  await playPhone(context, 'ios')
  // Requests are recorded in the page, before it loads, because one sent to a wrong origin would
  // not appear in the local backend's log.
  const asked: string[] = []
  page.on('request', request => asked.push(request.url()))
  await page.goto(`${local.app}/#/forgot-password`)
  await page.getByLabel('Email').fill('ana@lumora.example')
  await page.getByRole('button', { name: 'Send Reset Link' }).click()
  await expect(alert(page)).toContainText('Network error. Please check your connection.')
  expect(asked.filter(url => url.includes('/api/auth/forgot'))).toEqual([])
})

test('the link from the mail leads to a new password, and that to the sign-in', async ({ page, local }) => {
  await page.goto(`${local.app}/#/reset-password`)
  await expect(page.getByText('No reset token found.')).toBeVisible()
  await expect(page.getByLabel('New Password')).toHaveCount(0)

  await local.post('/api/auth/forgot-password', { email: 'ana@lumora.example' })
  await page.goto(`${local.app}/#/reset-password?token=123456`)
  const reset = page.getByRole('button', { name: 'Reset Password' })
  // Both fields get the same text unless a second one is given, so a call with one argument tests
  // the password itself and never the mismatch.
  const type = async (password: string, repeated = password) => {
    await page.getByLabel('New Password').fill(password)
    await page.getByLabel('Confirm Password').fill(repeated)
  }
  // Seven characters, one fewer than the minimum. The next pair has nine each and differs only in
  // the last digit, so each message has a single cause.
  await type('Short-1')
  await expect(page.getByText('Password must be at least 8 characters')).toBeVisible()
  await expect(reset).toBeDisabled()
  await type('Longer-12', 'Longer-13')
  await expect(page.getByText('Passwords do not match')).toBeVisible()
  await expect(reset).toBeDisabled()

  // Nine characters, repeated alike, pass the checks made while typing, so the button works and
  // the refusal arrives in the alert as a list with bullets.
  await type('lowercase')
  await reset.click()
  await expect(alert(page)).toContainText(' • ')
  await expect(page.getByLabel('New Password')).toHaveValue('lowercase')

  await type('Brand-New-42')
  await reset.click()
  await expect(page.getByText('Password reset successfully!')).toBeVisible()
  await expect(page.getByLabel('New Password')).toHaveCount(0)
  // Nothing is clicked here; the page moves on by itself after a delay.
  await expect.poll(() => place(page)).toBe('#/login')
  await page.getByLabel('Email').fill('ana@lumora.example')
  await page.getByLabel('Password', { exact: true }).fill('Brand-New-42')
  await page.getByLabel('Password', { exact: true }).press('Enter')
  await expect.poll(() => place(page)).toBe('#/explorer')
})

test('whoever leaves after a reset is not called back to the sign-in', async ({ page, local }) => {
  await local.post('/local/reply', {
    method: 'POST',
    path: '/api/auth/reset-password',
    status: 200,
    body: {},
  })
  // The clock must be replaced before the page loads, so that the redirect's timer is created on
  // it and runFor can drive it.
  await page.clock.install()
  await page.goto(`${local.app}/#/reset-password?token=123456`)
  await page.getByLabel('New Password').fill('Brand-New-42')
  await page.getByLabel('Confirm Password').fill('Brand-New-42')
  await page.getByRole('button', { name: 'Reset Password' }).click()
  await expect(page.getByText('Redirecting to login in')).toBeVisible()
  await page.evaluate(() => {
    location.hash = '#/register'
  })
  await expect(page.getByText('Redirecting to login in')).toHaveCount(0)
  // Runs five seconds of timers at once; a redirect left pending after the screen was closed would
  // show as a changed route.
  await page.clock.runFor(5000)
  expect(place(page)).toBe('#/register')
})

test('a code that is answered late signs nobody in over the next person', async ({ page, local }) => {
  await startAs(page, local, 'otto')
  await local.post('/local/reply', { method: 'POST', path: '/api/auth/mfa/verify', delay_ms: 4000 })
  const isIt = (request: Request) => request.url().includes('/mfa/verify')
  // The abandoned request may either finish or be cancelled, and both count as its end. The
  // listeners are set up before the code is typed so that neither event can be missed.
  const ended = Promise.race([
    page.waitForEvent('requestfinished', isIt),
    page.waitForEvent('requestfailed', isIt),
  ])
  const sent = page.waitForRequest(isIt)
  await fillCode(page, '123456')
  // Going back before the request has left would test nothing, as no late answer would follow.
  await sent
  await page.getByRole('button', { name: 'Go back' }).click()
  await signInHere(page, 'ana')
  await expect.poll(() => place(page)).toBe('#/explorer')
  await ended
  // Read only after the late request has ended: the stored token must still belong to the second
  // person.
  expect(await page.evaluate(() => window.AuthUtils!.getUserIdFromToken(localStorage.getItem('jwt')))).toBe(
    101,
  )
})

test('a code, new terms and a fresh start lead to what was wanted, past nothing', async ({ page, local }) => {
  await local.patch('/local/people/otto', { profile: { needs_tos_acceptance: true } })
  await page.goto(`${local.app}/#/inbox?tab=dates`)
  await signInHere(page, 'otto')
  await fillCode(page, '123456')
  const terms = page.getByRole('heading', { name: 'Our User Agreement' })
  await expect(terms).toBeVisible()
  // Tries to get past the terms, first by another route and then by a fresh start. The wanted
  // inbox address must outlive both, since the last line expects it with its query.
  await page.goto(`${local.app}/#/explorer`)
  await page.reload()
  await expect(terms).toBeVisible()
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: 'I Agree' }).click()
  await expect.poll(() => place(page)).toBe('#/inbox?tab=dates')
})

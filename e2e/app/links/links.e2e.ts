/*
 * Feeds links to the app as a phone would, both at launch and while it runs, and checks which
 * screen and which requests come of them. The phone's side is played by playPhone, which is set up
 * before the page loads and records the calls made to it. Links that act for somebody are held to
 * stricter rules: a call is not answered by one, and joining a live session takes a tap on Join.
 * The server's log shows what was really sent, beyond what the screen tells.
 */
import { expect, test } from '../../kit/fixtures.ts'
import { place } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

test('a link opens its screen, whether it starts the app or finds it open', async ({
  page,
  context,
  local,
}) => {
  const profile = 'lumora://profile?id=ben_2-x'
  // The played phone gives the same launch link at each load, which is what makes the reload below
  // tell it again.
  const phone = await playPhone(context, 'ios', { App: { getLaunchUrl: () => ({ url: profile }) } })
  await local.signIn(context, 'ana')
  await page.goto(local.app)
  await expect.poll(() => place(page)).toBe('#/explorer/ben_2-x')
  // The first screen lies below.
  await page.goBack()
  await expect.poll(() => place(page)).toBe('#/explorer')
  // The phone had to load the page anew, and tells the link once more.
  await page.reload()
  // One call belongs to the first start and one to the reload. Waiting for the second makes sure
  // that the link was told again before the address is checked, which must still be the plain
  // explorer.
  await expect.poll(() => phone.calls.filter(({ name }) => name === 'App.getLaunchUrl')).toHaveLength(2)
  await expect(page.getByRole('heading', { name: 'Explorer' })).toBeVisible()
  expect(await place(page)).toBe('#/explorer')

  const follow = (url: string) => phone.emit(page, 'App', 'appUrlOpen', { url })
  // Neighbouring targets differ, so a poll can't pass on the screen that the previous link left
  // behind. Two ids are unusable on purpose: one has dots, and the other is too large for a number
  // to hold exactly. They lead to the general screen instead.
  for (const [link, target] of [
    ['lumora://schedule', '#/inbox?tab=dates'],
    ['lumora://game?invite_id=17', '#/games'],
    ['lumora://profile?id=a.b.c.d', '#/explorer'],
    ['lumora://quick-action?action=decline&invitation_id=5&action_token=t', '#/inbox?tab=dates'],
    ['lumora://game?invite_id=18&action=decline&action_token=u', '#/games'],
    ['lumora://spotlight?sessionId=12345678901234567890', '#/live'],
  ] as const) {
    await follow(link)
    // The link is passed as the message, so a failure names the row it came from.
    await expect.poll(() => place(page), link).toBe(target)
  }
  const log = await local.get<{ path?: string; body: unknown }[]>('/local/log')
  // The two links with an action are sent on, and the plain game link 17 is not. The ids become
  // numbers, and a game's decline goes out as game_decline with its invite_id under invitation_id.
  expect(log.filter(({ path }) => path?.endsWith('/quick-action')).map(({ body }) => body)).toEqual([
    { action: 'decline', invitation_id: 5, action_token: 't' },
    { action: 'game_decline', invitation_id: 18, action_token: 'u' },
  ])

  // The phone tells some links twice, and knows others than ours.
  for (const link of [profile, 'https://schedule/', 'lumora://elsewhere', 'lumora:']) await follow(link)
  await follow('lumora://live?sessionId=42')
  await page
    .getByRole('dialog', { name: 'Join this live session?' })
    .getByRole('button', { name: 'Join', exact: true })
    .click()
  await expect(page.getByText('This session is no longer live')).toBeVisible()
  expect(place(page)).toBe('#/live')

  // No link answers a call, whichever of the two comes first: whoever wrote it would see and hear the person.
  const ringing = page.getByRole('alertdialog', { name: 'Incoming video call from Ben' })
  // At this moment no call is known yet. The call with the same id 7 arrives afterwards and must
  // still ring instead of being picked up.
  await follow('lumora://call?call_id=7&action=answer&caller_name=Ben')
  const call = { call_id: '7', caller_id: 102, caller_name: 'Ben', call_type: 'video', offer: null }
  await local.post('/local/emit', { to: 'ana', event: 'incoming_call', payload: call })
  await expect(ringing).toBeVisible()
  await follow('lumora://call?call_id=7&action=answer')
  // Declining is allowed by link, since it opens neither camera nor microphone.
  await follow('lumora://call?call_id=7&action=decline')
  await expect(ringing).toBeHidden()
  const said = await local.get<{ event?: string; payload: unknown }[]>('/local/log')
  // Three links named call 7, two to answer and one to decline, and the refusal is the one thing
  // that was sent.
  expect(said.filter(({ event }) => event === 'answer_call').map(({ payload }) => payload)).toEqual([
    { call_id: '7', action: 'reject' },
  ])
})

test('the link in the mail about a new password opens its screen', async ({ page, context, local }) => {
  // The token stands in the fragment and is escaped: a%2Bb means a+b.
  const link = 'https://lumora.example/password-reset/reset/#token=a%2Bb'
  const phone = await playPhone(context, 'ios', { App: { getLaunchUrl: () => ({ url: link }) } })
  await page.goto(local.app)
  const field = page.getByLabel('New Password', { exact: true })
  await expect(field).toBeVisible()
  // Neither spelling of the token may be left in the browser's storage.
  expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]))).not.toMatch(/a(\+|%2B)b/)

  // Back in the mail, they tap it once more. The site's other pages are no business of the app.
  await page.getByRole('button', { name: 'Go back' }).click()
  await page.getByRole('button', { name: 'Forgot Password?' }).click()
  await expect(page.getByRole('heading', { name: 'Forgot Password' })).toBeVisible()
  for (const url of ['https://lumora.example/terms/', link])
    await phone.emit(page, 'App', 'appUrlOpen', { url })
  await expect(field).toBeVisible()
  // The plus sign stays escaped in the address, since a bare one in a query is commonly read as a
  // space.
  expect(place(page)).toBe('#/reset-password?token=a%2Bb')
})

test('a private link waits for the sign-in', async ({ page, context, local }) => {
  const phone = await playPhone(context)
  // Runs before the page's own scripts at each load. The setter does nothing, so a value that the
  // page assigns later has no effect.
  await page.addInitScript(() => {
    localStorage.setItem('lu_launched_before', '1')
    // This build misses the address of a real backend.
    Object.defineProperty(window, '__LU_API_CONFIG_ERROR__', { get: () => '', set: () => {} })
  })
  await page.goto(`${local.app}/#/login`)
  const ana = await local.person('ana')
  // Typed before any link arrives, so that the check further down can tell whether the form was
  // rebuilt.
  await page.getByLabel('Email').fill(ana.email)
  await phone.emit(page, 'App', 'appUrlOpen', { url: 'lumora://live?sessionId=42&k=secret' })
  // The private link's token waits in the phone's keychain until somebody is signed in.
  await expect.poll(() => phone.keychain.has('pendingLiveRedeem')).toBe(true)
  // The second link sets where the sign-in returns to, and must not displace the private one that
  // is waiting.
  await phone.emit(page, 'App', 'appUrlOpen', { url: 'lumora://schedule' })
  await expect.poll(() => place(page)).toBe('#/login?return=/inbox?tab=dates')

  // The form is still the one that somebody writes in.
  await expect(page.getByLabel('Email')).toHaveValue(ana.email)
  await page.getByLabel('Password', { exact: true }).fill(ana.password)
  await page.getByRole('button', { name: 'Sign In', exact: true }).click()
  // The sign-in leads to the explorer first. A web page may have opened the link: nobody is told who it was, unasked.
  const question = page.getByRole('dialog', { name: 'Join this private live session?' })
  await expect(question).toBeVisible({ timeout: 20_000 })
  // Until Join is pressed the server has heard nothing of the link; afterwards one request carries
  // its token.
  expect(await local.asked('/api/live/sessions/42/redeem-link')).toEqual([])
  await question.getByRole('button', { name: 'Join', exact: true }).click()
  await expect.poll(() => place(page)).toBe('#/live')
  await expect(page.getByText('This session is no longer live')).toBeVisible()
  // Once used, the token is taken out of the keychain, so the question doesn't come back at a
  // later start.
  expect(phone.keychain.has('pendingLiveRedeem')).toBe(false)
  const [redeemed] = await local.asked('/api/live/sessions/42/redeem-link')
  expect(redeemed?.body).toEqual({ token: 'secret' })
})

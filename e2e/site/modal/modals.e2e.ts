/*
 * Fills in the modals of the examples page as Ana and checks both what she sees and what the
 * server was sent. Each test starts signed in at the same section, opens a modal by its button
 * and, where something is submitted, reads the request bodies back through sent(). Replies are
 * prepared on the local server before the click that needs them, to bring about refusals, delays
 * and failures. The last test leaves the modals for the services that find places and tell the tax
 * state.
 */
import type { Page } from '@playwright/test'
import { expect, type Local, test } from '../../kit/fixtures.ts'

test.use({ warm: true })

const sent = async (local: Local, path: string) =>
  (await local.asked<Record<string, unknown>>(path, 'POST')).map(({ body }) => body)

test.beforeEach(async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/local/examples/#modals`)
})
const open = (page: Page, button: string) => page.getByRole('button', { name: button, exact: true }).click()

test('a report keeps what was typed until the server has it', async ({ page, local }) => {
  const path = '/api/trust/report'
  await open(page, 'Report')
  const card = page.getByRole('dialog', { name: 'Report User' })
  const submit = card.getByRole('button', { name: 'Submit Report' })
  await expect(submit).toBeDisabled()
  await card.getByLabel('Report Type').selectOption('No-Show')
  await card.getByLabel('Description').fill(' Never came ')
  // The first two details, one of 101 characters and one empty, have to give way to the general
  // message; the third is shown as the server wrote it.
  for (const [body, told] of [
    [{ detail: 'x'.repeat(101) }, 'Failed to submit report'],
    [{ detail: '' }, 'Failed to submit report'],
    [{ detail: 'You reported this person today.' }, 'You reported this person today.'],
  ]) {
    // A prepared reply serves one request: the loop sets one for each try, and the submit after
    // the loop goes through without any.
    await local.post('/local/reply', { method: 'POST', path, status: 400, body })
    await submit.click()
    await expect(page.getByRole('alert')).toHaveText(new RegExp(told as string))
    // The second round expects the same words as the first, so a notice left over from before
    // could pass for the new one.
    await page.evaluate(() => window.ToastUtils!.clear())
  }
  // The field keeps the spaces as typed, while the body sent further down has them trimmed.
  await expect(card.getByLabel('Description')).toHaveValue(' Never came ')
  await submit.click()
  await expect(card).toBeHidden()
  await expect(page.getByText('Report submitted')).toBeVisible()
  // The last body belongs to the try that was accepted. The option chosen as "No-Show" goes out as
  // "NoShow".
  expect((await sent(local, path)).at(-1)).toEqual({
    report_type: 'NoShow',
    description: 'Never came',
    evidence_urls: null,
    reported_profile_secure_id: (await local.person('cleo')).profile_secure_id,
  })
})

test('nobody is asked any more whether to leave a report that has been sent', async ({ page, local }) => {
  // Two seconds leave time to press Escape and see the question before the answer comes. The
  // answer then has to close both the card and the question.
  await local.post('/local/reply', { method: 'POST', path: '/api/trust/report', delay_ms: 2000 })
  await open(page, 'Report')
  const card = page.getByRole('dialog', { name: 'Report User' })
  await card.getByLabel('Report Type').selectOption('No-Show')
  await card.getByLabel('Description').fill('Never came')
  await card.getByRole('button', { name: 'Submit Report' }).click()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog', { name: 'Leave without sending?' })).toBeVisible()
  await expect(page.getByText('Report submitted')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a late answer does not close the card that was opened since', async ({ page }) => {
  let answer = () => {}
  const held = new Promise<void>(release => {
    // A promise runs its function at once, so answer() is the real release before anybody can call
    // it.
    answer = release
  })
  await page.route('**/api/trust/report', async route => {
    await held
    await route.continue()
  })
  await open(page, 'Report a message')
  const card = page.getByRole('dialog', { name: 'Report User' })
  await card.getByRole('button', { name: 'Submit Report' }).click()
  await expect(card.getByRole('button', { name: 'Submitting...' })).toBeDisabled()
  await page.keyboard.press('Escape')
  await open(page, 'Report')
  // Both cards have the same name, so this locator now finds the second one. The first report is
  // still held back in the route.
  await card.getByLabel('Description').fill('Something else')
  answer()
  await expect(page.getByText('Report submitted')).toBeVisible()
  // The typed text shows that the first answer, though it succeeded, left the new card alone.
  await expect(card.getByLabel('Description')).toHaveValue('Something else')
})

test('a gift is paid from the wallet, and refused when that is too empty', async ({ page, local }) => {
  await open(page, 'Gift')
  const card = page.getByRole('dialog', { name: 'Send a Gift' })
  const send = card.getByRole('button', { name: /^Send / })
  await expect(card).toContainText('To: Cleo')
  await expect(card).toContainText('$120.00')
  await expect(send).toBeDisabled()
  await card.getByRole('button', { name: 'Golden Flower' }).click()
  await send.click()
  // The refusal comes after the click: the button can be pressed for a gift that the wallet can't
  // cover.
  await expect(page.getByRole('alert')).toHaveText(/insufficient balance/)
  await page.evaluate(() => window.ToastUtils!.clear())

  await card.getByRole('button', { name: 'Rose $2.00' }).click()
  // A message of nothing but spaces counts as none, so its key must be missing from the request
  // below.
  await card.getByLabel('Add a Message (optional)').fill('  ')
  await send.click()
  await expect(page.getByRole('status').filter({ hasText: '🌸 🌹 Rose sent!' })).toBeVisible()
  await expect(card).toBeHidden()
  // Comparing the keys as a list rules out additional ones and checks their order too.
  expect(Object.keys((await sent(local, '/api/gifts/send')).at(-1)!)).toEqual([
    'receiver_profile_secure_id',
    'item_id',
    'client_id',
  ])
  await open(page, 'Gift')
  // 120 less 2 for the rose: the refused gift took nothing from the wallet.
  await expect(card).toContainText('$118.00')
})

test('an invitation takes a time that suits both', async ({ page, local }) => {
  await open(page, 'Ask on a date')
  const card = page.getByRole('dialog', { name: 'Ask Cleo on a Date' })
  const send = card.getByRole('button', { name: 'Send Invitation' })
  // A year has four digits: one with more couldn't be sent.
  await card.getByLabel('When').focus()
  // Typed as month 01, day 01, year 2028, then 10:00 AM. After four digits the year has to pass
  // the typing on to the hour, or "1000" would end up in the wrong place.
  await page.keyboard.type('010120281000AM')
  await expect(card.getByLabel('When')).toHaveValue('2028-01-01T10:00')
  await card.getByRole('button', { name: 'Find Mutual Times' }).click()
  const times = card.getByRole('button', { name: /PM$/ })
  await times.nth(1).click()
  await expect(times.nth(1)).toHaveAttribute('aria-pressed', 'true')
  await card.getByLabel('Where').fill('  ')
  await expect(send).toBeDisabled()
  await card.getByLabel('Where').fill(' The Green Kettle ')
  await send.click()
  await expect(page.getByText('Date invitation sent!')).toBeVisible()
  const cleo = await local.person('cleo')
  // One time is expected although one was typed and another picked. The pattern leaves the day
  // open but fixes the hour at 19:00 UTC. The place is trimmed and serves as both name and
  // address, and the message left empty goes out as null.
  expect((await sent(local, '/api/schedule/invitations'))[0]).toEqual({
    receiver_profile_secure_id: cleo.profile_secure_id,
    proposed_datetimes: [expect.stringMatching(/^\d{4}-\d\d-\d\dT19:00:00\.000Z$/)],
    locations: [{ name: 'The Green Kettle', address: 'The Green Kettle' }],
    message: null,
  })
  await open(page, 'Asked already')
  await expect(card).toContainText('You already have a pending invitation')
  await expect(card.getByLabel('When')).toBeDisabled()
  await expect(send).toBeDisabled()
})

test('a person’s card fills in, follows their presence and leads to a chat', async ({ page, local }) => {
  const cleo = await local.person('cleo')
  const profile = `/api/profile/public/${cleo.profile_secure_id}`
  const trust = `/api/trust/score/${cleo.profile_secure_id}`
  const fail = (path: string) => local.post('/local/reply', { method: 'GET', path, status: 500 })
  await fail(profile)
  await fail(trust)
  await page.evaluate(() => {
    const hear: Record<string, (change: unknown) => void> = {}
    const socket = { on: (event: string, listener: () => void) => (hear[event] = listener), off() {} }
    Object.assign(window, { GlobalSocketManager: { socket }, hear })
  })
  await open(page, 'Profile')
  const card = page.getByRole('dialog', { name: 'Cleo' })
  await expect(card).toContainText('Could not load profile')
  // The score's own route is made to fail for the retry as well, and the card still has to show
  // the trust.
  await fail(trust)
  await card.getByRole('button', { name: 'Retry' }).click()
  await expect(card).toContainText('63% Trust')
  await expect(card.getByRole('heading', { name: 'Cleo, 27' })).toBeVisible()
  await expect(card.getByRole('img', { name: 'Email: not verified' })).toBeVisible()

  const online = card.getByRole('img', { name: 'Online' })
  const change = (payload: object) =>
    page.evaluate(
      payload =>
        (window as unknown as { hear: Record<string, (p: object) => void> }).hear.user_status_changed!(
          payload,
        ),
      payload,
    )
  await expect(online).toBeVisible()
  // Somebody else's change must leave Cleo's mark as it is.
  await change({ user_id: 1, online: false, status: 'offline' })
  await expect(online).toBeVisible()
  // The id comes as a string here and still has to match.
  await change({ user_id: String(cleo.user_id), online: false, status: 'offline' })
  await expect(online).toBeHidden()
  // This change names her by the profile's id alone. Being in a call counts as present, although
  // "online" is false.
  await change({ profile_secure_id: cleo.profile_secure_id, online: false, status: 'in_call' })
  await expect(online).toBeVisible()

  await card.getByRole('button', { name: 'Report User' }).click()
  await page.getByRole('dialog', { name: 'Report User' }).getByRole('button', { name: 'Cancel' }).click()
  await expect(card.getByRole('button', { name: 'Report User' })).toBeFocused()
  await page.evaluate(() => {
    // Keeps the arguments on window instead of leaving the page, so that they can be read
    // afterwards.
    window.NavigationUtils!.navigateTo = (...where) => Object.assign(window, { went: where })
  })
  // A phone held sideways leaves little height, but the actions stay.
  await page.setViewportSize({ width: 740, height: 360 })
  // A ratio of 1 asks for the whole button, not just an edge of it.
  await expect(card.getByRole('button', { name: 'Message' })).toBeInViewport({ ratio: 1 })
  await card.getByRole('button', { name: 'Message' }).click()
  const went = await page.evaluate(() => (window as unknown as { went: unknown[] }).went)
  expect(went).toEqual(['messages', { with: cleo.profile_secure_id }])
  await expect(card).toBeHidden()
})

test('feedback needs a star; a party’s lies above a date’s', async ({ page, local }) => {
  await open(page, 'Rate a date')
  const date = page.getByRole('dialog', { name: 'Rate Your Date' })
  const submit = date.getByRole('button', { name: 'Submit' })
  await expect(submit).toBeDisabled()
  await date.getByRole('button', { name: '3 star' }).click()
  // The later star replaces the earlier one, so 5 is sent and not 3.
  await date.getByRole('button', { name: '5 star' }).click()
  await date.getByRole('group', { name: 'Were they on time?' }).getByRole('button', { name: 'No' }).click()
  await submit.click()
  await expect(date).toBeHidden()
  // Questions left alone go out with their starting values: two are true, and whether to meet
  // again is null. Only punctuality was changed.
  expect(await sent(local, '/api/feedback/date/1')).toEqual([
    {
      overall_rating: 5,
      was_respectful: true,
      was_on_time: false,
      matched_photos: true,
      would_meet_again: null,
      comment: null,
    },
  ])
  // The party's card is opened first, so the order of opening would put it below. Its star can be
  // clicked only if nothing covers it.
  await page.evaluate(() => {
    window.PartyFeedbackModal!.open({ partyId: 1, partyTitle: 'Sunday', hostNickname: 'Ben' })
    window.DateFeedbackModal!.open({ scheduledDateId: 2, otherUserNickname: 'Cleo' })
  })
  const party = page.getByRole('dialog', { name: 'Rate This Party' })
  await party.getByRole('button', { name: '1 star' }).click()
  // One key closes one modal.
  for (const left of [1, 0]) {
    await page.keyboard.press('Escape')
    await expect(page.getByRole('dialog')).toHaveCount(left)
  }
})

test('places are found near by, and the tax state is known', async ({ page, local }) => {
  await page.goto(`${local.site}/local/examples/#services`)
  const told = page.locator('#services output')
  await open(page, 'Search “park”')
  // The pattern is tied to the start, so the swim hall has to be the first place found.
  await expect(told).toHaveText(
    /^\[{"name":"Park Slope Swim Hall","address":"Park Slope Swim Hall, 7th Avenue/,
  )
  await open(page, 'Tax status')
  await expect(told).toHaveText(/"tax_profile_status":"not_started"/)
})

/*
 * Lets Olga deal with a report about Jonas, watch a new one arrive live, close it and move about
 * by links and history, all in one document until she signs out. Reports sent from outside the
 * page and the server's log serve to check what the console shows. The second test makes sure that
 * somebody without the rights is led home before any reports are requested.
 */
import { barriers } from '../../kit/barriers.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { atRest } from '../../kit/page-state.ts'

test('an administrator reads a report, suspends its person, and goes through the console without a load', async ({
  page,
  context,
  local,
}) => {
  const wrong = troubles(page)
  await page.setViewportSize({ width: 1280, height: 800 })
  await local.signIn(context, 'olga')
  await page.goto(`${local.site}/admin/`)
  const title = page.getByRole('heading', { level: 1 })
  const dialog = (name: RegExp) => page.getByRole('dialog', { name })

  await page
    .getByRole('button', { name: /^Jonas/ })
    .first()
    .click()
  const report = page.getByRole('article', { name: 'Report about Jonas' })
  await expect(report).toContainText('He has not read a word of my profile.')
  await report.getByRole('button', { name: 'Suspend…' }).click()
  await dialog(/Suspend Jonas/)
    .getByLabel('Reason')
    .fill('Leads people away')
  await dialog(/Suspend Jonas/)
    .getByRole('button', { name: 'Suspend', exact: true })
    .click()

  // Nothing is done before the proof; what was typed waits below.
  const proof = dialog(/Confirm that it's you/)
  await proof.getByLabel('Password', { exact: true }).fill('wrong')
  await page.keyboard.press('Enter')
  await expect(proof.getByText('Invalid password')).toBeVisible()
  await atRest(page)
  expect(await barriers(page, '[role=dialog]')).toEqual([])
  await proof.getByLabel('Password', { exact: true }).fill('lumora-demo')
  await page.keyboard.press('Enter')
  await expect(proof.getByLabel('Code of your authenticator')).toBeFocused()
  // Reads the log afresh at each call. Entries without a path are left out. The count has to be 0
  // after the password alone and 1 after the code.
  const suspensions = async () =>
    (await local.get<{ path?: string }[]>('/local/log')).filter(({ path }) => path?.endsWith('/suspend'))
  expect(await suspensions()).toHaveLength(0)
  await page.keyboard.type('123456')
  await page.keyboard.press('Enter')
  // No dialog may be left, neither the proof nor the suspension form beneath it.
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await suspensions()).toHaveLength(1)
  // The keys go on at the next report.
  await expect(page.getByRole('article')).toBeFocused()
  await expect(page.getByRole('button', { name: /^Jonas/ }).first()).toContainText('Actioned')
  await expect(report).toHaveCount(0)

  // Somebody reports somebody, and it shows here at once.
  const { access_token } = await local.post<{ access_token: string }>('/local/session', { of: 'ana' })
  // The feed is opened and seen empty before the report is sent, so the line about Ben can only
  // have arrived live.
  await page.getByRole('button', { name: /^Live moderation/ }).click()
  await expect(page.getByText('Quiet so far.')).toBeVisible()
  // Sent with Ana's token while the browser stays signed in as Olga. The tags in the description
  // must later appear as plain characters.
  await page.request.post(`http://127.0.0.1:${new URL(local.site).port}/api/trust/report`, {
    headers: { Authorization: `Bearer ${access_token}` },
    data: { report_type: 'Other', description: '<i>words</i>', evidence_urls: null, reported_user_id: 102 },
  })
  await expect(page.getByText('Ana reported Ben')).toBeVisible()

  // Counted from here, after the first load. A link or a step through the history that loaded a
  // document would raise it above 0.
  let loads = 0
  page.on('load', () => loads++)
  await page.getByRole('link', { name: 'All reports' }).click()
  await expect(title).toHaveText('All reports')
  await page.getByRole('row', { name: /Ben/ }).getByRole('button', { name: 'Review' }).click()
  await expect(dialog(/Report about Ben/)).toContainText('<i>words</i>')
  await dialog(/Report about Ben/)
    .getByRole('button', { name: 'Close report' })
    .click()
  // Closing takes the report out of the list as first shown; under Dismissed it turns up again
  // with Olga's name.
  await expect(page.getByRole('row', { name: /<i>words/ })).toHaveCount(0)
  await page.getByLabel('Status').selectOption('Dismissed')
  await expect(page.getByRole('row', { name: /<i>words/ })).toContainText('Olga')
  await page.getByRole('link', { name: 'Flagged messages' }).click()
  await expect(title).toHaveText('Flagged messages')
  // Two steps lead from Flagged messages over All reports to the Dashboard, and one forward
  // returns to All reports, whose rows must be filled again.
  await page.goBack()
  await page.goBack()
  await expect(title).toHaveText('Dashboard')
  await page.goForward()
  await expect(title).toHaveText('All reports')
  await expect(page.getByRole('row', { name: /Ruth/ }).first()).toBeVisible()
  expect(loads).toBe(0)

  await page.getByRole('button', { name: 'Sign out' }).click()
  await expect(page).toHaveURL(/\/auth\/login\/$/)
  // The cookie doesn't bring the session back.
  await page.goto(`${local.site}/admin/`)
  await expect(page).toHaveURL(/\/auth\/login\//)
  // The wrong password and the refused session leave lines with 400 or 401, which belong to this
  // test. Anything else is a failure.
  expect(wrong.filter(line => !/400|Unauthorized|401/.test(line))).toEqual([])
})

test('whoever isn’t an administrator is led home', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/admin/`)
  await expect(page).toHaveURL(/\/home/)
  // Being led away isn't enough: the reports must not even have been asked for.
  expect(await local.asked('/api/admin/reports')).toHaveLength(0)
})

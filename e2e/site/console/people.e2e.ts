/*
 * Works through the console's pages for people. Olga suspends Ben while he is signed in elsewhere,
 * lets him in again, and finds each step in the audit log; then Edda hands out and revokes
 * administrator rights. In both tests the first protected action asks for a password and a code,
 * which prove supplies, and the later ones go through without asking again.
 */
import { barriers } from '../../kit/barriers.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { atRest, isConnected } from '../../kit/page-state.ts'

/**
 * The code is typed into whatever has the focus, so the wait for that field must come first or the
 * digits would go elsewhere. It returns once the dialog is gone, so callers go on only after the
 * proof was accepted.
 */
const prove = async (page: import('@playwright/test').Page) => {
  const proof = page.getByRole('dialog', { name: /Confirm that it's you/ })
  await proof.getByLabel('Password', { exact: true }).fill('lumora-demo')
  await page.keyboard.press('Enter')
  await expect(proof.getByLabel('Code of your authenticator')).toBeFocused()
  await page.keyboard.type('123456')
  await page.keyboard.press('Enter')
  await expect(proof).toHaveCount(0)
}

test('somebody is found, suspended and let in again, and the log tells it', async ({
  page,
  browser,
  context,
  local,
}) => {
  const wrong = troubles(page)
  await page.setViewportSize({ width: 1280, height: 800 })
  // Cookies are shared within a context, so Ben needs his own to stay signed in beside Olga.
  const bens = await browser.newContext()
  await local.signIn(bens, 'ben')
  const bensPage = await bens.newPage()
  await bensPage.goto(`${local.site}/settings/`)
  // Ben has to be connected before he is suspended, since his page is later expected to leave the
  // settings without any action of his.
  await isConnected(bensPage)

  await local.signIn(context, 'olga')
  await page.goto(`${local.site}/admin/users/`)
  await page.getByLabel('Name, email or id').fill('ben@')
  await page.getByRole('button', { name: /^Ben/ }).click()
  const ben = page.getByRole('article', { name: 'Ben' })
  await ben.getByRole('button', { name: 'Suspend…' }).click()
  const suspend = page.getByRole('dialog', { name: 'Suspend Ben?' })
  await suspend.getByRole('button', { name: '3 days' }).click()
  // The tags are there on purpose. The checks below read visible text, so they fail if the reason
  // is rendered as markup, which would leave only the word Spam.
  await suspend.getByLabel('Reason').fill('<b>Spam</b>')
  await suspend.getByRole('button', { name: 'Suspend', exact: true }).click()
  await prove(page)
  await expect(ben).toContainText('Suspended until')
  await ben.getByRole('button', { name: 'Suspensions' }).click()
  await expect(ben).toContainText('<b>Spam</b>')
  await atRest(page)
  expect(await barriers(page)).toEqual([])
  // He was at it, and is out.
  await expect(bensPage).toHaveURL(`${local.site}/`)
  await bens.close()

  await ben.getByRole('link', { name: 'History' }).click()
  await page.getByRole('button', { name: 'Lift suspension…' }).click()
  const lift = page.getByRole('dialog', { name: /Lift the suspension of Ben/ })
  // The reason is filled in beforehand, so lifting needs no typing.
  await expect(lift.getByLabel('Reason')).toHaveValue('Manually cleared by admin')
  await lift.getByRole('button', { name: 'Lift suspension' }).click()
  await expect(lift).toHaveCount(0)
  await expect(page.getByRole('article', { name: 'Ben' })).not.toContainText('Suspended')
  await page.getByRole('switch', { name: 'Honey pot' }).click()
  await expect(
    page.getByRole('region', { name: 'Honey pots' }).getByRole('button', { name: /Ben/ }),
  ).toBeVisible()

  await page.getByRole('link', { name: 'Audit log' }).click()
  const lines = page.getByRole('main').getByRole('listitem')
  // The newest entry stands first, so the lines run backwards through the test: honey pot,
  // lifting, suspension. The 3 days chosen above appear as 3 × 24 = 72 hours.
  await expect(lines.nth(0)).toContainText(/Olga enabled honey pot for\s+Ben/)
  await expect(lines.nth(1)).toContainText(/Olga unsuspended\s+Ben/)
  await expect(lines.nth(2)).toContainText('Reason: <b>Spam</b> · Duration: 72h')
  await page.getByLabel('Action').selectOption('Bans')
  // One line is left, so neither the suspension nor its lifting counts as a ban.
  await expect(lines).toHaveCount(1)
  await expect(lines).toContainText('permanently banned')
  expect(wrong).toEqual([])
})

test('the first administrator gives rights; others are turned away', async ({ page, context, local }) => {
  await page.setViewportSize({ width: 1280, height: 800 })
  await local.signIn(context, 'edda')
  await page.goto(`${local.site}/admin/admins/`)
  await page.getByLabel('Name, email or id').fill('olg')
  await page.keyboard.press('Enter')
  // Olga is an administrator already, as her Revoke button below shows, so the search doesn't
  // offer her.
  await expect(page.getByText('Nobody else was found.')).toBeVisible()
  await page.getByLabel('Name, email or id').fill('cleo')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Make Cleo an administrator' }).click()
  await prove(page)
  const asked: string[] = []
  // Without a listener Playwright dismisses the browser's questions, and the revocation would be
  // called off. With one, each question must be answered or the page stays blocked.
  page.on('dialog', dialog => {
    asked.push(dialog.message())
    void dialog.accept()
  })
  await page.getByRole('button', { name: 'Revoke the rights of Olga' }).click()
  // The one button left is Cleo's, so Edda gets none for herself.
  await expect(page.getByRole('button', { name: /^Revoke/ })).toHaveCount(1)
  await expect(page.getByRole('button', { name: 'Revoke the rights of Cleo' })).toBeVisible()
  expect(asked).toEqual(['Revoke admin access from Olga?'])

  const others = await context.browser()!.newContext()
  await local.signIn(others, 'cleo')
  const cleos = await others.newPage()
  await cleos.goto(`${local.site}/admin/admins/`)
  // Cleo has just become an administrator, so she gets into the console, but this page sends her
  // on to the dashboard with a notice.
  await expect(cleos.getByText('Super-admin only')).toBeVisible()
  await expect(cleos.getByRole('heading', { level: 1 })).toHaveText('Dashboard')
  await expect(cleos).toHaveURL(/\/admin\/$/)
  await others.close()
})

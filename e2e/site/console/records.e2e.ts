/*
 * Takes Olga through setting up an authenticator, the gift shop, tax information and security
 * findings, then lets a publisher roll back an app update. The first test is one continuous
 * session: the proof given for the new gift also covers the switch and the tax acceptance after
 * it. The second is driven by the browser's own dialogs, whose messages are collected and answered
 * by a listener.
 */
import { barriers } from '../../kit/barriers.ts'
import { expect, test } from '../../kit/fixtures.ts'
import { atRest } from '../../kit/page-state.ts'

test('an administrator sets up an authenticator, changes the shop and accepts tax information', async ({
  page,
  context,
  local,
}) => {
  await page.setViewportSize({ width: 1280, height: 800 })
  // The token is kept for asking the catalog directly later on.
  const { access_token } = await local.signIn(context, 'olga')
  const title = page.getByRole('heading', { level: 1 })
  const dialog = (name: RegExp) => page.getByRole('dialog', { name })
  // Listening starts before the first visit, so the requests made while the code is drawn are
  // included. The set holds each host once, with its port.
  const hosts = new Set<string>()
  page.on('request', request => hosts.add(new URL(request.url()).host))

  await page.goto(`${local.site}/admin/mfa-setup/`)
  await expect(page.getByRole('img', { name: 'Code for your authenticator app' })).toBeVisible()
  await page.getByRole('button', { name: 'I have scanned it' }).click()
  await expect(page.getByLabel('6-digit code')).toBeFocused()
  await page.keyboard.type('123456')
  await page.keyboard.press('Enter')
  await expect(title).toHaveText('Dashboard')
  await expect(page.getByText('Two-factor authentication enabled.')).toBeVisible()
  // The secret went nowhere else.
  expect([...hosts]).toEqual([new URL(local.site).host])

  await page.getByRole('link', { name: 'Gifts' }).click()
  await page.getByRole('button', { name: 'Add a gift' }).click()
  const form = dialog(/Add a gift/)
  await form.getByLabel('Emoji').fill('🧁')
  await form.getByLabel('Name').fill('Cupcake')
  await form.getByLabel('Price in cents').fill('250')
  // The field takes cents and the form shows dollars: 250 becomes $2.50.
  await expect(form).toContainText('People pay $2.50.')
  await atRest(page)
  expect(await barriers(page, '[role=dialog]')).toEqual([])
  // Enter sends the form, but the gift is added only after the password and the code that follow.
  await page.keyboard.press('Enter')
  await dialog(/Confirm that it's you/)
    .getByLabel('Password', { exact: true })
    .fill('lumora-demo')
  await page.keyboard.press('Enter')
  await dialog(/Confirm that it's you/)
    .getByLabel('Code of your authenticator')
    .fill('123456')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('row', { name: /Cupcake/ })).toContainText('$2.50')
  await page.getByRole('switch', { name: 'Rose is in the shop' }).click()
  await expect(page.getByRole('switch', { name: 'Rose is in the shop' })).not.toBeChecked()
  // Asks the server itself, so the switch and the new gift are proven to be stored and not just
  // shown. The token is sent by hand, as this request doesn't pass through the page's code.
  const shop = await page.request.get(`http://127.0.0.1:${new URL(local.site).port}/api/gifts/catalog`, {
    headers: { Authorization: `Bearer ${access_token}` },
  })
  const names = ((await shop.json()) as { name: string }[]).map(({ name }) => name)
  expect(names).toContain('Cupcake')
  expect(names).not.toContain('Rose')

  await page.getByRole('link', { name: 'Tax' }).click()
  const marisol = page.getByRole('row', { name: /Marisol/ })
  await expect(marisol).toContainText('SSN ••••4417')
  // The proof still holds.
  page.once('dialog', question => question.accept())
  await marisol.getByRole('button').click()
  // The row loses its button once the information is accepted, so it can't be accepted twice from
  // here.
  await expect(marisol.getByRole('button')).toHaveCount(0)
  await page.getByRole('tab', { name: '1099 export' }).click()
  const file = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Download' }).click()
  // The year comes from the clock of the machine that runs the test.
  expect((await file).suggestedFilename()).toBe(`tax-1099-${new Date().getFullYear()}.csv`)

  await page.getByRole('link', { name: 'Security' }).click()
  await page.getByRole('button', { name: '1 finding' }).first().click()
  await expect(page.getByRole('region', { name: 'Findings of deps-node' })).toContainText('package-lock.json')
  await page
    .getByRole('button', { name: /^Details of headers/ })
    .first()
    .click()
  await expect(dialog(/headers/)).toContainText('Referrer-Policy')
  await atRest(page)
  expect(await barriers(page, '[role=dialog]')).toEqual([])
})

test('a publisher takes an update back', async ({ page, local }) => {
  await page.goto(`${local.site}/admin/updates/`)
  // Needed a second time after the rollback, because the page refreshes and asks for the token
  // again.
  const showToken = async () => {
    await page.getByLabel('Admin token (UPDATE_PUBLISH_TOKEN):').fill('lumora-demo')
    await page.keyboard.press('Enter')
  }
  await showToken()
  const ios = page.getByRole('row', { name: /ios production/ })
  await expect(ios).not.toContainText('✓')

  const said: string[] = []
  // The first answer is meant to fail: the refusal names the hash that can be gone back to, and
  // the second attempt uses it. The listener reads the variable when a dialog opens, so assigning
  // a new value is enough.
  let sha = 'abc'
  page.on('dialog', dialog => {
    said.push(dialog.message())
    // Only a prompt takes text; other kinds of dialog are just accepted.
    void dialog.accept(dialog.type() === 'prompt' ? sha : undefined)
  })
  await ios.getByRole('button').click()
  // Several dialogs may follow one another, so this polls until the latest message is the refusal.
  await expect.poll(() => said.at(-1)).toMatch(/^Failed: ios\/production can go back to: [0-9a-f]{64}/)
  sha = said.at(-1)!.match(/[0-9a-f]{64}/)![0]
  await ios.getByRole('button').click()
  await expect.poll(() => said.at(-1)).toBe('Rolled back. Refreshing.')
  await showToken()
  // The row shows only the first 12 of the 64 digits.
  await expect(ios).toContainText(sha.slice(0, 12))
  await expect(ios).toContainText('✓')
})

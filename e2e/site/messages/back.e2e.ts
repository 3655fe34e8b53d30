/*
 * Lets messages change while Ana's page is elsewhere, and checks what the message pages make of
 * it. In the first test Ben writes while Ana is on another page, and going back must show his
 * words in her list. In the second Ana leaves with two messages behind a slow answer; both must
 * still arrive in order and leave nothing queued in the browser's storage.
 */
import { expect, test } from '../../kit/fixtures.ts'
import { isConnected } from '../../kit/page-state.ts'

test('whoever comes back to the list sees what was written meanwhile', async ({ page, context, local }) => {
  const ben = await local.post<{ access_token: string }>('/local/session', { of: 'ben' })
  const { user_id } = await local.person('ana')
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/messages/`)
  const row = page.getByRole('region', { name: 'Conversations' }).getByRole('link', { name: 'Ben' })
  await expect(row).toBeVisible()
  await page.goto(`${local.site}/matches/`)
  // Ben's token goes into the header by hand, as the page itself is signed in as Ana.
  await page.evaluate(
    async ([token, recipient_id]) => {
      await fetch('/api/messages/send', {
        method: 'POST',
        headers: { authorization: `Bearer ${token}`, 'content-type': 'application/json' },
        body: JSON.stringify({ recipient_id, content: 'Look up, the moon!', message_type: 'text' }),
      })
    },
    [ben.access_token, user_id],
  )
  await page.goBack()
  await expect(row).toContainText('Look up, the moon!')
})

test('what was written behind a slow answer goes out from the next page, in order', async ({
  page,
  context,
  local,
}) => {
  await local.patch('/local/messages', { answers: false })
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/messages/?with=ben`)
  await isConnected(page)
  const field = page.getByRole('textbox', { name: /message/i })
  await local.post('/local/reply', { method: 'POST', path: '/api/messages/send', delay_ms: 3000 })
  for (const words of ['First', 'Second']) {
    await field.fill(words)
    await field.press('Enter')
    await expect(page.locator('[data-row]', { hasText: words })).toBeVisible()
  }
  await page.goto(`${local.site}/matches/`)
  // Only the newest two count, so older messages don't matter, and comparing arrays checks their
  // order too.
  const arrived = async () => (await local.get<string[]>('/local/messages?of=ana&with=ben')).slice(-2)
  await expect.poll(arrived).toEqual(['First', 'Second'])
  await expect
    .poll(() => page.evaluate(() => Object.keys(localStorage).filter(key => /unsent|queue/.test(key))))
    .toEqual([])
})

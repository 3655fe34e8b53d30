import { expect, test } from '../../kit/fixtures.ts'

test('whoever comes back to the list sees what was written meanwhile', async ({ page, context, local }) => {
  const ben = await local.post<{ access_token: string }>('/local/session', { of: 'ben' })
  const { user_id } = await local.person('ana')
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/messages/`)
  const row = page.getByRole('region', { name: 'Conversations' }).getByRole('link', { name: 'Ben' })
  await expect(row).toBeVisible()
  await page.goto(`${local.site}/matches/`)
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

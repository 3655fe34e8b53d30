/*
 * Refuses the scan list once with a reason, then checks that the dashboard shows that reason and
 * that Retry fills the list.
 */
import { expect, test } from '../../kit/fixtures.ts'
import { startAs } from '../../kit/page-state.ts'

test('administrators see why a scan list is missing, and try again', async ({ page, context, local }) => {
  const detail =
    'The scans are being put in order right now. They come back within a few minutes. Please wait.'
  // Planted before the page opens, since the first load has to meet it. With times: 1 the retry
  // gets the ordinary answer.
  await local.post('/local/reply', {
    method: 'GET',
    path: '/api/admin/security/scans',
    status: 503,
    body: { detail },
    times: 1,
  })
  await startAs('olga', page, context, local, '/#/security-dashboard')
  await expect(page.getByRole('alert')).toContainText(detail)
  // However long the reason is, it leaves room for the way on.
  const retry = page.getByRole('button', { name: 'Retry' })
  await expect(retry).toBeInViewport({ ratio: 1 })
  await retry.click()
  await expect(page.getByRole('region', { name: 'Recent scans' }).getByRole('button')).toHaveCount(20)
  await expect(retry).toHaveCount(0)
})

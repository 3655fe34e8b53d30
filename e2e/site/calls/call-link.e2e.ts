/*
 * Ana opens a messages address that already asks for a video call, while Ben waits in a window of
 * his own. Until she presses Call, her live count stays 0 and Ben sees no ring.
 */
import { live, openCallWindow } from '../../kit/call-window.ts'
import { expect, test } from '../../kit/fixtures.ts'

test('a link that somebody has prepared calls nobody before its reader says so', async ({
  browser,
  local,
}) => {
  const ben = await openCallWindow(browser, local, 'ben')
  const { profile_secure_id } = await local.person('ben')
  const prepared = `${local.site}/messages/?with=${profile_secure_id}&call=video`
  const ana = await openCallWindow(browser, local, 'ana', prepared)

  const question = ana.getByRole('dialog', { name: 'Call Ben?' })
  await expect(question).toBeVisible()
  expect(await live(ana)).toBe(0)
  // This passes at once when there is no button, so it comes after the question is visible.
  await expect(ben.getByRole('button', { name: 'Accept call' })).toBeHidden()
  await question.getByRole('button', { name: 'Call', exact: true }).click()
  await expect(ben.getByRole('button', { name: 'Accept call' })).toBeVisible()
  for (const page of [ana, ben]) await page.context().close()
})

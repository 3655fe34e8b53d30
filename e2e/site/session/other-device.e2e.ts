/*
 * Changes things through a second device of the same person while a page stays open, and checks
 * that the page catches up when the mouse moves again. The page's clock is installed before it
 * loads, so that a longer absence can be skipped instead of waited for.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../../kit/fixtures.ts'
import { otherDevice } from '../../kit/other-device.ts'

test.use({ viewport: { width: 1280, height: 800 } })

/** The page was in sight all the time, while its owner used the phone. */
async function takeTheMouse(page: Page) {
  // Jumps eleven seconds ahead and then moves the mouse, in this order, so that the movement comes
  // after a pause. It needs a clock installed beforehand.
  await page.clock.fastForward(11_000)
  await page.mouse.move(300, 300)
}

test('what was changed on the phone shows once the person is back at their desk', async ({
  page,
  context,
  local,
}) => {
  await page.clock.install()
  const phone = otherDevice(local, await local.signIn(context, 'ana'))
  await page.goto(`${local.site}/profile/`)
  const career = page.getByLabel('Career')
  await expect(career).toHaveValue('Architect')
  await career.fill('Town planner')
  // Career is changed on both sides: "Baker" is saved here while "Town planner" stands unsaved in
  // the field. The other two fields weren't touched on the page, so they may be replaced.
  await phone('PUT', '/api/profile/me', { nick_name: 'Anouk', bio: 'Written on the train.', career: 'Baker' })
  await takeTheMouse(page)
  await expect(page.getByRole('button', { name: 'Your menu' })).toContainText('Anouk')
  await expect(page.getByLabel('About Me')).toHaveValue('Written on the train.')
  // What is being typed stays.
  await expect(career).toHaveValue('Town planner')
})

test('a chat closes when the other one was blocked on the phone', async ({ page, context, local }) => {
  await page.clock.install()
  const phone = otherDevice(local, await local.signIn(context, 'ana'))
  const { profile_secure_id } = await local.person('cleo')
  await page.goto(`${local.site}/messages/?with=${profile_secure_id}`)
  const field = page.getByPlaceholder('Type a message…')
  await expect(field).toBeVisible()
  // The page is told nothing by the test itself; the chat has to find out about the block after
  // the pause.
  await phone('POST', '/api/block', { profile_secure_id, reason: 'Other' })
  await takeTheMouse(page)
  await expect(page.getByText('Cleo is blocked')).toBeVisible()
  await expect(field).toBeHidden()
})

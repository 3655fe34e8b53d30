/*
 * Plays the inbox of ana against events that the local server pushes to her, and checks the ways
 * into and out of a chat. The first test blocks Jonas twice, once to undo it at once and once to
 * lift it from the list of blocked users, and demands at its end that no troubles were collected.
 * The second goes to chats from the call history and by an address, and follows the browser's
 * history back.
 */
import type { Page } from '@playwright/test'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { place, startAs } from '../../kit/page-state.ts'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
const talk = (page: Page, name: string) => button(page, `Open conversation with ${name}`)

test('the inbox tells who writes; a suspicious person is blocked, forgiven, and blocked for good', async ({
  page,
  context,
  local,
}) => {
  // Started before the app loads, so that troubles during the start count too; the list is
  // compared at the very end.
  const wrong = troubles(page)
  await startAs('ana', page, context, local, '/#/inbox')
  await expect(talk(page, 'Ben')).toBeVisible()
  const emit = (event: string, payload: object) => local.post('/local/emit', { to: 'ana', event, payload })
  // User 102 is Ben here, whose row has to show the typing.
  await emit('user_typing', { user_id: 102 })
  await expect(talk(page, 'Ben')).toContainText('typing...')
  await emit('new_message', { id: 1, sender_id: 104, content: 'Three seals', message_type: 'text' })
  // The conversation that has just received a message is expected at the top of the list.
  await expect(page.getByRole('listitem').first()).toContainText('Three seals')

  await talk(page, 'Jonas').click()
  const alert = page.getByRole('region', { name: 'This message leads elsewhere' })
  await alert.getByRole('button', { name: 'Why is this flagged?' }).click()
  await expect(alert).toContainText('Completed dates: 0')
  // Needs the chat with Jonas to be open. Undoing the first block leaves that chat usable, which
  // is why this can run a second time without opening it again.
  const block = async (reason: string) => {
    await button(page, 'More options').click()
    await button(page, 'Block Jonas').click()
    await button(page, reason).click()
    await expect(page.getByText('Jonas blocked')).toBeVisible()
  }
  await block('Hater')
  await button(page, 'Undo').click()
  await expect(page.getByText('Block undone')).toBeVisible()
  await block('Scammer')
  // The button's name is matched in part, so the exact label narrows it to a single element.
  // Dismissing, unlike Undo, lets the block stand.
  await button(page, 'Dismiss')
    .and(page.getByLabel('Dismiss', { exact: true }))
    .click()

  await expect(talk(page, 'Ben')).toBeVisible()
  // Waiting for Ben's row first makes sure that the list is there; an inbox still loading would
  // lack Jonas as well.
  await expect(talk(page, 'Jonas')).toHaveCount(0)
  await button(page, 'Toggle blocked users').click()
  await button(page, 'Unblock Jonas').click()
  await expect(page.getByText('No blocked users')).toBeVisible()
  await button(page, 'Toggle blocked users').click()
  await expect(talk(page, 'Jonas')).toBeVisible()
  expect(wrong).toEqual([])
})

test('a chat is opened from the calls and by a link, and the way back leads where one was', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local, '/#/inbox?tab=dates')
  const messages = page.getByRole('tab', { name: 'Messages' })
  await expect(page.getByRole('tab', { name: 'Schedules' })).toHaveAttribute('aria-selected', 'true')
  await messages.click()
  await button(page, 'Call history').click()
  await page.getByRole('button', { name: 'Missed', exact: true }).click()
  // Declined calls must drop out once the filter shows the missed ones.
  await expect(page.getByText('Declined')).toHaveCount(0)
  await button(page, /^Cleo/).click()
  await expect(button(page, "View Cleo's profile").first()).toBeVisible()
  // One step leaves the chat and the other leaves the call history.
  await page.goBack()
  await page.goBack()
  // The half that was chosen, not the one that the address names.
  await expect(messages).toHaveAttribute('aria-selected', 'true')

  const { profile_secure_id, user_id } = await local.person('olga')
  // Changing the hash moves the running app without loading the page again, as a link inside it
  // would.
  await page.evaluate(id => {
    location.hash = `#/messages?start=${id}`
  }, profile_secure_id)
  await expect(button(page, "View Olga's profile")).toBeVisible()
  expect(place(page)).toContain(`#/chat/${user_id}/${profile_secure_id}?name=Olga`)
  // A single step reaches the inbox, so the address with start must not stay in the history;
  // otherwise going back would open the chat again.
  await page.goBack()
  await expect.poll(() => place(page)).toBe('#/inbox?tab=dates')
})

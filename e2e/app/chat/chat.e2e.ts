/*
 * Tests a chat from both ends and through a loss of network. The first test lets two signed-in
 * contexts write, react, reply and unsend, checking each step on the other person's page. The
 * second loses an answer, goes offline, closes the page and opens a new one in the same context,
 * so the unsent messages must come out of storage. Rows are found by their text through `message`,
 * or by the play button for voice notes.
 */
import type { Page } from '@playwright/test'
import { expect, type Local, test, troubles } from '../../kit/fixtures.ts'
import { loseAnswers } from '../../kit/lose-answer.ts'
import { start, startAs } from '../../kit/page-state.ts'

const chatWith = async (local: Local, nickname: string) => {
  const { user_id, profile_secure_id } = await local.person(nickname)
  return `/#/chat/${user_id}/${profile_secure_id}?existing=1`
}
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const field = (page: Page) => page.getByRole('textbox', { name: 'Message' })
async function write(page: Page, text: string) {
  await field(page).fill(text)
  await field(page).press('Enter')
}
const message = (page: Page, text: string) => page.locator('[data-row]', { hasText: text })
/**
 * A voice note has no text to look for, so its row is known by the play button inside it.
 */
const lastNote = (page: Page) =>
  page.locator('[data-row]', { has: button(page, 'Play voice message') }).last()

/**
 * A right click brings up the menu of a message. `last` takes the latest match, as a quoted text
 * can occur in more than one row.
 */
const hold = (page: Page, text: string) => page.getByText(text).last().click({ button: 'right' })

test('two people write to each other as they think', async ({ page: ana, context, browser, local }) => {
  const wrong = troubles(ana)
  await startAs('ana', ana, context, local, await chatWith(local, 'ben'))
  const other = await browser.newContext()
  const ben = await other.newPage()
  await startAs('ben', ben, other, local, await chatWith(local, 'ana'))

  // Typed key by key, as people do. The field is then emptied, so these letters are never sent.
  await field(ben).pressSequentially('Fo')
  await expect(ana.getByRole('img', { name: 'Typing' })).toBeVisible()
  await field(ben).fill('')
  // The smiley typed as `:)` must arrive as an emoji, and the writer's own row shows it too.
  await write(ana, 'The soup place :)')
  await expect(message(ben, 'The soup place 😊')).toBeVisible()
  await expect(message(ana, 'The soup place 😊').getByRole('img', { name: 'Read' })).toBeVisible()

  await hold(ben, 'The soup place')
  await button(ben, '🔥').click()
  await expect(message(ana, 'The soup place').getByRole('button', { name: '🔥' })).toBeVisible()
  await hold(ben, 'The soup place')
  await button(ben, 'Reply').click()
  await write(ben, 'Thursday at seven')
  // The quoted text stands in the same row as the reply, so this row has to contain both.
  await expect(message(ana, 'Thursday at seven')).toContainText('The soup place')

  await write(ana, 'Tuesday')
  await expect(message(ben, 'Tuesday')).toBeVisible()
  await hold(ana, 'Tuesday')
  await button(ana, 'Unsend').click()
  await expect(message(ben, 'Tuesday')).toHaveCount(0)
  expect(wrong).toEqual([])
  await other.close()
})

test('what is written in a tunnel arrives once and in order, though the app was closed in it', async ({
  page,
  context,
  local,
}) => {
  const address = await chatWith(local, 'ben')
  await local.patch('/local/messages', { answers: false })
  await startAs('ana', page, context, local, address)
  await expect(message(page, 'Me, mostly')).toBeVisible()
  // Sent, but its answer gets lost: nobody here knows that it has arrived.
  await loseAnswers(page, '/api/messages/send')
  await local.patch('/local/messages', { echo: 'never' })
  // With the answer lost and no echo coming, the page has to take the message for failed and offer
  // a retry, although the server has it.
  await write(page, 'First words')
  await expect(message(page, 'First words')).toContainText('Tap to retry')
  await button(page, 'Record voice message').click()
  // Waits until a second has been recorded before the network goes, so that there is a note to
  // send.
  await expect(page.getByText('0:01', { exact: true })).toBeVisible()
  await context.setOffline(true)
  await button(page, 'Send voice message').click()
  await expect(lastNote(page)).toContainText('Queued')
  await write(page, 'Second words')
  await write(page, 'Third words')
  await expect(message(page, 'Third words')).toContainText('Queued')

  // Closed while still offline, so the queue cannot empty itself from this page.
  await page.close()
  await context.setOffline(false)
  const again = await context.newPage()
  await start(again, local, address)
  const sent = async () => (await local.get<string[]>('/local/messages?of=ana&with=ben')).slice(-3)
  await expect.poll(sent).toEqual(['First words', 'Second words', 'Third words'])
  for (const text of ['First words', 'Second words', 'Third words']) {
    // One row for each text shows that "First words", which had reached the server before the app
    // was closed, does not appear twice.
    await expect(message(again, text)).toHaveCount(1)
    await expect(message(again, text).getByRole('img', { name: 'Sent' })).toBeVisible()
  }
  // A note waits for its speaker's word.
  await lastNote(again).getByText('Tap to retry').click()
  await expect(lastNote(again).getByRole('img', { name: 'Sent' })).toBeVisible()
  // Recorded before the second and third words, the note still ends up last, because it went out
  // with the tap. `toMatch` with a string looks for it anywhere in the text.
  expect((await sent()).at(-1)).toMatch('Voice: ')
})

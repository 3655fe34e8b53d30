/*
 * Plays one conversation from both ends: Ana on the site and Ben in the app, each in a browser
 * context of their own. Words, unread counts, read marks and typing signs have to cross between
 * the two pages while both stay open. Later parts build on earlier ones: the connection drops and
 * returns, the page is reloaded at phone size, and the browser's back and forward steps are walked
 * through.
 */
import type { Page } from '@playwright/test'
import { barriers } from '../../kit/barriers.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { isConnected, startAs } from '../../kit/page-state.ts'

const row = (page: Page, name: string) =>
  page.getByRole('region', { name: 'Conversations' }).getByRole('link', { name })
const message = (page: Page, text: string) => page.locator('[data-row]', { hasText: text })

test('a conversation between the site and the app, from a desk and from a phone', async ({
  page: ana,
  context,
  browser,
  local,
}) => {
  // Collection starts before the first page is opened and is compared with an empty list at the
  // very end, so it spans the whole test.
  const wrong = troubles(ana)
  await ana.setViewportSize({ width: 1280, height: 800 })
  await local.signIn(context, 'ana')
  await ana.goto(`${local.site}/messages/`)
  await row(ana, 'Cleo').click()
  await expect(message(ana, 'You would be in good company')).toBeVisible()
  await expect(row(ana, 'Cleo')).not.toContainText('unread')
  await isConnected(ana)

  const other = await browser.newContext()
  const ben = await other.newPage()
  const { user_id, profile_secure_id } = await local.person('ana')
  await startAs('ben', ben, other, local, `/#/chat/${user_id}/${profile_secure_id}?existing=1`)
  const field = ben.getByRole('textbox', { name: 'Message' })
  const write = async (text: string) => {
    await field.fill(text)
    await field.press('Enter')
  }
  await write('The cat asks for you')
  await expect(ana.getByText('New message from Ben')).toBeVisible()
  await expect(row(ana, 'Ben')).toContainText('The cat asks for you')
  // The number and the word are neighbours in the markup with no space between them.
  await expect(row(ana, 'Ben')).toContainText('1unread')
  await row(ana, 'Ben').click()
  await expect(message(ben, 'The cat asks for you').getByRole('img', { name: 'Read' })).toBeVisible()
  // Typed key by key and not sent, this raises the typing sign. The next write() fills the field,
  // which replaces the "He" instead of adding to it.
  await field.pressSequentially('He')
  await expect(ana.getByRole('img', { name: 'Typing' })).toBeVisible()
  await write('He has chosen a book')
  await expect(message(ana, 'He has chosen a book')).toBeVisible()
  expect(await barriers(ana)).toEqual([])

  // Ben's next message is written while Ana is cut off. It has to turn up once she is connected
  // again, without a reload.
  await local.post('/local/connection', { of: 'ana', up: false })
  await expect(ana.getByText('Reconnecting')).toBeVisible()
  await write('On your book, of course')
  await local.post('/local/connection', { of: 'ana', up: true })
  await expect(message(ana, 'On your book, of course')).toBeVisible()

  // A page that is loaded again opens the same conversation, on a phone over the list.
  await ana.setViewportSize({ width: 390, height: 844 })
  await ana.reload()
  await expect(message(ana, 'He has chosen a book')).toBeInViewport()
  // The site's word on a lost network stands at the top, too.
  await ana.evaluate(() => dispatchEvent(new Event('offline')))
  await expect(ana.getByText('No internet connection')).toBeVisible()
  await ana.getByRole('button', { name: 'Back to conversations' }).click()
  await ana.evaluate(() => dispatchEvent(new Event('online')))
  await expect(row(ana, 'Cleo')).toBeVisible()
  // Leaving the conversation takes its "with" out of the address.
  expect(new URL(ana.url()).search).toBe('')

  // The browser's own steps lead from the list to a conversation and back, without loading the page.
  await ana.evaluate(() => Object.assign(window, { isSame: true }))
  const { profile_secure_id: cleo } = await local.person('cleo')
  await row(ana, 'Cleo').click()
  await expect(ana).toHaveURL(`${local.site}/messages/?with=${cleo}`)
  await ana.goBack()
  await expect(row(ana, 'Cleo')).toBeVisible()
  await expect(ana).toHaveURL(`${local.site}/messages/`)
  await ana.goForward()
  await expect(message(ana, 'You would be in good company')).toBeVisible()
  await ana.getByRole('button', { name: 'Back to conversations' }).click()
  await expect(row(ana, 'Cleo')).toBeVisible()
  await expect(ana).toHaveURL(`${local.site}/messages/`)
  expect(await ana.evaluate(() => 'isSame' in window)).toBe(true)
  expect(wrong).toEqual([])
  await other.close()
})

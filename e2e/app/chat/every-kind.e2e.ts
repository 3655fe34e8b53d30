/*
 * Plays one chat between ana, who sits at the page, and ben, who acts through the backend. Both
 * tests start with openChat, which looks ben up and opens the conversation with him as ana. The
 * first test works through the composer from emoji to a voice message and then answers a gift; the
 * second has ben send a picture and an invitation while the chat is open. The steps build on each
 * other, since what was sent earlier stays in the conversation.
 */
import type { Page } from '@playwright/test'
import { atTheOtherEnd } from '../../kit/at-the-other-end.ts'
import { expect, type Local, test } from '../../kit/fixtures.ts'
import { startAs } from '../../kit/page-state.ts'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
/**
 * A conversation can show several buttons of one name, and a click on more than one match fails,
 * so the last match is taken.
 */
const press = (page: Page, name: string | RegExp) => button(page, name).last().click()
const field = (page: Page) => page.getByRole('textbox', { name: 'Message' })

async function openChat(page: Page, local: Local) {
  const { user_id, profile_secure_id } = await local.person('ben')
  const chat = `/#/chat/${user_id}/${profile_secure_id}?name=Ben`
  await startAs('ana', page, page.context(), local, chat)
}

test('somebody writes with emoji, a GIF and their voice, and thanks for a gift', async ({ page, local }) => {
  await openChat(page, local)
  await field(page).fill('Look ')
  await press(page, 'Open actions')
  await press(page, 'Emoji picker')
  await press(page, '😍')
  await press(page, '🤩')
  await expect(field(page)).toHaveValue('Look 😍🤩')

  await press(page, 'GIF')
  await page.getByRole('searchbox').fill('cat')
  await press(page, 'cat face')
  const gif = page.getByAltText('GIF', { exact: true }).last()
  await expect(gif).toBeVisible()
  // An image whose source can't be loaded still counts as visible. Its natural width stays 0 until
  // the bytes are decoded, so this tells a real GIF from a broken one.
  await expect.poll(() => gif.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
  await field(page).press('Enter')
  await expect(page.getByText('Look 😍🤩')).toBeVisible()

  await press(page, 'Record voice message')
  await expect(page.getByText('0:01', { exact: true })).toBeVisible()
  await press(page, 'Send voice message')
  await press(page, 'Play voice message')
  await expect(button(page, 'Pause voice message')).toBeVisible()

  await press(page, /Rose.*Tap to reveal/)
  await expect(page.getByRole('dialog', { name: 'Ben sent you a gift!' })).toBeVisible()
  await press(page, 'Say thanks')
  await expect(field(page)).toHaveValue('Thank you for the 🌹 Rose! 💕')
})

test('somebody looks at a picture once, accepts a date and answers with a reaction', async ({
  page,
  local,
}) => {
  await openChat(page, local)
  const ben = await atTheOtherEnd(local, 'ben', 'ana')
  const picture =
    '<svg xmlns="http://www.w3.org/2000/svg" width="300" height="200"><path d="M0 0h300v200H0z"/></svg>'
  await ben.uploads(new File([picture], 'sea.jpg', { type: 'image/svg+xml' }), {
    message_type: 'file',
    is_self_destruct: 'true',
  })
  // Counts the requests that mark something as read. The number is taken before the tap, since
  // opening the chat may already have caused some, and has to grow after it.
  const tells = async () => (await local.asked('/api/messages/mark-read')).length
  const before = await tells()
  await press(page, 'Reveal')
  await expect(page.getByText(/^\d+s$/)).toBeVisible()
  await expect.poll(tells).toBeGreaterThan(before)
  await press(page, /^Image/)
  await expect(page.getByAltText('Message image')).toBeVisible()
  await page.keyboard.press('Escape')

  await ben.sends('/api/schedule/invitations', {
    receiver_profile_secure_id: (await local.person('ana')).profile_secure_id,
    proposed_datetimes: ['2099-03-15T10:30'],
    locations: [{ name: 'The corner bookshop', address: 'Front Street' }],
    from_chat: true,
  })
  await press(page, 'Accept')
  await expect(page.getByText('Accepted', { exact: true })).toBeVisible()

  await page.getByText('The corner bookshop').click({ button: 'right' })
  await press(page, '🔥')
  // The name matches as a substring, so a chip that shows a number beside the emoji is found too.
  // The pressed state is what marks the reaction as one's own.
  const chip = page.getByRole('main').getByRole('button', { name: '🔥' })
  await expect(chip).toHaveAttribute('aria-pressed', 'true')
})

import type { BrowserContext, Page } from '@playwright/test'
import type { LiveSession } from '#core/records/live.ts'
import { openCallWindow } from '../../kit/call-window.ts'
import { expect, type Local, test } from '../../kit/fixtures.ts'

const STRANGE = 'http://elsewhere.test/'
/** Visits a page of somebody else's, which sends its visitor on. */
async function lure(page: Page, context: BrowserContext, address: string) {
  const body = `<!doctype html><script>location.href = ${JSON.stringify(address)}</script>`
  await context.route(STRANGE, route => route.fulfill({ contentType: 'text/html', body }))
  await page.goto(STRANGE).catch(() => {})
}
const question = (page: Page, name: string) => page.getByRole('dialog', { name })
const press = (page: Page, dialog: string, name: string) =>
  question(page, dialog).getByRole('button', { name, exact: true }).click()
const readMarks = async (local: Local) =>
  (await local.get<{ path?: string }[]>('/local/log')).filter(({ path }) => path?.includes('/mark-read'))
    .length

test('a web page can make nobody call, nor learn who visits it', async ({
  page,
  context,
  browser,
  local,
}) => {
  const ben = await openCallWindow(browser, local, 'ben')
  const ring = ben.getByRole('alertdialog', { name: /^Incoming/ })
  await local.signIn(context, 'ana')
  await page.setViewportSize({ width: 1280, height: 800 })
  const { profile_secure_id } = await local.person('ben')
  const chat = `${local.site}/messages/?with=${profile_secure_id}`
  await ben.evaluate(async () => {
    const body = { recipient_id: 101, content: 'Seen?', message_type: 'text' }
    await window.ApiUtils!.post('/api/messages/send', body)
  })

  await lure(page, context, `${chat}&call=video`)
  await expect(question(page, 'Call Ben?')).toBeVisible()
  await expect(page.getByText('Seen?').first()).toBeVisible()
  expect(await readMarks(local)).toBe(0)
  await press(page, 'Call Ben?', 'Cancel')
  await expect.poll(() => readMarks(local)).toBeGreaterThan(0)
  await page.reload()
  await expect(page.getByText('Seen?').first()).toBeVisible()
  await expect(ring).toHaveCount(0)
  expect(
    (await local.get<{ event?: string }[]>('/local/log')).some(({ event }) => event === 'initiate_call'),
  ).toBe(false)

  // Whoever has pressed a button of ours wants the call.
  await page.evaluate(
    id => window.NavigationUtils!.navigateTo('messages', { with: id, call: 'audio' }),
    profile_secure_id,
  )
  await expect(ring).toBeVisible()
  await ben.context().close()
})

test('a stream is joined by whoever says so, once', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  const live = await local.post<LiveSession>('/local/live/session', { host: 'ben', wish: { title: 'Bread' } })
  await lure(page, context, `${local.site}/live/session?id=${live.live_session_id}&k=secret`)
  const dialog = question(page, 'Join this stream as Ana?')
  await expect(dialog).toBeVisible()
  const redeemed = () => local.asked(`/api/live/sessions/${live.live_session_id}/redeem-link`)
  expect(await redeemed()).toEqual([])
  await press(page, 'Join this stream as Ana?', 'Join')
  await expect.poll(async () => (await redeemed()).length).toBe(1)
  await page.reload()
  await expect.poll(async () => (await redeemed()).length).toBe(2)
  await expect(dialog).toHaveCount(0)
})

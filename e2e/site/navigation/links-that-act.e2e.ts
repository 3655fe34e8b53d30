/*
 * Opens addresses of the site the way a foreign page would, by a script that redirects, and checks
 * that arriving there does nothing in the visitor's name until they agree. `lure` does the
 * sending, `question` and `press` find and answer the dialog, and the local server's log shows
 * which requests were really made. Checks that something has not happened come after a visible
 * sign that the page is up, because an empty log proves nothing before that.
 */
import type { BrowserContext, Page } from '@playwright/test'
import type { LiveSession } from '#core/records/live.ts'
import { openCallWindow } from '../../kit/call-window.ts'
import { expect as expectSoon, type Local, test } from '../../kit/fixtures.ts'

// The pages' own timers run first.
const expect = expectSoon.configure({ timeout: 20_000 })

const STRANGE = 'http://elsewhere.test/'
/** Visits a page of somebody else's, which sends its visitor on. */
async function lure(page: Page, context: BrowserContext, address: string) {
  // Stringifying the address makes it a quoted script literal, so a query with `&` or `=` reaches
  // the redirect unchanged.
  const body = `<!doctype html><script>location.href = ${JSON.stringify(address)}</script>`
  await context.route(STRANGE, route => route.fulfill({ contentType: 'text/html', body }))
  // The redirect can cut this visit short, and then `goto` rejects. That is expected here; the
  // caller's own checks tell whether the target came up.
  await page.goto(STRANGE).catch(() => {})
}
const question = (page: Page, name: string) => page.getByRole('dialog', { name })
/**
 * Without `exact`, a name would match any button that merely contains it.
 */
const press = (page: Page, dialog: string, name: string) =>
  question(page, dialog).getByRole('button', { name, exact: true }).click()
/** What tells the writers that Ana has read their messages. */
const readMarks = async (local: Local) =>
  (await local.get<{ path?: string; user_id?: number }[]>('/local/log')).flatMap(({ path, user_id }) =>
    user_id === 101 && path?.startsWith('/api/messages/mark-read') ? path : [],
  )

test('a web page can make nobody call, nor learn who visits it', async ({
  page,
  context,
  browser,
  local,
}) => {
  // Cleo's window has to be open from the start. Without it, finding no ring later would prove
  // nothing.
  const cleo = await openCallWindow(browser, local, 'cleo')
  const ring = cleo.getByRole('alertdialog', { name: /^Incoming/ })
  await local.signIn(context, 'ana')
  // A test that looks at a page counts as a touch there.
  await context.addInitScript(() => Object.defineProperty(navigator, 'userActivation', { value: undefined }))
  await local.patch('/local/people/cleo', { settings: { explorer_call_policy: 'everyone' } })
  await page.setViewportSize({ width: 1280, height: 800 })
  const { profile_secure_id } = await local.person('cleo')
  const chat = `${local.site}/messages/?with=${profile_secure_id}`
  const written = page.getByText('You would be in good company').last()

  await lure(page, context, `${chat}&call=video`)
  await expect(question(page, 'Call Cleo?')).toBeVisible()
  await expect(written).toBeVisible()
  // The messages are already on the screen, yet no read mark may go out while the question stands.
  // Cancel turns down the call only: the marks follow after it.
  expect(await readMarks(local)).toEqual([])
  await press(page, 'Call Cleo?', 'Cancel')
  await expect.poll(() => readMarks(local)).not.toEqual([])
  await page.reload()
  await expect(written).toBeVisible()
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
  await cleo.context().close()
})

test('a stream is joined by whoever says so, once', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  const live = await local.post<LiveSession>('/local/live/session', { host: 'ben', wish: { title: 'Bread' } })
  await lure(page, context, `${local.site}/live/session?id=${live.live_session_id}&k=secret`)
  const dialog = question(page, 'Join this stream as Ana?')
  await expect(dialog).toBeVisible()
  // Asked afresh at each check. The count goes from 0 at the question to 1 after Join, then to 2
  // after the reload, this time without a question: the first yes still holds for Ana.
  const redeemed = () => local.asked(`/api/live/sessions/${live.live_session_id}/redeem-link`)
  expect(await redeemed()).toEqual([])
  await press(page, 'Join this stream as Ana?', 'Join')
  await expect.poll(async () => (await redeemed()).length).toBe(1)
  await page.reload()
  await expect.poll(async () => (await redeemed()).length).toBe(2)
  await expect(dialog).toHaveCount(0)

  // Whoever signs in after her, and steps back to this page, has said yes to nothing.
  const { access_token } = await local.post<{ access_token: string }>('/local/session', { of: 'cleo' })
  // Swapping the token keeps the tab and its address, so only the person differs. A yes remembered
  // for the page alone would let Cleo in unasked.
  await page.evaluate(token => localStorage.setItem('jwt', token), access_token)
  await page.reload()
  await expect(question(page, 'Join this stream as Cleo?')).toBeVisible()
})

test('a link to the sign-in signs nobody out', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  await lure(page, context, `${local.site}/auth/login/?force=true`)
  await expect(page.getByLabel('Email')).toBeVisible()
  // Seeing the sign-in form does not tell whether the session survived. Home greeting Ana does.
  await page.goto(`${local.site}/home/`)
  await expect(page.getByRole('main').getByText('Ana').first()).toBeVisible()
})

/*
 * Checks page changes that the site makes by itself, without a browser load, so that a running
 * call goes on. Most tests start from `openInCall`, which serves invented pages, pretends that a
 * call is minimized and leaves marks on `window`; `go` then asks the site's `NavigationUtils` for
 * another page. A full load would wipe those marks, so reading them with `get` tells a swapped
 * page from a loaded one. The other cases are a lost network, unsaved changes, requests that
 * overlap or hang, and pages that can't be swapped in.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { expect, type Local, test } from '../../kit/fixtures.ts'
import { sitePage } from '../../kit/site-page.ts'

/** Scripts at these addresses note that they ran; the second declares a name at its top. */
const notes = (what: string) => `(window.ran ??= []).push('${what}')`
/**
 * The page script and the inline one both declare `const place`. Run as plain scripts in one
 * window, the second declaration would throw, as would the same script on a second visit, so the
 * notes also prove that page scripts are kept apart.
 */
async function serveScripts(context: BrowserContext) {
  const scripts = {
    '/js/shared/once.js': notes('shared'),
    '/js/messages.js': `const place = 'messages'; ${notes('page')}`,
  }
  for (const [path, body] of Object.entries(scripts))
    await context.route(`**${path}`, route => route.fulfill({ contentType: 'text/javascript', body }))
  await context.route('**/css/messages.css', route =>
    route.fulfill({ contentType: 'text/css', body: 'h1 { color: rgb(1, 2, 3) }' }),
  )
}

/**
 * The bubble holds the only video, and the messages page brings an empty bubble with the same id.
 * A swap that simply took over the new markup would lose the call.
 */
const explorer = `<div class="wrapper"><div id="app-header-container"><b>Header</b></div></div>
<h1>Explorer</h1><a href="#more">More</a><input aria-label="Text"><p id="more">More</p>
<div id="video-call-pip-portal"><video></video></div>`
const messages = `<div id="app-header-container"></div><h1>Messages</h1>
<section><div id="incoming-call-container">another</div></section><div id="video-call-pip-portal"></div>
<script type="application/json" id="data">{"a": 1}</script>
<script>const place = 'inline'; ${notes('inline')}</script>
<script src="/js/shared/once.js"></script><script src="/js/messages.js"></script>`

/** Opens the explorer with a call that goes on in its bubble. */
async function openInCall(page: Page, context: BrowserContext, local: Local) {
  await serveScripts(context)
  await sitePage(context, `${local.site}/explorer/`, { body: explorer, title: 'Explorer' })
  // This script pushes to `ran` without creating it. In a swapped page it would add "head" if it
  // ran; the lists expected below have no such entry, so scripts in the head are left out while
  // the stylesheet beside them is applied.
  const head = '<link rel="stylesheet" href="/css/messages.css"><script>ran.push("head")</script>'
  // Both spellings are served because `navigateTo` ends up at `/messages/` and `navigateToSmooth`
  // at `/messages`.
  for (const path of ['/messages/', '/messages'])
    await sitePage(context, local.site + path, { body: messages, head, title: 'Messages' })
  await page.goto(`${local.site}/explorer/`)
  // Set after the load, on the live window. `call` keeps the video element itself, so that a later
  // check can compare identity, and `headerStarts` counts how often the site starts the header.
  await page.evaluate(() => {
    Object.assign(window, {
      call: document.querySelector('video'),
      headerStarts: 0,
      globalCallManager: { isInActiveMinimizedCall: () => true },
      HeaderComponent: {
        async init() {
          Object.assign(window, { headerStarts: Reflect.get(window, 'headerStarts') + 1 })
        },
      },
    })
  })
}
/**
 * `evaluate` passes a single argument into the page, hence the pair.
 */
const go = (page: Page, name: string, query = {}) =>
  page.evaluate(([to, values]) => window.NavigationUtils!.navigateTo(to, values), [name, query] as const)
const heading = (page: Page) => page.getByRole('heading', { level: 1 })
const get = (page: Page, name: string) => page.evaluate(key => Reflect.get(window, key), name)

test('pages change around a running call', async ({ page, context, local }) => {
  await openInCall(page, context, local)
  await go(page, 'messages', { user: 5 })
  await expect(heading(page)).toHaveText('Messages')
  await expect(page).toHaveURL(`${local.site}/messages/?user=5`)
  await expect(page).toHaveTitle('Messages')
  await expect(heading(page)).toHaveCSS('color', 'rgb(1, 2, 3)')
  await expect(page.getByText('Header')).toBeVisible()
  // Compared inside the page, where the elements are. A new video with the same markup would fail
  // this, and rightly so, since it would not be the one that plays the call.
  expect(
    await page.evaluate(
      () => document.querySelector('body > #video-call-pip-portal > video') === Reflect.get(window, 'call'),
    ),
  ).toBe(true)
  // The new page brought an incoming-call container and a bubble of its own. The one match left is
  // the bubble with the video, so neither of them was added.
  expect(await page.locator('#incoming-call-container, #video-call-pip-portal').count()).toBe(1)
  expect(await page.locator('#data').textContent()).toBe('{"a": 1}')
  expect(await get(page, 'headerStarts')).toBe(1)
  // Sorted, because the order of a first visit is not part of what is promised here.
  expect((await get(page, 'ran')).sort()).toEqual(['inline', 'page', 'shared'])

  await page.goBack()
  await expect(heading(page)).toHaveText('Explorer')
  await page.goForward()
  await expect(heading(page)).toHaveText('Messages')
  // One start for each swap: to messages, back to the explorer, forward to messages.
  await expect.poll(() => get(page, 'headerStarts')).toBe(3)
  // The first three notes belong to the first visit. The second adds "inline" and "page" but no
  // "shared": a shared script runs once in a window, a page's own script at each visit.
  expect((await get(page, 'ran')).slice(3)).toEqual(['inline', 'page'])
  // The blank page, the explorer and messages. Stepping back and forward must add no entries of
  // their own.
  expect(await page.evaluate(() => history.length)).toBe(3)

  // Without a network no page can come, and the call must not end for one.
  await context.setOffline(true)
  // Waiting for this notice makes sure the page knows it is offline before it is asked for another
  // page.
  await expect(page.getByText('No internet connection.')).toBeVisible()
  await go(page, 'parties')
  await expect(page.getByText('You are offline.')).toBeVisible()
  await expect(heading(page)).toHaveText('Messages')
})

test('without a network a page stays where a link is pressed, and leaves with the next press after it', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/settings/`)
  const link = page.getByRole('link', { name: 'Lumora, home' })
  await expect(link).toBeVisible()
  await context.setOffline(true)
  // The address is read once the message shows, when the press has been dealt with. The same link
  // is pressed again later, so a refused press must not leave it dead.
  await link.click()
  await expect(page.getByText('You are offline.')).toBeVisible()
  expect(new URL(page.url()).pathname).toBe('/settings/')
  await context.setOffline(false)
  await link.click()
  await expect(page).not.toHaveURL(/settings/)
})

test('a link within the page keeps what was typed', async ({ page, context, local }) => {
  await openInCall(page, context, local)
  const text = page.getByLabel('Text')
  await text.fill('Half a sentence')
  const asked: string[] = []
  // The page's sounds come by themselves, a while after it.
  page.on('request', request => request.url().includes('/sounds/') || asked.push(request.url()))
  // The second press asks for a hash that is already in the address, a case of its own because
  // nothing changes.
  for (const _ of ['once', 'again']) await page.getByRole('link', { name: 'More' }).click()
  await page.goBack()
  // A frame's wait lets the page react to the step back; only then does an empty list of requests
  // mean something.
  await page.evaluate(() => new Promise(done => requestAnimationFrame(done)))
  await expect(text).toHaveValue('Half a sentence')
  expect(asked).toEqual([])
})

test('of two pages asked for, the last one stays', async ({ page, context, local }) => {
  await openInCall(page, context, local)
  // A promise runs its callback at once, so `release` is the real one before anything can call it.
  // The empty function only gives it a first value.
  let release = () => {}
  const held = new Promise<void>(done => {
    release = done
  })
  await page.route('**/parties/', async route => {
    await held
    await route.fulfill({ contentType: 'text/html', body: '<h1>Parties</h1>' })
  })
  // Not awaited here: it can't finish before `release` is called, so waiting would hang the test.
  const slow = page.evaluate(() => window.NavigationUtils!.loadView!('/parties/'))
  await go(page, 'messages')
  await expect(heading(page)).toHaveText('Messages')
  release()
  // Only now has the late answer been dealt with. The checks before it show that messages came,
  // those after it that parties did not push it out, neither on the screen nor in the address.
  await slow
  await expect(heading(page)).toHaveText('Messages')
  await expect(page).toHaveURL(`${local.site}/messages/`)
})

test('a script that gets stuck holds up no later page', async ({ page, context, local }) => {
  // The clock has to be replaced before the page loads, so that the page's timers are set on it.
  await page.clock.install()
  await openInCall(page, context, local)
  // A handler that never answers leaves the request hanging. Routes of the page go before those of
  // the context, so this one wins over `serveScripts`.
  await page.route('**/js/messages.js', () => {})
  await go(page, 'messages')
  await expect(heading(page)).toHaveText('Messages')
  await go(page, 'explorer')
  // Ten seconds of the page's time pass at once. Whatever limit the page puts on a stuck script
  // has to run out within them.
  await page.clock.fastForward(10_000)
  await expect(heading(page)).toHaveText('Explorer')
})

test('a step back leads to whatever page was shown, in its own styles', async ({ page, context, local }) => {
  await openInCall(page, context, local)
  const head = '<link rel="stylesheet" href="/css/gifts.css">'
  await sitePage(context, `${local.site}/gifts/`, { head, body: '<h1>Gifts</h1>', title: 'Gifts' })
  await context.route('**/css/gifts.css', route =>
    route.fulfill({ contentType: 'text/css', body: 'h1 { color: rgb(4, 5, 6) }' }),
  )
  // One after the other, so the history holds explorer, gifts, messages. The two sheets colour the
  // same heading differently: (4, 5, 6) after the step back shows that the sheet of gifts is in
  // force and that of messages is not.
  for (const path of ['/gifts/', '/messages/'])
    await page.evaluate(to => window.NavigationUtils!.loadView!(to), path)
  await expect(heading(page)).toHaveText('Messages')
  await page.goBack()
  await expect(heading(page)).toHaveText('Gifts')
  await expect(heading(page)).toHaveCSS('color', 'rgb(4, 5, 6)')
})

test('a page with changes that aren’t saved asks before another takes its place', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/home/`)
  await expect(heading(page)).toContainText('Ana')
  // The same pretended call as in `openInCall`, here on a real page of the site, so that settings
  // is swapped in and not loaded.
  await page.evaluate(() =>
    Object.assign(window, { globalCallManager: { isInActiveMinimizedCall: () => true } }),
  )
  await go(page, 'settings')
  const stealth = page.getByRole('switch', { name: 'Stealth Mode' })
  await stealth.click()
  // Two ways out, by the site's own navigation and by the browser's Back. After Stay, both must
  // leave the address at settings and the changed switch as it was.
  for (const leave of [() => go(page, 'profile'), () => page.goBack()]) {
    await leave()
    await page.getByRole('button', { name: 'Stay' }).click()
    await expect(page).toHaveURL(`${local.site}/settings/`)
    await expect(stealth).toBeChecked()
  }
  await go(page, 'home')
  await page.getByRole('button', { name: 'Leave', exact: true }).click()
  await expect(heading(page)).toContainText('Ana')
})

test('a page that can’t be swapped in is loaded in full', async ({ page, context, local }) => {
  await openInCall(page, context, local)
  // A real visit gets the page, and a fetch of the same address gets a redirect. That is how one
  // address can fail to swap and still load.
  await context.route('**/gifts/', route =>
    route.request().isNavigationRequest()
      ? route.fulfill({ contentType: 'text/html', body: '<h1>Gifts</h1>' })
      : route.fulfill({ status: 302, headers: { location: '/elsewhere/' } }),
  )
  // Errors are turned into their text inside the page. The 0 is the status a fetch reports for a
  // redirect it was told not to follow.
  const failure = page.evaluate(() =>
    window.NavigationUtils!.loadView!('gifts/').catch(error => error.message),
  )
  expect(await failure).toBe('loadView fetch 0')
  await expect(heading(page)).toHaveText('Explorer')
  await go(page, 'gifts')
  await expect(heading(page)).toHaveText('Gifts')
  // The mark is gone, so this is a new window: the page was loaded, not swapped.
  expect(await get(page, 'call')).toBeUndefined()
})

test('the module replaces an earlier copy of itself', async ({ page, context, local }) => {
  await openInCall(page, context, local)
  // Runs the module a second time in the same window. If both copies answered, messages would be
  // asked for twice; the count below must be one.
  await page.addScriptTag({ url: '/js/shared/utils/navigation.js' })
  const asked: string[] = []
  page.on('request', request => request.url().endsWith('/messages') && asked.push(request.url()))
  await page.evaluate(() => window.NavigationUtils!.navigateToSmooth!('messages'))
  await expect(heading(page)).toHaveText('Messages')
  await expect(page).toHaveURL(`${local.site}/messages`)
  expect(asked).toHaveLength(1)
})

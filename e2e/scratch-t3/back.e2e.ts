/*
 * Opens menus, dialogs and forms on the site, goes back through the history and prints where that
 * leads. Hardly anything is asserted: the tests fail when an element or a connection does not
 * come, and the rest is read from the log and the screenshots. Every test starts on the settings
 * page, which therefore lies below the later pages in the history. That is why the last steps back
 * carry labels such as "settings?".
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../kit/fixtures.ts'
import { isConnected } from '../kit/page-state.ts'

/**
 * Takes everything in one call, so that the values belong to the same moment. `len` also counts
 * entries that lie ahead, so going back does not lower it; `url` and `state` tell where the page
 * stands.
 */
const st = (page: Page) =>
  page.evaluate(() => ({
    url: location.pathname + location.search,
    state: JSON.stringify(history.state),
    open: [...(window.__openSheets ?? [])],
    len: history.length,
    dialogs: [...document.querySelectorAll('[role=dialog],[role=menu],[role=alertdialog]')]
      .filter(e => (e as HTMLElement).checkVisibility())
      .map(e => e.getAttribute('aria-label') || e.textContent?.trim().slice(0, 30)),
  }))
/**
 * If the page is changing just then, the reading can fail; its message is printed instead and the
 * test goes on.
 */
const log = async (page: Page, what: string) =>
  console.log(test.info().title, '·', what, JSON.stringify(await st(page).catch(e => e.message)))
const back = async (page: Page, what = 'back') => {
  // The navigation may cut off this very call, which is no failure here. `history.back()` returns
  // before the move has happened, hence the pause before the state is printed.
  await page.evaluate(() => history.back()).catch(() => {})
  await page.waitForTimeout(900)
  await log(page, `BACK ${what}`)
}
// Without retries the log holds one run of each test.
test.describe.configure({ retries: 0, timeout: 170_000 })
test.beforeEach(async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  page.setDefaultTimeout(25_000)
  await page.goto(`${local.site}/settings/`)
})
const open = async (page: Page, url: string) => {
  await page.goto(url)
  await isConnected(page)
  await page.waitForTimeout(1200)
}

test('messages', async ({ page, local }) => {
  await open(page, `${local.site}/messages/`)
  await page.getByText('Ben', { exact: true }).first().click()
  await page.getByRole('button', { name: 'Chat options' }).click()
  await page.waitForTimeout(700)
  await log(page, 'menu')
  console.log(await page.getByRole('menuitem').allInnerTexts())
  await page.screenshot({ path: '/tmp/t3/m1.png' })
  // The labels tell what the step is expected to do; the state printed beside them tells what it
  // did. Here the first step back should take away the menu and the second the chat.
  await back(page, 'closes menu')
  await back(page, 'to list')
  await page.getByText('Ben', { exact: true }).first().click()
  await page.waitForTimeout(1000)
  await page.getByRole('button', { name: 'Chat options' }).click()
  await page
    .getByText(/delete/i)
    .first()
    .click()
  await page.waitForTimeout(600)
  await log(page, 'delete asked')
  await page.screenshot({ path: '/tmp/t3/m2.png' })
  // The pattern can match more than one button, and `last` takes the one furthest down in the
  // document.
  await page
    .getByRole('button', { name: /delete|yes/i })
    .last()
    .click()
  await page.waitForTimeout(1500)
  await log(page, 'deleted')
  await page.screenshot({ path: '/tmp/t3/m3.png' })
  await back(page, 'to settings?')
})

test('parties', async ({ page, local }) => {
  await open(page, `${local.site}/parties/`)
  await page.getByRole('button', { name: 'My parties' }).click()
  await page.waitForTimeout(600)
  await log(page, 'manage')
  await page.getByRole('button', { name: 'Host a party' }).first().click()
  await page.waitForTimeout(800)
  await log(page, 'form')
  await back(page, 'closes form')
  await back(page, 'landing')
  await page.getByRole('button', { name: 'Host a party' }).first().click()
  await page.waitForTimeout(800)
  // Closes the form without a step back. The two steps that follow show whether the form left an
  // entry behind in the history.
  await page.keyboard.press('Escape')
  await page.waitForTimeout(800)
  await log(page, 'form closed by Escape')
  await back(page, 'settings?')
  await back(page, 'settings??')
})

test('header menus', async ({ page, local }) => {
  await open(page, `${local.site}/home/`)
  await page.getByRole('button', { name: 'Menu' }).first().click()
  await page.waitForTimeout(400)
  await log(page, 'menu')
  await back(page)
  await page
    .getByRole('button', { name: /Notifications/ })
    .first()
    .click()
  await page.waitForTimeout(400)
  await log(page, 'notifications')
  await back(page)
  await page
    .getByRole('button', { name: /Your menu/ })
    .first()
    .click()
  await page.waitForTimeout(400)
  await log(page, 'own menu')
  // The entry may be a menu item, a button or bare text; the three locators are joined and the
  // first match in the document is taken.
  await page
    .getByRole('menuitem', { name: /sign out|log out/i })
    .or(page.getByRole('button', { name: /sign out|log out/i }))
    .or(page.getByText(/sign out|log out/i))
    .first()
    .click()
  await page.waitForTimeout(600)
  await log(page, 'sign out asked')
  await back(page)
  await back(page, 'settings?')
})

test('nested, reload, link', async ({ page, local }) => {
  await open(page, `${local.site}/home/`)
  await page
    .getByRole('button', { name: /Your menu/ })
    .first()
    .click()
  await page.waitForTimeout(400)
  // A reload keeps `history.state` but starts the page's own variables afresh, so the print shows
  // whether the two still agree about the open menu.
  await page.reload()
  await isConnected(page)
  await log(page, 'reloaded with menu open')
  await back(page, 'settings?')
  await page.goForward()
  await isConnected(page)
  await log(page, 'forward')
  await page
    .getByRole('button', { name: /Your menu/ })
    .first()
    .click()
  await page.waitForTimeout(400)
  await log(page, 'menu open')
  // Leaves the page while the menu is open. The steps back then show whether the menu's entry
  // still lies between the two pages.
  await page
    .getByRole('link', { name: /account/i })
    .first()
    .click()
  await isConnected(page)
  await page.waitForTimeout(800)
  await log(page, 'link followed')
  await back(page, 'home')
  await page.waitForTimeout(800)
  await back(page, 'settings')
})
test('account dialogs', async ({ page, local }) => {
  await open(page, `${local.site}/account/`)
  await page.waitForTimeout(800)
  await page.screenshot({ path: '/tmp/t3/a1.png', fullPage: true })
  // Prints the names of the buttons first, so that a "no" further down can be compared with what
  // the page offers.
  console.log(
    await page
      .getByRole('button')
      .evaluateAll(all =>
        all.map(one => one.getAttribute('aria-label') || one.textContent?.trim().slice(0, 30)).join(' | '),
      ),
  )
  for (const name of [
    /delete/i,
    /change password|password/i,
    /change email|email/i,
    /export|download/i,
    /two|2fa|factor/i,
    /sign out|log out/i,
  ]) {
    // A button that is missing costs two seconds and is just noted. `continue` also skips the step
    // back, which would leave the account page when nothing was opened.
    try {
      await page.getByRole('main').getByRole('button', { name }).first().click({ timeout: 2000 })
    } catch {
      console.log('no', name)
      continue
    }
    await page.waitForTimeout(500)
    await log(page, `${name}`)
    await back(page)
  }
})

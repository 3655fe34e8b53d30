/*
 * Drives the dialogs, gates and verdicts of the examples page by its buttons and by the objects on
 * window. The tests check how a dialog settles its promise, where the focus goes, whether the page
 * behind can scroll, and what happens when one dialog replaces another. A final loop opens what
 * the buttons of four sections offer and runs axe-core over each in light and dark.
 */
import { createRequire } from 'node:module'
import type { Page } from '@playwright/test'
import { expect, type Local, test } from '../../kit/fixtures.ts'

test.use({ warm: true })

const show = async (page: Page, local: Local, subject: string, button: string) => {
  await page.goto(`${local.site}/local/examples/#${subject}`)
  await page.getByRole('button', { name: button, exact: true }).click()
}
const outcome = (page: Page) => page.locator('main output').first()
/**
 * Reads the inline style on the body, which is "hidden" while a dialog holds the page still.
 */
const scrolls = (page: Page) => page.evaluate(() => document.body.style.overflow !== 'hidden')

test('a dialog settles by each of its ways out, and only then', async ({ page, local }) => {
  await page.goto(`${local.site}/local/examples/#dialogs`)
  const dialog = page.getByRole('dialog', { name: 'Decline invitation' })
  const opener = page.getByRole('button', { name: 'Confirm', exact: true })
  // Each way is a function, so nothing is clicked before its turn. Declining is the action being
  // confirmed and gives true; the other four reject with false.
  const ways: [answer: string, leave: () => Promise<void>][] = [
    ['true', () => dialog.getByRole('button', { name: 'Decline' }).click()],
    ['rejected: false', () => dialog.getByRole('button', { name: 'Keep' }).click()],
    ['rejected: false', () => dialog.getByRole('button', { name: 'Close' }).click()],
    ['rejected: false', () => page.keyboard.press('Escape')],
    ['rejected: false', () => page.mouse.click(195, 830)],
  ]
  for (const [answer, leave] of ways) {
    await opener.click()
    // A click on the dialog's own text must settle nothing, so the outcome still shows its waiting
    // sign.
    await dialog.getByText('Cleo will be told').click()
    await expect(outcome(page)).toHaveText('…')
    expect(await scrolls(page)).toBe(false)
    await leave()
    await expect(outcome(page)).toHaveText(answer)
    await expect(dialog).toBeHidden()
    await expect(opener).toBeFocused()
    expect(await scrolls(page)).toBe(true)
  }
})

test('a dialog shows markup as text, and cancels the one that it replaces', async ({ page, local }) => {
  await page.goto(`${local.site}/local/examples/#dialogs`)
  const first = await page.evaluate(async () => {
    const told: string[] = []
    const onCancel = () => void told.push('first cancelled')
    // The catch turns the rejection into a plain value, so that it can be returned and compared.
    const replaced = window.DialogUtils!.confirm('One', '', { onCancel }).catch(reason => reason)
    window.DialogUtils!.show('<b>two</b>\nlines', '', 'danger' as 'info').catch(() => {})
    // The list is spread before the await, so "first cancelled" is in it only if onCancel ran at
    // once, while the second dialog was being shown. The awaited value is the false that the first
    // one rejected with.
    return [...told, await replaced]
  })
  expect(first).toEqual(['first cancelled', false])
  const dialog = page.getByRole('dialog', { name: 'Information' })
  await expect(dialog).toContainText('<b>two</b>')
  await expect(page.locator('#dialog-container')).toHaveCount(1)
})

test('the focus stays in the modal; text selected past its edge does not close it', async ({
  page,
  local,
}) => {
  await show(page, local, 'modals', 'Report a message')
  const card = page.getByRole('dialog', { name: 'Report User' })
  await expect(card).toBeFocused()
  const seen = new Set<string>()
  // Seven steps over five stops make the focus go round past the end. After each step exactly one
  // element within the card must hold it.
  for (let n = 0; n < 7; n++) {
    await page.keyboard.press('Tab')
    await expect(card.locator(':focus')).toHaveCount(1)
    // Elements without text are told apart by their tag name alone, so two of the same kind would
    // count as one.
    seen.add(await card.locator(':focus').evaluate(element => element.textContent || element.tagName))
  }
  expect(seen.size).toBe(5)

  const box = (await card.getByLabel('Description').boundingBox())!
  // Pressed inside the field and released outside the card. The browser then reports a click on an
  // ancestor of both, which could be taken for a click beside the card.
  await page.mouse.move(box.x + 20, box.y + 20)
  await page.mouse.down()
  await page.mouse.move(4, 4)
  await page.mouse.up()
  await expect(card).toBeVisible()
  // As a page swap does.
  await page.evaluate(() => document.querySelector('.lu-modal')!.remove())
  // The modal was removed without being closed, yet the page must scroll again. Polling leaves
  // time for the removal to be noticed.
  await expect.poll(() => scrolls(page)).toBe(true)
})

test('a closed gate leads to its steps and back to the interrupted action', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/local/examples/?mode=map#gates`)
  await page.getByRole('button', { name: 'Messaging' }).click()
  const card = page.getByRole('dialog', { name: 'Unlock Messaging' })
  // One of three steps is 33 percent after rounding; the two texts touch in the markup.
  await expect(card).toContainText('1 of 3 complete33%')
  // The profile page is answered with a stub, since only the address it is called with matters
  // here.
  await page.route('**/profile?**', route => route.fulfill({ contentType: 'text/html', body: 'Profile' }))
  await card.getByRole('button', { name: 'Add photos' }).click()
  await page.waitForURL(/\/profile\?/)
  const { search } = new URL(page.url())
  // The way back keeps the mode and the fragment and adds the action to resume. It is encoded as a
  // whole below, or its "&" and "#" would end the returnTo value early.
  const back = '/local/examples/?mode=map&resumeAction=message#gates'
  expect(search).toBe(`?returnTo=${encodeURIComponent(back)}`)

  await page.goto(local.site + back)
  const asked = page.waitForRequest(/feature-gates/)
  await page.evaluate(() => {
    window.GateModal!.handleResumeAction({ message: () => void window.DialogUtils!.info('Here we go on') })
  })
  await asked
  await expect(page.getByText('Verified! You can now send messages.')).toBeVisible()
  await expect(page.getByRole('dialog')).toContainText('Here we go on')
  // The action is taken out of the address once resumed, while the mode and the fragment stay. A
  // further call therefore finds nothing to do.
  expect(page.url()).toBe(`${local.site}/local/examples/?mode=map#gates`)
  expect(await page.evaluate(() => window.GateModal!.handleResumeAction())).toBeUndefined()
})

test.describe('by a clock of its own', () => {
  test.use({ warm: false })
  test('a verdict closes itself eight seconds after the last one came', async ({ page, local }) => {
    // Installed before the page loads, so that the page's timers run on this clock. Once paused,
    // it moves only by runFor.
    await page.clock.install({ time: '2027-01-01T10:00' })
    await page.goto(`${local.site}/local/examples/#verdicts`)
    await page.clock.pauseAt('2027-01-01T11:00')
    await page.getByRole('button', { name: 'Rejected' }).click()
    const card = page.getByRole('dialog')
    await expect(card).toContainText('Verification needs a retry')
    // Five of the first verdict's eight seconds pass before the second comes. If the old timer
    // went on, the card would close three seconds later. Instead it must still be there after 7.9
    // seconds and be gone after 8.1.
    await page.clock.runFor(5000)
    await page.evaluate(() => {
      const scores = { old_score: '40', new_score: '50', delta: '10' }
      const more = { tier: 'established', tier_crossed: true }
      window.VerificationResultModal!.show({
        type: 'gov_id',
        result: 'approved',
        ...scores,
        ...more,
      } as never)
    })
    await expect(card).toHaveAccessibleName('Identity Verified!')
    await expect(card).toContainText("40 → 50 +10 pointsYou've reached Established tier")
    await expect(card.getByRole('button', { name: 'Later' })).toHaveCount(0)
    await page.clock.runFor(7900)
    await expect(card).toBeVisible()
    await page.clock.runFor(200)
    await expect(card).toBeHidden()
  })
})

for (const subject of ['dialogs', 'gates', 'verdicts', 'modals'])
  test(`${subject} can be read and named, in light and dark`, async ({ page, context, local }) => {
    test.slow()
    await local.signIn(context, 'ana')
    await page.emulateMedia({ reducedMotion: 'reduce' })
    await page.goto(`${local.site}/local/examples/#${subject}`)
    await page.addScriptTag({ path: createRequire(import.meta.url).resolve('axe-core') })
    const names = await page.locator(`#${subject} > div > button`).allTextContents()
    // Guards against a selector that finds nothing, with which the loop below would pass without
    // looking at anything.
    expect(names.length).toBeGreaterThan(2)
    for (const name of names.filter(name => name !== 'Come back')) {
      await page.getByRole('button', { name, exact: true }).click()
      const layer = page.locator('.lu-modal:not([hidden])')
      await layer.waitFor()
      // The content that was loaded is to be judged, not its placeholder.
      await expect(layer.getByRole('status', { name: 'Loading...' })).toHaveCount(0)
      const faults = await layer.evaluate(async open => {
        const { axe } = window as unknown as { axe: typeof import('axe-core') }
        const look = async (more: object = {}) => {
          // Colours measured halfway through an animation would be wrong. allSettled is used
          // because a cancelled animation rejects its promise.
          await Promise.allSettled(open.getAnimations({ subtree: true }).map(({ finished }) => finished))
          const { violations } = await axe.run(open, { preload: false, ...more })
          // The rule and the start of the first element's markup are enough to find the fault in a
          // failed comparison.
          return violations.map(({ id, nodes }) => `${id} ${nodes[0]!.html.slice(0, 120)}`)
        }
        const light = await look()
        document.documentElement.classList.add('dark')
        // Only contrast is looked at again, as switching the class changes colours. The class is
        // removed afterwards, so the next modal starts in light.
        const dark = await look({ runOnly: ['color-contrast'] })
        document.documentElement.classList.remove('dark')
        return [...light, ...dark]
      })
      expect(faults, name).toEqual([])
      await page.keyboard.press('Escape')
    }
  })

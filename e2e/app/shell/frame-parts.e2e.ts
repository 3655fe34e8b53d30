/*
 * Checks what lies over the screens: the quick menu, the unlock sheet, the match dialog, the
 * verdict and the sheets of the /dev/frame page. Each test starts signed in as ana, and what it
 * needs of her is patched in the local backend before the page reads it. Matches arrive as events
 * over the live connection. Where a sheet stands is read from its bounding box, so a smaller y
 * means a higher sheet.
 */
import AxeBuilder from '@axe-core/playwright'
import { newFinger } from '../../kit/finger.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { atRest, isConnected, place, started } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

test.beforeEach(async ({ context, local }) => {
  await local.signIn(context, 'ana')
})

test('the header tells of news and opens the quick menu, which leads on and signs out', async ({
  page,
  local,
}) => {
  // Begun before the page loads, so trouble during loading counts in the last check too.
  const wrong = troubles(page)
  // One unverified step makes "1 step left", and 4250 cents have to appear as $42.50.
  await local.patch('/local/people/ana', {
    profile: { phone_verified: false },
    wallet: { balance_cents: 4250 },
  })
  await page.goto(local.app)
  await started(page)
  // The number comes from the backend instead of being written here, so the bell is compared with
  // what ana really has. It must be above zero, or there would be no unread label to look for.
  const { count } = await page.evaluate(() =>
    window.ApiUtils!.get<{ count: number }>('/api/notifications/unread-count'),
  )
  expect(count).toBeGreaterThan(0)
  await expect(page.getByRole('button', { name: `Notifications, ${count} unread` })).toBeVisible()

  const me = page.getByRole('button', { name: 'Your profile' })
  const menu = page.getByRole('dialog', { name: 'Your profile' })
  await me.click()
  await expect(menu.getByRole('heading', { name: 'Ana' })).toBeVisible()
  await expect(menu).toContainText('1 step left to become Trusted')
  await expect(menu.getByRole('button', { name: 'Gift Shop' })).toContainText('$42.50 balance')
  await menu.getByRole('button', { name: 'Settings' }).click()
  await expect.poll(() => place(page)).toBe('#/settings')
  await expect(menu).toHaveCount(0)

  await page.goBack()
  await me.click()
  await menu.getByRole('button', { name: 'Log out' }).click()
  // Cancel takes back only the question. The menu has to stay open, as the next step presses Log
  // out in it again.
  await menu.getByRole('button', { name: 'Cancel' }).click()
  await menu.getByRole('button', { name: 'Log out' }).click()
  await menu.getByRole('button', { name: 'Yes' }).click()
  await expect.poll(() => place(page)).toBe('#/login')
  await expect(menu).toHaveCount(0)
  expect(wrong).toEqual([])
})

test('a closed feature says what is missing and leads there', async ({ page, local }) => {
  await local.patch('/local/people/ana', { profile: { liveness_verified: false } })
  await page.goto(`${local.app}/#/dev/frame?tab=2`)
  await started(page)
  await page.getByRole('button', { name: 'message', exact: true }).click()
  const sheet = page.getByRole('dialog', { name: 'Unlock Messaging' })
  // Only liveness was switched off, so two of the three requirements are still met.
  await expect(sheet).toContainText('2 of 3 complete')
  await expect(sheet.getByRole('listitem').filter({ hasText: 'Liveness check' })).toContainText('Verify')
  await sheet.getByRole('button', { name: 'Verify: Liveness check' }).click()
  // The address carries the way back, with its own ?tab=2, and the key of the requirement to be
  // met.
  await expect.poll(() => place(page)).toBe('#/liveness?returnTo=/dev/frame?tab=2&gateKey=liveness_verified')

  // Somebody who has met the requirement meanwhile isn't stopped any more.
  await local.patch('/local/people/ana', { profile: { liveness_verified: true } })
  // The change was made in the backend alone, so the tap after going back has to work from fresh
  // data, not from what the page read earlier.
  await page.goBack()
  await page.getByRole('button', { name: 'message', exact: true }).click()
  await expect(sheet).toHaveCount(0)
})

test('a match shows over any screen and leads to the conversation', async ({ page, local }) => {
  await page.goto(`${local.app}/#/settings`)
  await started(page)
  // An event sent before the connection is up could be missed, and the dialog would never show.
  await isConnected(page)
  const { profile_secure_id: ben } = await local.person('ben')
  const { primary_photo_url: photo } = await page.evaluate(
    id => window.ApiUtils!.get<{ primary_photo_url: string }>(`/api/profile/public/${id}`),
    ben,
  )
  const payload = { matched_user_secure_id: ben, matched_user_name: 'Ben', matched_user_photo: photo }
  const match = page.getByRole('dialog', { name: "It's a Match!" })
  await local.post('/local/emit', { to: 'ana', event: 'mutual_match', payload })
  await expect(match).toContainText('You and Ben liked each other')
  await expect(match.getByRole('img', { name: 'Your photo' })).toBeVisible()
  await expect(match.getByRole('img', { name: 'Ben' })).toBeVisible()
  await match.getByRole('button', { name: 'Keep Browsing' }).click()
  await expect(match).toHaveCount(0)
  // Read once, without polling: Keep Browsing must not lead anywhere.
  expect(place(page)).toBe('#/settings')

  // The same match again: having dismissed it once must not keep it from showing.
  await local.post('/local/emit', { to: 'ana', event: 'mutual_match', payload })
  await match.getByRole('button', { name: 'Send a Message' }).click()
  // By way of the list, which leads on to the chat.
  await expect.poll(() => place(page)).toContain(ben)
})

test.describe('with fingers', () => {
  test.use({ hasTouch: true })

  test('a sheet follows the finger, and its content scrolls first', async ({ page, local }) => {
    await page.goto(`${local.app}/#/dev/frame`)
    await started(page)
    await page.getByRole('button', { name: 'Two heights' }).tap()
    const sheet = page.getByRole('dialog', { name: 'Plan' })
    const content = sheet.locator('.content')
    const top = async () => Math.round((await sheet.boundingBox())!.y)
    // The sheet rests with its top at 506. Waiting for that lets the opening motion end before the
    // finger goes down.
    await expect.poll(top).toBe(506)
    const finger = await newFinger(page)
    const drag = (from: number, to: number) => finger.drag([195, from], [195, to])

    // Pulls up by 100 px. The content takes the movement, and the sheet stays at 506.
    await drag(700, 600)
    await finger.lift()
    expect(await content.evaluate(element => element.scrollTop)).toBeGreaterThan(50)
    expect(await top()).toBe(506)
    // Back to the top, because a pull down moves the sheet only when the content has nothing left
    // to scroll.
    await content.evaluate(element => element.scrollTo(0, 0))

    await drag(600, 680)
    // A pull of 80 px would bring the top from 506 to 586. The limit of 560 allows for some travel
    // lost before the drag is recognised.
    await expect.poll(top).toBeGreaterThan(560)
    expect(await content.evaluate(element => element.scrollTop)).toBe(0)
    // Resting takes the speed out of the finger. After a short pull the sheet then returns to 506
    // instead of closing.
    await finger.rest()
    await finger.lift()
    await expect.poll(top).toBe(506)

    // With 200 px and no rest before lifting, the sheet closes.
    await drag(600, 800)
    await finger.lift()
    await expect(sheet).toHaveCount(0)
    // A leftover overflow style on the body would keep the page behind from scrolling.
    await expect.poll(() => page.evaluate(() => document.body.style.overflow)).toBe('')
  })
})

test('on a phone, a sheet stands on the keyboard', async ({ page, context, local }) => {
  await playPhone(context)
  await page.goto(`${local.app}/#/dev/frame`)
  await started(page)
  await page.getByRole('button', { name: 'Two heights' }).click()
  const sheet = page.getByRole('dialog', { name: 'Plan' })
  await sheet.getByLabel('Note').focus()
  await page.evaluate(() =>
    window.dispatchEvent(Object.assign(new Event('keyboardWillShow'), { keyboardHeight: 300 })),
  )
  // The lower edge is at 44 + 500 = 544, and the 300 px below it belong to the keyboard.
  await expect.poll(() => sheet.boundingBox()).toMatchObject({ y: 44, height: 500 })
})

test.describe('on one open page', () => {
  test.use({ warm: true })

  test('the second tap of a double tap on a verdict does not reach the screen beneath', async ({
    page,
    local,
  }) => {
    await page.goto(`${local.app}/#/dev/frame`)
    await started(page)
    await page.getByRole('button', { name: 'Verdict: refused' }).click()
    const verdict = page.getByRole('dialog', { name: 'Verification needs a retry' })
    // Marks the body when a click lands outside a dialog. It listens on the window, so it hears
    // clicks on whatever lies beneath, and it has to be in place before the double click.
    await page.evaluate(() => {
      const beneath = (event: Event) => !(event.target as Element).closest('[role=dialog]')
      window.addEventListener('click', event => beneath(event) && document.body.setAttribute('data-hit', ''))
    })
    await verdict.getByRole('button', { name: 'Later' }).dblclick()
    await expect(verdict).toHaveCount(0)
    await expect(page.locator('[data-hit]')).toHaveCount(0)
  })

  test('a tap on the handle closes a sheet, a pull at it only raises it', async ({ page, local }) => {
    await page.goto(`${local.app}/#/dev/frame`)
    await started(page)
    await page.getByRole('button', { name: 'Two heights' }).click()
    const sheet = page.getByRole('dialog', { name: 'Plan' })
    const top = async () => Math.round((await sheet.boundingBox())!.y)
    await expect.poll(top).toBe(506)
    const handle = sheet.getByRole('button', { name: 'Drag to close' })
    // Quicker than a busy machine could move its mouse.
    await handle.evaluate(element => {
      // The entries keep their written order: down at 530, up at 505, then the click. That is 25
      // px upwards, so the click at the end must not count as a tap, which would close the sheet.
      for (const [type, clientY] of Object.entries({ pointerdown: 530, pointerup: 505, click: 505 }))
        element.dispatchEvent(new PointerEvent(type, { pointerId: 7, clientY, detail: 1, bubbles: true }))
    })
    // Raised means clearly above the resting 506. The click that follows has no travel and closes
    // the sheet.
    await expect.poll(top).toBeLessThan(400)
    await handle.click()
    await expect(sheet).toHaveCount(0)
  })

  test('a keyboard alone can open, use and close a sheet', async ({ page, local }) => {
    await page.goto(`${local.app}/#/dev/frame`)
    await started(page)
    const opener = page.getByRole('button', { name: 'Two heights' })
    await opener.focus()
    await page.keyboard.press('Enter')
    const sheet = page.getByRole('dialog', { name: 'Plan' })
    await expect(sheet).toBeFocused()
    // From the sheet itself, Shift+Tab goes round to its last button, and Tab from there to its
    // first. Focus can't slip out to the page behind.
    await page.keyboard.press('Shift+Tab')
    await expect(sheet.getByRole('button', { name: 'Another sheet' })).toBeFocused()
    await page.keyboard.press('Tab')
    await expect(sheet.getByRole('button', { name: 'Drag to close' })).toBeFocused()
    await page.keyboard.press('Escape')
    await expect(sheet).toHaveCount(0)
    // Focus returns to where it was before the sheet opened, so a keyboard user doesn't lose the
    // place.
    await expect(opener).toBeFocused()
  })

  test('sheets are accessible in both themes', async ({ page, local }) => {
    // With this gate shut, the host_party button opens a dialog, which the loop below needs.
    await local.patch('/local/people/ana', { gates: { can_host_party: false } })
    await page.goto(`${local.app}/#/dev/frame`)
    await started(page)
    for (const name of ['Your profile', 'host_party']) {
      await page.getByRole('button', { name, exact: true }).click()
      const dialog = page.getByRole('dialog')
      await expect(dialog).toBeFocused()
      for (const theme of ['light', 'dark']) {
        // The second argument forces the class on or off. The round for the second dialog thus
        // begins light, although the first one ended dark.
        await page.evaluate(dark => document.documentElement.classList.toggle('dark', dark), theme === 'dark')
        // Colours caught in the middle of a change would give wrong contrast results.
        await atRest(page)
        const checks = new AxeBuilder({ page }).include('[role=dialog]')
        // Light runs the full set of rules. Dark changes the colours and not the markup, so
        // contrast is enough there.
        if (theme === 'dark') checks.withRules(['color-contrast'])
        const { violations } = await checks.analyze()
        // Turned into strings, so that a failure names the theme, the dialog, the rule and the
        // elements.
        expect(
          violations.map(
            ({ id, nodes }) => `${theme}, ${name}, ${id}: ${nodes.map(node => node.html).join()}`,
          ),
        ).toEqual([])
      }
      await page.keyboard.press('Escape')
      await expect(dialog).toHaveCount(0)
    }
  })
})

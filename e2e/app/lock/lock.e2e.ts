/*
 * Drives the app lock through a played phone whose sensor, keychain and app events the tests
 * control. The variable `refusal` is the state they share: a test sets it before the step that
 * makes the app ask, and the sensor reads it when asked. Time away is imitated by moving the
 * page's clock between two app events, so no test waits half a minute. Covered are locking and
 * unlocking, what a screen reader hears, a session the backend has refused, and signing in with a
 * session from the keychain.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../../kit/fixtures.ts'
import { isConnected, place } from '../../kit/page-state.ts'
import { type Phone, playPhone } from '../../kit/phone.ts'

/** How the phone's sensor answers: nothing for its owner, otherwise the code of a failure. */
let refusal = ''
const sensor = {
  BiometricAuthNative: {
    checkBiometry: () => ({ isAvailable: true, biometryType: 2, code: '' }),
    internalAuthenticate: () => {
      // Read at the moment of the call, so assigning the variable changes the answer of a phone
      // that is already playing.
      if (refusal) throw { code: refusal, message: refusal }
    },
  },
  PrivacyScreenNative: { setEnabled: () => {} },
}
test.beforeEach(() => {
  // The variable outlives a test within the same worker, so a refusal left by one test would
  // otherwise decide the next.
  refusal = ''
})

const lock = (page: Page) => page.getByRole('dialog', { name: 'Lumora is locked' })
/**
 * Sends the app to the background, moves the page's clock ahead and brings the app back. The order
 * matters: the jump has to fall between the two events to count as time away. Jumps add up, so
 * after 25,000 and 30,001 the clock is 55,001 ms ahead, yet the second absence still measures just
 * over 30,001. Timers aren't touched, and a reload brings the real clock back.
 */
async function leaveFor(page: Page, phone: Phone, ms: number) {
  await phone.emit(page, 'App', 'appStateChange', { isActive: false })
  await page.evaluate(ahead => {
    // The present function is kept aside first. Calling `Date.now()` inside its own replacement
    // would recurse without end.
    const now = Date.now
    Date.now = () => now() + ahead
  }, ms)
  await phone.emit(page, 'App', 'appStateChange', { isActive: true })
}

test('the lock opens by face, and comes back after half a minute away', async ({ page, context, local }) => {
  const phone = await playPhone(context, 'android', sensor)
  // The web view's own copy of the choice is lost.
  phone.keychain.set('lu_app_lock_mirror', '1')
  await local.signIn(context, 'ana')
  // The phone has started the app unseen, and would refuse to ask.
  refusal = 'notInteractive'
  // The value is put on the document itself and hides the browser's own getter, which lives on the
  // prototype. It has to be configurable, or it couldn't be deleted later.
  await page.addInitScript(() =>
    Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true }),
  )
  await page.goto(`${local.app}/#/settings`)
  // As long as the page counts as hidden, the text speaks of biometrics in general. The wording
  // with Face ID is expected after the phone has come to the front.
  await expect(lock(page)).toContainText('Unlock with Biometrics or your device PIN')
  refusal = 'userCancel'
  // Removing the property uncovers the browser's real answer again. The event in the next step
  // then tells the app that it is in front.
  await page.evaluate(() => Reflect.deleteProperty(document, 'visibilityState'))
  await phone.emit(page, 'App', 'appStateChange', { isActive: true })
  await expect(lock(page)).toContainText('Unlock with Face ID or your device PIN')
  // A question the user cancelled shows no alert, whereas the failed recognition tried next must
  // show one.
  await expect(lock(page).getByRole('alert')).toHaveCount(0)
  expect(phone.calls).toContainEqual({ name: 'PrivacyScreenNative.setEnabled', options: { enabled: true } })

  refusal = 'authenticationFailed'
  await lock(page).getByRole('button', { name: 'Unlock' }).click()
  await expect(lock(page).getByRole('alert')).toContainText('Could not verify. Try again, or log out.')
  refusal = ''
  await lock(page).getByRole('button', { name: 'Unlock' }).click()
  await expect(lock(page)).toHaveCount(0)

  // 25 seconds stay below the half minute, so the lock must not come. The 30,001 ms further down
  // are one millisecond past it.
  await leaveFor(page, phone, 25_000)
  await expect(lock(page)).toHaveCount(0)
  // Set before coming back: a sensor that agreed could open the lock again before the test has
  // seen it.
  refusal = 'userCancel'
  await leaveFor(page, phone, 30_001)
  await expect(lock(page)).toBeVisible()
  // Nothing of the app can be reached, not even by the phone's way back.
  await phone.emit(page, 'App', 'backButton', { canGoBack: true })
  await lock(page).getByRole('button', { name: 'Unlock' }).press('Enter')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Shift+Tab')
  // Gives the focus straight to a button beneath, which the Tab key alone might not reach.
  // Whatever the app does about it, the focus has to be inside the lock afterwards.
  await page.evaluate(() => document.querySelector<HTMLElement>('.screen-layer button')!.focus())
  expect(await lock(page).evaluate(layer => layer.contains(document.activeElement))).toBe(true)
  const { width, height } = page.viewportSize()!
  // Asks the browser what lies on top at two opposite corners and in the middle. The last corner
  // is one pixel inside, because a point at the full width or height is outside the viewport and
  // would find no element.
  const covered = await lock(page).evaluate(
    (layer, points) => points.every(([x, y]) => layer.contains(document.elementFromPoint(x!, y!))),
    [
      [1, 1],
      [width / 2, height / 2],
      [width - 1, height - 1],
    ],
  )
  // The address is part of the result because the phone's back button was sent above: it must not
  // have changed the screen beneath.
  expect([covered, place(page)]).toEqual([true, '#/settings'])

  // It rings beneath: the lock tells why, and not for whom.
  await isConnected(page)
  const ring = { call_id: '1', caller_id: 102, caller_name: 'Ben', call_type: 'audio' }
  await local.post('/local/emit', { to: 'ana', event: 'incoming_call', payload: ring })
  await expect(lock(page)).toContainText('Somebody is calling')
  await local.post('/local/emit', { to: 'ana', event: 'call_ended', payload: { call_id: '1' } })
  await expect(lock(page)).toContainText('Unlock with Face ID')

  // It stands where the app's own buttons were a moment ago.
  await lock(page).getByRole('button', { name: 'Log out instead' }).click()
  expect(place(page)).toBe('#/settings')
  await lock(page)
    .getByRole('group', { name: 'Confirm log out' })
    .getByRole('button', { name: 'Yes' })
    .click()
  await expect.poll(() => place(page)).toBe('#/login')
  await expect(lock(page)).toHaveCount(0)
})

test('a screen reader finds only what lies on top: the lock, then the sheet beneath it, then the screen', async ({
  page,
  context,
  local,
}) => {
  const phone = await playPhone(context, 'android', sensor)
  phone.keychain.set('lu_app_lock_mirror', '1')
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/explorer`)
  // The app may lock itself at its start.
  await expect(page.getByRole('article')).toBeVisible()
  await expect(lock(page)).toHaveCount(0)
  // The accessibility tree is read over the DevTools protocol, which Playwright offers in Chromium
  // browsers only.
  const devtools = await context.newCDPSession(page)
  /** The names of all buttons that the browser tells of. */
  const heard = async () => {
    // The full tree also contains nodes that are ignored for accessibility. They are dropped, so a
    // button counts only if assistive technology is told of it.
    const { nodes } = await devtools.send('Accessibility.getFullAXTree')
    return nodes.filter(node => !node.ignored && node.role?.value === 'button').map(node => node.name?.value)
  }
  await expect.poll(heard).toContain('Open filters')
  await page.getByRole('button', { name: 'Open filters' }).click()
  await expect.poll(heard).toContain('Apply Filters')
  expect(await heard()).not.toContain('Open filters')

  refusal = 'userCancel'
  await leaveFor(page, phone, 30_001)
  await expect(lock(page)).toContainText('Unlock with Face ID')
  // The whole list is compared, so the buttons of the open filter sheet must have fallen silent as
  // well, not just those of the screen.
  await expect.poll(heard).toEqual(['Unlock', 'Log out instead'])
  // It closes nothing that lies beneath.
  await page.keyboard.press('Escape')
  await isConnected(page)
  const payload = { matched_user_secure_id: 'x', matched_user_name: 'Ben' }
  await local.post('/local/emit', { to: 'ana', event: 'mutual_match', payload })
  // Waits until the match dialog is in the page. Without this the names could be read before the
  // event has arrived, and the comparison would prove nothing.
  await expect(page.getByRole('dialog', { name: "It's a Match!" })).toBeAttached()
  expect(await heard()).toEqual(['Unlock', 'Log out instead'])

  refusal = ''
  await lock(page).getByRole('button', { name: 'Unlock' }).click()
  await expect.poll(heard).toContain('Keep Browsing')
  await page.getByRole('button', { name: 'Keep Browsing' }).click()
  // Closing the match uncovers the filter sheet, which is still open. The button of the screen
  // stays unheard until that sheet is closed too.
  expect(await heard()).not.toContain('Open filters')
  await page.getByRole('dialog').getByRole('button', { name: 'Drag to close' }).click()
  await expect.poll(heard).toContain('Open filters')
})

test('a session that the backend has refused leaves nothing to lock', async ({ page, context, local }) => {
  const phone = await playPhone(context, 'ios', sensor)
  refusal = 'userCancel'
  // An init script runs at each load of a document, before the page's own scripts, so the app
  // finds these entries at its very start.
  await context.addInitScript(() => {
    // The middle part of the token is its payload in base64. `exp` counts seconds from the start
    // of 1970, so a value of 1 ran out long ago.
    const old = { lu_app_lock_enabled: '1', jwt: `x.${btoa('{"uid":1,"exp":1}')}.x`, refresh_token: 'used' }
    for (const [key, value] of Object.entries({ ...old, lu_launched_before: '1' }))
      localStorage.setItem(key, value)
  })
  await page.goto(`${local.app}/#/explorer`)
  await page.waitForURL(/#\/login/)
  await expect(lock(page)).toHaveCount(0)
  // The password may be in another app.
  await leaveFor(page, phone, 30_001)
  await expect(lock(page)).toHaveCount(0)

  // It stands after all, though nobody has signed in.
  const { access_token } = await local.post<{ access_token: string }>('/local/session', { of: 'ana' })
  // Changing the hash loads no new document. The init script therefore doesn't run again and can't
  // put the expired token back over this one.
  await page.evaluate(token => {
    localStorage.setItem('jwt', token)
    location.assign('#/explorer')
  }, access_token)
  await expect(lock(page)).toBeVisible()
})

test('a phone that still holds the session signs in by face', async ({ page, context, local }) => {
  const phone = await playPhone(context, 'ios', sensor)
  const { access_token } = await local.post<{ access_token: string }>('/local/session', { of: 'ana' })
  await page.addInitScript(() => localStorage.setItem('lu_launched_before', '1'))
  await page.goto(`${local.app}/#/login`)
  await page.getByRole('button', { name: 'Biometric Sign In' }).click()
  const authenticate = page.getByRole('button', { name: 'Authenticate' })
  // The sensor agrees here, as `refusal` is empty, but the keychain holds no session yet.
  // Recognition alone must not sign anybody in.
  await authenticate.click()
  await expect(page.getByRole('alert')).toContainText(
    'Session expired. Please log in with your password first.',
  )

  // The session is put in while the page stays open, so the second press has to look into the
  // keychain afresh.
  phone.keychain.set('jwt', access_token)
  await authenticate.click()
  await expect.poll(() => place(page)).toBe('#/explorer')
})

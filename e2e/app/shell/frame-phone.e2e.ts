/*
 * Runs the app in a browser that plays a phone: app state, back button and keyboard events are
 * sent by hand, and calls to native plugins are recorded. The tests check what the app makes of
 * them, from the socket in the background to the layer that a back press closes. Others measure
 * where things stand beside a camera, above a keyboard or under a dragging finger. Positions are
 * polled while something may still be moving.
 */
import type { Page } from '@playwright/test'
import { newFinger } from '../../kit/finger.ts'
import { expect, test } from '../../kit/fixtures.ts'
import { isConnected, place, startAs } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

const header = (page: Page, title: string) => page.getByRole('heading', { name: title, level: 1 })

test('a phone lets go of the connection in the background and takes it up again', async ({
  page,
  context,
  local,
}) => {
  const phone = await playPhone(context, 'android', {
    App: { minimizeApp: () => {} },
    StatusBar: { setStyle: () => {}, setBackgroundColor: () => {} },
    SystemBars: { setStyle: () => {} },
  })
  // Takes the latest call, as a style may be set more than once. Without a call the result is
  // undefined.
  const style = (bars: string) => phone.calls.findLast(({ name }) => name === `${bars}.setStyle`)?.options
  const minimized = () => phone.calls.filter(({ name }) => name === 'App.minimizeApp').length
  // Each press below says that there is history to go back to, even on Explorer, where the app has
  // to minimize all the same.
  const press = (canGoBack: boolean) => phone.emit(page, 'App', 'backButton', { canGoBack })
  await startAs('ana', page, context, local)
  // The shell would put its own back when the phone is turned.
  expect(style('SystemBars')).toEqual({ style: expect.stringMatching(/^(DARK|LIGHT)$/) })
  // The check before this one matters: two missing calls would be equal as well.
  expect(style('SystemBars')).toEqual(style('StatusBar'))
  await phone.emit(page, 'App', 'appStateChange', { isActive: false })
  // The connection has to be seen closed first. Otherwise isConnected could pass on one that was
  // never let go.
  await page.waitForFunction(() => !window.GlobalSocketManager?.socket?.connected)
  await phone.emit(page, 'App', 'appStateChange', { isActive: true })
  await isConnected(page)

  await page.getByRole('button', { name: /^Notifications/ }).click()
  await expect(header(page, 'Notifications')).toBeVisible()
  await page.evaluate(() => window.ReportModal!.open({ userId: 102, userNickname: 'ben' }))
  const report = page.getByRole('dialog', { name: 'Report User' })
  await expect(report).toBeVisible()
  // Back presses take away one layer at a time: first the dialog, with the address unchanged, then
  // the screen, later the menu. Only when nothing is left does the app minimize.
  await press(true)
  await expect(report).toHaveCount(0)
  expect(place(page)).toBe('#/notifications')
  await press(true)
  await expect.poll(() => place(page)).toBe('#/explorer')
  await page.getByRole('button', { name: 'Your profile' }).click()
  const menu = page.getByRole('dialog', { name: 'Your profile' })
  await expect(menu).toBeVisible()
  // Being visible isn't enough. The press should come when the menu is counted among the open
  // sheets.
  await page.waitForFunction(() => window.__openSheets?.size === 1)
  await press(true)
  await expect(menu).toHaveCount(0)
  expect(minimized()).toBe(0)
  await press(true)
  await expect.poll(minimized).toBe(1)
  await page.evaluate(() => window.dispatchEvent(new CustomEvent('lu:token-expired')))
  await expect(page.getByRole('heading', { name: 'Welcome Back' })).toBeVisible()
  // What lies behind the sign-in is closed now.
  await press(true)
  await expect.poll(minimized).toBe(2)
})

test('a phone that gets no answer when it comes back is live again later', async ({
  page,
  context,
  local,
}) => {
  const phone = await playPhone(context, 'android')
  await startAs('ana', page, context, local)
  await phone.emit(page, 'App', 'appStateChange', { isActive: false })
  await page.waitForFunction(() => !window.GlobalSocketManager?.socket?.connected)
  // The backend and the page both move ahead by 3,600,000 ms, one hour. If only one moved, they
  // would disagree about the age of the session.
  await local.post('/local/clock', { ahead_ms: 3_600_000 })
  await page.clock.install()
  await page.clock.setSystemTime(Date.now() + 3_600_000)
  // The first renewal after waking fails, so the connection has to come from a later attempt.
  await local.post('/local/reply', { method: 'POST', path: '/api/auth/refresh', status: 503, times: 1 })
  await phone.emit(page, 'App', 'appStateChange', { isActive: true })
  await isConnected(page)
  expect(place(page)).toBe('#/explorer')
})

test('the last field of a screen can be seen above an iPhone’s keyboard', async ({
  page,
  context,
  local,
}) => {
  await playPhone(context, 'ios')
  await startAs('ana', page, context, local, '/#/settings')
  await page.evaluate(() => {
    const field = Object.assign(document.createElement('input'), { id: 'last' })
    // The automatic margin pushes the field to the foot of the screen, where a keyboard would
    // cover it, and flex: none keeps its 44 px.
    field.style.cssText = 'flex: none; height: 44px; margin-top: auto'
    document.querySelector('.lu-subpage-overlay main')!.append(field)
  })
  const field = page.locator('#last')
  await field.focus()
  await page.evaluate(() => {
    for (const name of ['keyboardWillShow', 'keyboardDidShow'])
      window.dispatchEvent(Object.assign(new Event(name), { keyboardHeight: 300 }))
  })
  const end = async () => {
    const { y, height } = (await field.boundingBox())!
    return Math.floor(y + height)
  }
  // The lower edge of the field may not pass the top of the keyboard. On a screen 844 px high that
  // is 844 - 300 = 544.
  await expect.poll(end).toBeLessThanOrEqual(page.viewportSize()!.height - 300)
})

test('a phone held sideways has nothing behind its camera', async ({ page, context, local }) => {
  await page.setViewportSize({ width: 844, height: 390 })
  const cdp = await context.newCDPSession(page)
  // Sets 59 px of inset on both sides through the DevTools protocol, before the app opens, so its
  // first layout already has to respect them.
  await cdp.send('Emulation.setSafeAreaInsetsOverride', { insets: { left: 59, right: 59 } })
  await startAs('ana', page, context, local)
  const { x } = (await page.locator('.mobile-header .brand-mark').boundingBox())!
  expect(x).toBeGreaterThanOrEqual(59)
  await page.getByRole('button', { name: /^Notifications/ }).click()
  const back = page.getByRole('button', { name: 'Go back' })
  // The screen slides in from the right, so its button starts far out. Waiting for less than 100
  // avoids measuring it on the way.
  await expect.poll(async () => (await back.boundingBox())?.x).toBeLessThan(100)
  expect((await back.boundingBox())!.x).toBeGreaterThanOrEqual(59)
})

test.describe('with fingers', () => {
  test.use({ hasTouch: true })
  test('a screen can be dragged back from the left edge', async ({ page, context, local }) => {
    await startAs('ana', page, context, local)
    const finger = await newFinger(page)
    const drag = (from: number, to: number) => finger.drag([from, 400], [to, 400], 8)
    const layer = page.locator('.lu-subpage-overlay')
    const left = async () => (await layer.boundingBox())?.x

    await page.getByRole('button', { name: /^Notifications/ }).tap()
    // At 0 the screen has fully arrived. A drag begun earlier would start from a moving layer.
    await expect.poll(left).toBe(0)
    // From 10 to 110 the layer follows by exactly 100 px. After a rest the finger has no speed,
    // and that distance alone is too short to go back, so it returns to 0.
    await drag(10, 110)
    await expect.poll(left).toBe(100)
    await finger.rest()
    await finger.lift()
    await expect.poll(left).toBe(0)

    // Starts at 40, too far from the edge to count, so even 260 px of travel leave the screen
    // where it is.
    await drag(40, 300)
    await finger.lift()
    await expect.poll(left).toBe(0)
    expect(place(page)).toBe('#/notifications')

    // Nothing stops half-way while the backend renews the session.
    await page.evaluate(() => localStorage.setItem('jwt', `x.${btoa('{"exp":1}')}.x`))
    // The token just stored has exp 1, one second after the start of 1970, so it counts as
    // expired. Its renewal is held up for 2500 ms, and still the layer has to slide out to 390.
    await local.post('/local/reply', { method: 'POST', path: '/api/auth/refresh', delay_ms: 2500 })
    await drag(10, 300)
    await finger.lift()
    await expect.poll(left).toBe(390)
    await expect.poll(() => place(page)).toBe('#/explorer')
    await expect(layer).toHaveCount(0)

    // A screen that opens under the finger stays.
    await page.getByRole('button', { name: /^Notifications/ }).tap()
    await expect.poll(left).toBe(0)
    await drag(10, 300)
    // The address changes while the finger is down. That drag began on Notifications, so lifting
    // must not take Settings away.
    await page.evaluate(() => {
      location.hash = '#/settings'
    })
    await expect(header(page, 'Settings')).toBeVisible()
    await finger.lift()
    await expect(layer).toHaveCount(1)
    // Somebody who came here from another such screen goes back one by one.
    await expect.poll(left).toBe(0)
    // The same drag closed a screen before. Here Settings was opened from Notifications, so the
    // layer stays at 0 and the address doesn't change.
    await drag(10, 300)
    await finger.lift()
    expect(await left()).toBe(0)
    expect(place(page)).toBe('#/settings')
  })
})

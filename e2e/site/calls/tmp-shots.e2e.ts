/*
 * Photographs Ana's side of a call in five states: messages, video, bubble, ring and voice, each
 * at three window sizes. Ben's window is the other party. Fixed waits give the page time to
 * settle, and nothing is compared.
 */
import { accept, openCallWindow, placeCall } from '../../kit/call-window.ts'
import { test } from '../../kit/fixtures.ts'

test('shots', async ({ browser, local }) => {
  // The fixed waits alone take 25 seconds, and fifteen pictures at 400 ms add 6, which is already
  // more than Playwright's default of 30.
  test.setTimeout(150_000)
  const ben = await openCallWindow(browser, local, 'ben')
  const { profile_secure_id } = await local.person('ben')
  const ana = await openCallWindow(browser, local, 'ana', `${local.site}/messages/?with=${profile_secure_id}`)
  // Storage belongs to the site's origin, so it is written with the page open; the reload lets the
  // page start with it.
  await ana.evaluate(() => { localStorage.setItem('lu_consent_version', '1.0'); localStorage.setItem('theme', 'dark') })
  await ana.reload()
  const button = (name: string) => ana.getByRole('button', { name, exact: true })
  const sizes = { desk: { width: 1280, height: 800 }, phone: { width: 390, height: 844 }, small: { width: 320, height: 568 } }
  // all('ring') writes ring-desk, ring-phone and ring-small, then returns to the desktop size for
  // the next click.
  const all = async (name: string) => {
    for (const [size, view] of Object.entries(sizes)) {
      await ana.setViewportSize(view)
      await ana.waitForTimeout(400)
      await ana.screenshot({ path: `/tmp/shots-calls-site/${name}-${size}.png` })
    }
    await ana.setViewportSize(sizes.desk)
  }
  await ana.setViewportSize(sizes.desk)
  await ana.waitForTimeout(9000)
  await all('messages')
  await button('Video call').click()
  await accept(ben)
  await ana.waitForTimeout(7000)
  await button('Blur').click()
  await all('video')
  await button('Minimize to PiP').click()
  await ana.waitForTimeout(500)
  await all('pip-video')
  await button('End Call').click()
  await placeCall(ben, 'ana', 'Audio')
  await ana.waitForTimeout(6000)
  await all('ring')
  await button('Accept').click()
  await ana.waitForTimeout(2500)
  await button('Mute').click()
  await all('voice')
})

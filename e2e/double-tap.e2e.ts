/*
 * Checks that two quick taps on a button that removes its own row end one thing and not the next
 * one, which moves up under the finger. Each case prepares at least three entries through the
 * backend, opens the page that lists them and taps twice at one spot. The count of buttons and the
 * backend's request log then both have to show a single removal.
 */
import type { Locator } from '@playwright/test'
import { atTheOtherEnd } from './kit/at-the-other-end.ts'
import { expect, type Local, test } from './kit/fixtures.ts'
import { otherDevice } from './kit/other-device.ts'

/** Taps, and again at the same place as soon as the button has gone: whatever has moved there wasn't meant. */
const tapTwice = (button: Locator) =>
  button.evaluate((first: HTMLElement) => {
    // Measured before the first tap, since a button that has left the document has no place any
    // more.
    const { x, y, width, height } = first.getBoundingClientRect()
    const tap = () => (document.elementFromPoint(x + width / 2, y + height / 2) as HTMLElement).click()
    return new Promise<void>(done => {
      // Watching starts before the first tap, so a button that goes at once isn't missed. Changes
      // elsewhere on the page are passed over until the button itself is gone.
      new MutationObserver((_, observer) => {
        if (first.isConnected) return
        observer.disconnect()
        tap()
        done()
      }).observe(document.body, { childList: true, subtree: true })
      tap()
    })
  })

type Device = ReturnType<typeof otherDevice>
async function saveSearches(device: Device) {
  // More than the screen shows: the others move up.
  for (let n = 10; n < 24; n++)
    await device('POST', '/api/search/saved', { search_name: `Search ${n}`, search_criteria: {} })
}
async function blockPeople(device: Device, local: Local) {
  for (const name of ['cleo', 'mia', 'ben']) {
    const { profile_secure_id } = await local.person(name)
    await device('POST', '/api/block', { profile_secure_id, reason: 'spam' })
  }
}
async function scheduleWords(device: Device, local: Local) {
  const { user_id: recipient_id } = await local.person('cleo')
  for (const day of [1, 2, 3]) {
    // 86,400,000 ms are one day, so the three messages are due one, two and three days from now
    // and none is sent during the test.
    const scheduled_at = new Date(Date.now() + day * 86_400_000).toISOString()
    const words = { recipient_id, content: `Day ${day}`, message_type: 'text', scheduled_at }
    await device('POST', '/api/messages/schedule', words)
  }
}
async function beChallenged(_: Device, local: Local) {
  const { profile_secure_id: invited_profile_secure_id } = await local.person('ana')
  const challenge = { invited_profile_secure_id, game_name: 'add-up' }
  // Three different people challenge ana, which gives her three rows to decline.
  for (const name of ['cleo', 'mia', 'ben'])
    await (await atTheOtherEnd(local, name, 'ana')).sends('/api/games/findme/invite', challenge)
}

for (const { what, prepare, address, open, button, last } of [
  {
    what: 'a saved search of the app',
    prepare: saveSearches,
    address: 'app/#/explorer',
    open: 'Open filters',
    button: /^Delete /,
  },
  {
    what: 'a saved search of the site',
    prepare: saveSearches,
    address: 'site/explorer/',
    open: 'Filters',
    button: /^Delete /,
  },
  {
    what: 'a blocked person',
    prepare: blockPeople,
    address: 'site/messages/',
    open: 'Blocked people',
    button: /^Unblock /,
  },
  {
    what: 'a message for later',
    prepare: scheduleWords,
    address: 'app/#/chat/cleo',
    button: 'Cancel scheduled message',
    last: true,
  },
  { what: 'a challenge', prepare: beChallenged, address: 'site/games/', button: /^Decline / },
])
  test(`a double tap ends one thing: ${what}`, async ({ page, context, local }) => {
    await prepare(otherDevice(local, await local.signIn(context, 'ana')), local)
    const { user_id, profile_secure_id } = await local.person('cleo')
    // The first part picks the app or the site, the rest is the path: "app/#/chat/cleo" becomes
    // "app" and "#/chat/" with cleo's two ids. A slash at the end survives, because `split` leaves
    // an empty last part.
    const [tree, ...path] = address.replace('cleo', `${user_id}/${profile_secure_id}`).split('/')
    await page.goto([local[tree as 'app' | 'site'], ...path].join('/'))
    if (open) await page.getByRole('button', { name: open }).first().click()
    const buttons = page.getByRole('button', { name: button })
    // Three buttons at least, so that another one can move up after the first has gone.
    await expect(buttons.nth(2)).toBeVisible()
    const count = await buttons.count()
    const one = last ? buttons.last() : buttons.first()
    // A trial does all the waiting of a click without clicking: the button is in view and at rest,
    // which `elementFromPoint` needs to find it.
    await one.click({ trial: true })
    await tapTwice(one)
    await expect(buttons).toHaveCount(count - 1)
    await expect(buttons.first()).toBeEnabled()
    const log = await local.get<{ method: string; path: string }[]>('/local/log')
    // Even a second request that changed nothing on the screen would show here. Declining a
    // challenge isn't a DELETE, hence the second condition.
    expect(log.filter(({ method, path }) => method === 'DELETE' || path.endsWith('/decline'))).toHaveLength(1)
  })

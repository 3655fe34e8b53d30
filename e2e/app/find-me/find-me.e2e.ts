/*
 * Plays through the "find me" screen twice: once with a location granted beforehand, once with a
 * user who has to turn it on. In the first test a prepared list with a single person makes counts
 * and texts predictable, and each action is checked both on the screen and in the requests the
 * local backend has recorded. The second test prepares no list and takes whatever the backend
 * offers. Trouble on the page is gathered from the start of the first test and must be empty at
 * its end.
 */
import type { Page } from '@playwright/test'
import { barriers } from '../../kit/barriers.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { place, startAs } from '../../kit/page-state.ts'

const HERE = { latitude: 40.7128, longitude: -74.006 }
const ROOT = '/api/games/findme'
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })

test.describe('with a place', () => {
  // These options hold for this group alone. Without "hasTouch", every tap() below would throw;
  // the second test stands outside the group because it has to begin without them.
  test.use({ hasTouch: true, geolocation: HERE, permissions: ['geolocation'] })

  test('people who are open to meet: looked at, challenged, filtered, written to', async ({
    page,
    context,
    local,
  }) => {
    const wrong = troubles(page)
    // A challenge that is taken up leads into the game.
    await local.patch('/local/messages', { answers: false })
    // One person next to Ana: nobody hides anybody.
    const cleo = await local.person('cleo')
    // The point lies about 0.28 miles north and 0.26 miles east of HERE, roughly 0.38 in a
    // straight line, which agrees with the distance of 0.4 that the sheet shows.
    const row = {
      profile_secure_id: cleo.profile_secure_id,
      nick_name: 'Cleo',
      distance: 0.4,
      lat: 40.7168,
      lng: -74.001,
      statuses: ['Coffee', 'Dancing'],
      last_online: 'now',
    }
    // Has to be in place before the screen opens and asks for people. The single row is what makes
    // the title say "1 nearby".
    await local.post('/local/reply', {
      method: 'GET',
      path: `${ROOT}/users`,
      status: 200,
      body: { users: [row] },
      times: 20,
    })
    await startAs('ana', page, context, local, '/#/findme')
    await expect(page.getByText('1 nearby · 1–500 miles')).toBeVisible()
    await button(page, 'Got it').tap()

    const pin = page.getByRole('button', { name: 'Cleo', exact: true })
    await expect(pin).toContainText('☕')
    await pin.tap()
    const sheet = page.getByRole('dialog', { name: 'Cleo' })
    await expect(sheet.getByText('0.4 miles away · now')).toBeVisible()
    expect(await barriers(page, '[role=dialog]')).toEqual([])
    await sheet.getByRole('button', { name: 'Play' }).tap()
    await button(page, 'Add Up').tap()
    await expect(page.getByText('Challenge sent to Cleo')).toBeVisible()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    const [invite] = await local.asked(`${ROOT}/invite`, 'POST')
    expect(invite!.body).toEqual({ invited_profile_secure_id: cleo.profile_secure_id, game_name: 'add-up' })

    // What others see changes with "Save", not before.
    await button(page, 'My statuses').tap()
    await button(page, 'Chess').tap()
    await page.keyboard.press('Escape')
    await expect(page.getByText("Your statuses aren't saved yet")).toBeVisible()
    // The notice above has already shown that the choice registered. Without that wait, an empty
    // list of requests would prove nothing.
    expect(await local.asked(`${ROOT}/my-statuses`, 'PUT')).toHaveLength(0)
    await button(page, 'Save').tap()
    // The recorded requests are read once, not polled, so the test first waits until the notice is
    // gone.
    await expect(page.getByText("Your statuses aren't saved yet")).toHaveCount(0)
    const [saved] = await local.asked<{ statuses: string[] }>(`${ROOT}/my-statuses`, 'PUT')
    // The new status is expected last; what Ana had chosen before is left open.
    expect(saved!.body.statuses.at(-1)).toBe('Chess')

    await button(page, 'Filters').tap()
    // One key press is one step, from 500 to 499 miles. Both the title and the query below must
    // show it.
    await page.getByRole('slider', { name: 'Maximum distance' }).press('ArrowLeft')
    await button(page, /^Looking for/).tap()
    expect(await barriers(page, '[role=dialog]')).toEqual([])
    await button(page, 'A walk').tap()
    await button(page, 'Scan Nearby').tap()
    await expect(page.getByText('1 nearby · 1–499 miles')).toBeVisible()
    // Polls the latest request, since earlier ones for the same path still carry the old filters.
    // The comparison is complete, so an extra or lost parameter fails; numbers arrive as text.
    await expect
      .poll(async () => (await local.asked(`${ROOT}/users`)).at(-1)!.query)
      .toEqual({
        distance_max: '499',
        sort: 'distance',
        age_min: '18',
        age_max: '99',
        statuses: 'A walk',
        lat: '40.7128',
        lng: '-74.006',
      })

    // Cleo is still there although "A walk" is not among her statuses: the prepared reply does not
    // filter.
    await pin.tap()
    await sheet.getByRole('button', { name: 'Message' }).tap()
    // A string given to toMatch is searched for as plain text, so the question mark needs no
    // escape and more parameters may follow.
    await expect.poll(() => place(page)).toMatch(`#/chat/${cleo.user_id}/${cleo.profile_secure_id}?name=Cleo`)
    expect(wrong).toEqual([])
  })
})

test('somebody whom nobody can place is asked, and then sees who is around', async ({
  page,
  context,
  local,
}) => {
  await startAs('nina', page, context, local, '/#/findme')
  await expect(page.getByRole('heading', { name: 'Turn on location' })).toBeVisible()
  // Permission and position are set before the click, because the click is what makes the app ask
  // for them.
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation(HERE)
  await button(page, 'Enable location').click()
  // The first digit must be 1 to 9, so "0 nearby" does not pass.
  await expect(page.getByText(/^[1-9]\d* nearby/)).toBeVisible()
  // Several groups of people may be on the map; without first() more than one match would be an
  // error.
  await expect(button(page, /^\d+ people$/).first()).toBeVisible()
})

/*
 * Checks two ways of finding people to meet: the map inside the explorer, and the older page with
 * cards and a map. The map test queues one known person as the answer, so that pin, card and
 * dialog can be named exactly, then follows an invitation and a change of interests to the
 * recorded requests. The older page is first made to fail and then filtered, played from and
 * switched to its map. The last test begins with somebody who has no location and gives the
 * browser's permission halfway through.
 */
import type { Page } from '@playwright/test'
import { barriers } from '../../kit/barriers.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'

/**
 * A string has to be the whole name, while a regular expression sets its own limits.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' })

test('the map of people who are open to meet: found, looked at, invited to a game', async ({
  page,
  context,
  local,
}) => {
  const wrong = troubles(page)
  await page.setViewportSize({ width: 1280, height: 800 })
  await local.patch('/local/messages', { answers: false })
  await local.signIn(context, 'ana')
  // One person next to Ana: no cluster, and the map comes close.
  const cleo = await local.person('cleo')
  // The fields come back in several forms: the name without its age on the pin, the whole 'Cleo,
  // 27' on the dialog, and the distance of 0.4 as '0 mi'.
  const users = [
    {
      profile_secure_id: cleo.profile_secure_id,
      nick_name: 'Cleo, 27',
      age: 27,
      distance: 0.4,
      lat: 40.7228,
      lng: -74.016,
      statuses: ['Dancing', 'Coffee'],
      last_online: 'now',
    },
  ]
  const people = '/api/games/findme/users'
  // Twenty answers are queued because the page asks for the list again, for instance after a
  // change of interests. Each brings the same person, so the pin stays.
  await local.post('/local/reply', { method: 'GET', path: people, status: 200, body: { users }, times: 20 })
  // Older links lead to the explorer, and the way back doesn't come by again.
  await page.goto(`${local.site}/gifts/`)
  // The gifts page was opened first so that the way back has a known goal at the end of the test.
  await page.goto(`${local.site}/games/findme/?from=mail`)
  await expect(page).toHaveURL(`${local.site}/explorer/?mode=findme`)
  await expect(page.getByText('1 person open to meet')).toBeVisible()

  const pin = button(page, 'Cleo, online')
  // By keyboard the pin opens a small card first, with the focus moved into it, and 'See more'
  // leads on to the dialog. The click further down opens the dialog directly.
  await pin.focus()
  await page.keyboard.press('Enter')
  await expect(page.getByText('27 • 0 mi')).toBeVisible()
  await expect(button(page, 'Send Message')).toBeFocused()
  await button(page, 'See more').press('Enter')
  const person = page.getByRole('dialog', { name: 'Cleo, 27' })
  await expect(person).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(person).toHaveCount(0)

  await pin.click()
  await expect(person).toBeVisible()
  expect(await barriers(page, '[role=dialog]')).toEqual([])
  await person.getByRole('button', { name: 'Invite to play' }).click()
  await button(page, 'Glow Golf').click()
  await expect(page.getByText('Challenge sent to Cleo')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const [invite] = await local.asked('/api/games/findme/invite', 'POST')
  // The request carries the game's key and not its title: 'Glow Golf' goes out as mini-golf.
  expect(invite!.body).toEqual({ invited_profile_secure_id: cleo.profile_secure_id, game_name: 'mini-golf' })

  // What others see of Ana is saved at once, and is what she searches by.
  await button(page, 'Choose interests').click()
  await button(page, /Chess/).click()
  // The statuses travel as one text with commas, and the newest stands last: 'Coffee,Chess' gives
  // Chess. Polling covers the time until the new search has gone out.
  await expect
    .poll(async () => (await local.asked(people)).at(-1)!.query!.statuses?.split(',').at(-1))
    .toBe('Chess')
  const [saved] = await local.asked<{ statuses: string[] }>('/api/games/findme/my-statuses', 'PUT')
  expect(saved!.body.statuses.at(-1)).toBe('Chess')

  await button(page, 'Explore').click()
  await button(page, 'FindMe').click()
  await expect(pin).toBeVisible()
  // One step back has to reach the gifts page, so changing between the two views may not leave
  // entries of its own in the history.
  await page.goBack()
  await expect(page).toHaveURL(`${local.site}/gifts/`)
  expect(wrong).toEqual([])
})

test('the older page: cards first, then the map', async ({ page, context, local }) => {
  await page.setViewportSize({ width: 1280, height: 800 })
  await local.patch('/local/messages', { answers: false })
  await local.signIn(context, 'ana')
  const cards = page.locator('.findme-user-card')
  const people = '**/api/games/findme/users*'
  await page.route(people, route => route.fulfill({ status: 500, json: {} }))
  await page.goto(`${local.site}/find-me/`)
  await expect(page.getByText('These people could not be loaded.')).toBeVisible()
  await page.unroute(people)
  // Collecting starts after the provoked 500, which would otherwise stand in the list as trouble.
  const wrong = troubles(page)
  await button(page, 'Try again').click()
  await expect(cards.first()).toBeVisible()

  // Selecting all stops at the limit: the page says so and holds ten.
  await button(page, 'Select all').click()
  await expect(page.getByText('You can select a maximum of 10 interests')).toBeVisible()
  await expect(page.getByText('10 / 10')).toBeVisible()
  const age = page.getByRole('slider', { name: 'Minimum age' })
  await age.focus()
  await page.keyboard.press('ArrowRight')
  // One key press moves the slider to 19, and the next request has to carry it. Query values are
  // text, hence the quotes.
  await expect
    .poll(async () => (await local.asked('/api/games/findme/users')).at(-1)!.query)
    .toMatchObject({ age_min: '19', distance_min: '1' })

  await cards.first().click()
  const person = page.getByRole('dialog')
  await person.getByRole('button', { name: 'Play' }).click()
  await person.getByRole('button', { name: 'Add Up' }).click()
  await expect(page.getByText(/Challenge sent to/)).toBeVisible()
  // Here the dialog stays open after a challenge, unlike on the explorer's map, so it has to be
  // closed before the map can be chosen.
  await expect(person).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(person).toBeHidden()

  await button(page, 'Map').click()
  await expect(button(page, 'You')).toBeVisible()
  // The sixth marker stands for at least six. It needs to be in the document but not visible, as
  // it may lie outside the visible part of the map.
  await expect(page.locator('.findme-map-marker').nth(5)).toBeAttached()
  expect(wrong).toEqual([])
})

test('whoever has never said where they are can say it on the page', async ({ page, context, local }) => {
  await local.signIn(context, 'nina')
  await page.goto(`${local.site}/find-me/`)
  await button(page, 'Use my location').click()
  await expect(page.getByText('Allow this site to use your location in your browser.')).toBeVisible()
  // Permission comes after the first press, which has to be refused to bring up the hint. The
  // browser needs both the permission and a position to answer the second.
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 40.72, longitude: -73.99 })
  await button(page, 'Use my location').click()
  await expect(page.locator('.findme-user-card').first()).toBeVisible()
})

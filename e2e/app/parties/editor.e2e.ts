/*
 * Fills in the party form as a host would and compares the outcome with the request the backend
 * received. The first test carries a draft through a reload, sets the place by list and by map,
 * creates the party and then edits it, with the created body as the measure for the update. The
 * second delays the answer to creating, to see what happens to the draft in the meantime.
 */
import type { PartyCreateRequest } from '#core/records/parties.ts'
import { newFinger } from '../../kit/finger.ts'
import { expect, test } from '../../kit/fixtures.ts'
import { atRest, place, startAs, started } from '../../kit/page-state.ts'
import { photo } from '../../kit/photo.ts'

const HERE = { latitude: 40.71, longitude: -74 }
// The zone is fixed because the browser's zone ends up in the request, and the result would
// otherwise depend on the machine.
test.use({ hasTouch: true, timezoneId: 'America/New_York', geolocation: HERE, permissions: ['geolocation'] })

test('a host writes a party, closes the app, goes on and creates it; later they change it', async ({
  page,
  context,
  local,
}) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await startAs('ana', page, context, local, '/#/parties')
  await button('Host').click()
  await button('Create Party').click()
  await expect(page.locator('[data-field=party_title]')).toContainText(
    'Party title must be at least 3 characters',
  )

  await page.getByLabel('Party Title').fill('Soup and Stars')
  await page.getByLabel('Description').fill('One big soup, then we look up.')
  await page.getByLabel('Party date and time').fill('2035-08-07T21:00')
  // Just a time of day is given. 02:00 is earlier than the start at 21:00, so the request below
  // must put the end on the next day, 8 August.
  await page.getByLabel('Party end time').fill('02:00')
  await page.getByLabel('Party Type').selectOption('Dinner Party')
  for (const [name, value] of Object.entries({ 'Max Guests': '12', 'Min Age': '21', 'Max Age': '60' }))
    await page.getByLabel(name).fill(value)
  // Six tags are pressed and the request must hold the first five: Singles is one too many.
  for (const tag of ['Chill', 'Theme', 'BBQ', 'Dance', 'Brunch', 'Singles']) await button(tag).click()
  // The text is split at commas, trimmed and freed of empty pieces: this input has to arrive as "A
  // bowl" and "a coat".
  await page.getByLabel('What to Bring').fill('A bowl, a coat,, ')
  await page.getByLabel('Require a gift to enter').check()
  await page.getByLabel('Required gift').selectOption({ index: 2 })
  await page.locator('input[type=file]').setInputFiles([await photo(page), await photo(page)])
  // What is only typed sends nobody anywhere.
  await page.getByLabel('Address', { exact: true }).fill('front street')
  await button('Create Party').click()
  await expect(page.locator('[data-field=search]')).toContainText(
    'Please select an address from the suggestions',
  )

  // Stands for closing and opening the app. Text and both photos must come back from the draft.
  await page.reload()
  await started(page)
  await expect(page.getByLabel('Party Title')).toHaveValue('Soup and Stars')
  await expect(page.getByAltText(/^Photo \d$/)).toHaveCount(2)
  await page.getByLabel('Address', { exact: true }).focus()
  await page.getByRole('button', { name: /^Harbour Light Books/ }).click()
  const confirmed = page.getByRole('status').filter({ hasText: 'Location confirmed' })
  await expect(confirmed).toContainText('Harbour Light Books')

  const map = page.getByRole('application')
  const pin = page.getByRole('dialog', { name: 'Drop a pin' })
  // The map is opened twice. Cancel must leave the confirmed address alone, while confirming
  // replaces it with the one under the pin.
  for (const end of ['Cancel', 'Confirm this location']) {
    await button('Adjust pin on map').click()
    await expect(page.locator('.cpv-pin-marker')).toBeVisible()
    if (end === 'Cancel') {
      // The sheet has to stand still before it is measured, or its own movement would be mistaken
      // for that of the finger.
      await atRest(page)
      // A finger moves the map, and the sheet stays.
      const marker = page.locator('.cpv-pin-marker')
      const [before, sheet] = [(await marker.boundingBox())!, await pin.boundingBox()]
      const finger = await newFinger(page)
      // Starts 40 pixels below the marker's top left corner and pulls 100 pixels down. The marker
      // must follow by more than 80, which leaves some room for the pixels a map may use up before
      // it takes a touch for a drag.
      await finger.drag([before.x, before.y + 40], [before.x, before.y + 140])
      await finger.rest()
      await finger.lift()
      expect((await marker.boundingBox())!.y - before.y).toBeGreaterThan(80)
      expect(await pin.boundingBox()).toEqual(sheet)
      // The position counts from the map's own corner. The second round uses Enter instead, so the
      // pin is also set without a pointer.
      await map.click({ position: { x: 100, y: 120 } })
    } else await map.press('Enter')
    await expect(pin).toContainText(/\d+ Front Street/)
    await pin.getByRole('button', { name: end }).click()
    await expect(pin).toHaveCount(0)
    await expect(confirmed).toContainText(end === 'Cancel' ? 'Harbour Light Books' : /\d+ Front Street/)
  }

  await button('Create Party').click()
  await expect.poll(() => place(page)).toBe('#/parties')
  const [made] = await local.asked<PartyCreateRequest>('/api/party/create')
  // Compares only the fields named here. The whole body is kept in `made` and serves as the
  // measure for the update.
  expect(made?.body).toMatchObject({
    party_date: '2035-08-07T21:00:00',
    party_end_date: '2035-08-08T02:00:00',
    timezone: 'America/New_York',
    address: expect.stringMatching(/^\d+ Front Street, Brooklyn/),
    max_guests: 12,
    vibe_tags: ['Chill', 'Theme', 'BBQ', 'Dance', 'Brunch'],
    bring_items: ['A bowl', 'a coat'],
    required_gift_item_id: expect.any(Number),
  })

  await page.getByRole('tab', { name: 'My Parties' }).click()
  await page.getByText('Soup and Stars').first().click()
  await button('Edit party').click()
  await button('Edit Party').click()
  await expect(page.getByRole('heading', { name: 'Edit Party' })).toBeVisible()
  // The stored end carries a full date, and the form has to turn it back into a plain time.
  await expect(page.getByLabel('Party end time')).toHaveValue('02:00')
  await page.getByLabel('Max Guests').fill('20')
  await button('Save Changes').click()
  await expect.poll(() => place(page)).toMatch(/^#\/party\//)
  await expect(page.getByText('of 20 guests')).toBeVisible()
  const [changed] = await local.asked<PartyCreateRequest>('/api/party/update')
  // Strict equality: besides the new id and the 20 guests, the update must repeat the created body
  // field by field. Anything lost on the way through the edit form would show up here.
  expect(changed?.body).toEqual({ ...made?.body, party_id: expect.any(Number), max_guests: 20 })
})

test('whoever looks in again while a party is saved begins the next one without its photos', async ({
  page,
  context,
  local,
}) => {
  const create = page.getByRole('button', { name: 'Create Party', exact: true })
  const host = page.getByRole('button', { name: 'Host', exact: true })
  await startAs('ana', page, context, local, '/#/parties')
  await host.click()
  for (const [name, value] of Object.entries({
    'Party Title': 'Soup and Stars',
    Description: 'One big soup, then we look up.',
    'Party date and time': '2035-08-07T21:00',
    'Max Guests': '12',
    'Min Age': '21',
    'Max Age': '60',
  }))
    await page.getByLabel(name).fill(value)
  await page.getByLabel('Party Type').selectOption('Dinner Party')
  await page.getByLabel('Address', { exact: true }).fill('front street')
  await page.getByRole('button', { name: /^Harbour Light Books/ }).click()
  await page.locator('input[type=file]').setInputFiles(await photo(page))
  // The 2.5 seconds leave time to go back and open the form again while the first request is still
  // under way.
  await local.post('/local/reply', { method: 'POST', path: '/api/party/create', delay_ms: 2500 })
  await create.click()
  await expect(create).toHaveCount(0)
  await page.goBack()
  await host.click()
  // The party isn't confirmed yet, so the draft is still shown. Were the request to fail, the
  // host's text would still be there.
  await expect(page.getByLabel('Party Title')).toHaveValue('Soup and Stars')

  await expect(page.getByText('Party created!')).toBeVisible()
  // The form is already open when the success arrives, so it has to empty itself in place, photos
  // included.
  await expect(page.getByLabel('Party Title')).toHaveValue('')
  await expect(create).toBeVisible()
  await expect(page.getByAltText(/^Photo \d$/)).toHaveCount(0)
})

/*
 * Takes Ana through parties from both sides, first as a guest and then as a host, against the
 * local server. The steps of a test share one page and one account, and some need what an earlier
 * one left behind, so they can't be reordered freely. What the page shows is checked together with
 * the requests that `local.asked` finds on the server. The list from `troubles` is taken before
 * the sign-in and must still be empty at the end.
 */
import type { PartyCreateRequest } from '#core/records/parties.ts'
import { barriers } from '../../kit/barriers.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { photo } from '../../kit/photo.ts'

test.use({
  viewport: { width: 1280, height: 860 },
  // In front of the party that is on.
  geolocation: { latitude: 40.7133, longitude: -74.0093 },
  permissions: ['geolocation'],
})

test('a guest asks to join, sends the entry gift and leaves; at a party, they check in and show how it is', async ({
  page,
  context,
  local,
}) => {
  const wrong = troubles(page)
  await local.signIn(context, 'ana')
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  // Waiting and clicking start together, because the chooser can open before a wait begun after
  // the click would notice it.
  const choose = async (name: string) => {
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(name).click()])
    await chooser.setFiles(await photo(page))
  }
  // The question and the button that answers it bear the same name, so one name finds both.
  // Looking inside the dialog keeps a button of that name elsewhere on the page out of it.
  const confirm = (name: string) => page.getByRole('dialog', { name }).getByRole('button', { name }).click()

  await test.step('an impatient press asks once, and pays nothing', async () => {
    await page.goto(`${local.site}/parties/?party=8`)
    // The second press can fall on whatever took the first button's place, here the gift for
    // $3.00. Once that button shows, the server must have one request to join and none to pay.
    await button('Ask to join').dblclick()
    await expect(button('Send Coffee, $3.00')).toBeVisible()
    expect(await local.asked('/api/party/join-request')).toHaveLength(1)
    expect(await local.asked('/api/party/pay-entry-gift')).toHaveLength(0)
    expect(await barriers(page)).toEqual([])
    await button('Send Coffee, $3.00').click()
    await expect(page.getByText('Entry gift sent:')).toBeVisible()
    await button('Leave').click()
    await confirm('Leave Party')
    await expect(page.getByRole('dialog', { name: 'Karaoke for Shy People' })).toBeHidden()
  })

  await test.step('stories and gallery', async () => {
    await page.goto(`${local.site}/parties/?party=6`)
    await button('Check in').click()
    await choose('Add story')
    await button('Story by Ana').click()
    const stories = page.getByRole('dialog', { name: 'Stories' })
    // Ana's new story opens as the last of three, so ArrowLeft has one to go back to: from 3 / 3
    // to 2 / 3.
    await expect(stories.getByText('3 / 3')).toBeVisible()
    await page.keyboard.press('ArrowLeft')
    await expect(stories.getByText('2 / 3')).toBeVisible()
    await page.keyboard.press('Escape')
    await expect(stories).toBeHidden()

    await choose('Add photo')
    await page.getByRole('textbox', { name: 'Caption' }).fill('Dumplings')
    expect(await barriers(page)).toEqual([])
    // The same name serves twice: the first press asked for a file, this one comes after the
    // caption and sends the photo.
    await button('Add photo').click()
    // In the gallery the caption is the name of the photo's button.
    await button('Dumplings').click()
    await button('Delete photo').click()
    await confirm('Delete Photo')
    await expect(page.getByText('No photos yet.')).toBeVisible()
    await page.keyboard.press('Escape')
    await expect(page.getByRole('dialog')).toHaveCount(0)
  })
  expect(wrong).toEqual([])
})

test('a host writes a party, loses nothing to a reload, and answers who would like to come', async ({
  page,
  context,
  local,
}) => {
  const wrong = troubles(page)
  await local.signIn(context, 'ana')
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  const form = page.getByRole('dialog', { name: 'Host a party' })

  await test.step('four steps', async () => {
    await page.goto(`${local.site}/parties/?view=create`)
    // Pressed on an empty form first, to see that the step holds and says why.
    await button('Next').click()
    await expect(form.getByText('Party title must be at least 3 characters')).toBeVisible()
    await form.getByRole('textbox', { name: 'Title' }).fill('Night of Small Lamps')
    await form
      .getByRole('textbox', { name: 'What is it going to be like?' })
      .fill('Bring your smallest lamp.')
    expect(await barriers(page)).toEqual([])
    await button('Next').click()
    // The party ends at an earlier hour than it starts, so it runs past midnight. Only one date is
    // entered; the request must carry 2035-05-05T23:00:00 as the start and 2035-05-06T02:00:00 as
    // the end, a day later.
    await form.getByLabel('Date').fill('2035-05-05')
    await form.getByLabel('Starts').fill('23:00')
    await form.getByLabel('Ends').fill('02:00')
    expect(await barriers(page)).toEqual([])
    await button('Next').click()
    await form.getByRole('textbox', { name: 'Address' }).fill('bakery')
    await form.getByRole('button', { name: 'Central Bakery' }).click()
    await form.getByRole('region', { name: /^Map/ }).click({ position: { x: 300, y: 60 } })
    // The press on the map comes after the suggestion and must rewrite the address. The point
    // decides the street, so the pattern fixes only a house number in front and the city behind.
    await expect(form.getByRole('textbox', { name: 'Address' })).toHaveValue(
      /^\d+ .*, New York, United States$/,
    )
    expect(await barriers(page)).toEqual([])
    await button('Next').click()
    // The file goes straight to the input, so no chooser has to be awaited as in `choose`.
    await form.locator('input[type=file]').setInputFiles(await photo(page))
    await form.getByRole('textbox', { name: 'Something to bring' }).fill('A lamp')
    expect(await barriers(page)).toEqual([])
  })

  await test.step('after a reload, all of it is still there', async () => {
    // Nothing has been sent yet, so what comes back is what the browser kept.
    await page.reload()
    await expect(form.getByText("What you hadn't saved is still here.")).toBeVisible()
    // The form starts again at its first step. Three presses lead to steps 2, 3 and 4, and an
    // empty title would have stopped the first of them.
    for (const step of [2, 3, 4]) {
      await button('Next').click()
      await expect(form.getByText(`Step ${step} of 4`)).toBeVisible()
    }
    await button('Create party').click()
    await expect(page.getByRole('article', { name: 'Night of Small Lamps' })).toBeVisible()
    // The list is destructured, so `created` is undefined if nothing was sent, and the match below
    // then fails instead of throwing. It compares the named fields only.
    const [created] = await local.asked<PartyCreateRequest>('/api/party/create')
    expect(created?.body).toMatchObject({
      party_date: '2035-05-05T23:00:00',
      party_end_date: '2035-05-06T02:00:00',
      bring_items: ['A lamp'],
    })
    expect(await barriers(page)).toEqual([])
  })

  await test.step('requests, a word to the guests, a change, and the end of it', async () => {
    await page.getByRole('link', { name: 'Draw Your Street' }).click()
    const party = page.getByRole('dialog', { name: 'Draw Your Street' })
    await party.getByRole('button', { name: 'Join requests' }).click()
    await button('Approve Ben').click()
    await expect(button('Approve Ben')).toBeHidden()
    expect(await barriers(page)).toEqual([])
    // Escape takes away the requests and leaves the party open beneath, where the number of guests
    // already counts Ben.
    await page.keyboard.press('Escape')
    await expect(party.getByText('10 of 14 guests')).toBeVisible()
    await party.getByRole('textbox').fill('The door is blue.')
    await party.getByRole('button', { name: 'Send', exact: true }).click()
    await expect(party.getByText('Sent so far: 2')).toBeVisible()

    await party.getByRole('button', { name: 'More for this party' }).click()
    await page.getByRole('menuitem', { name: 'Edit party' }).click()
    await page.getByRole('textbox', { name: 'Title' }).fill('Draw Your Town')
    for (const _ of [1, 2, 3]) await button('Next').click()
    await button('Save changes').click()
    // The title has changed, so `party`, which looks for the old name, finds nothing any more.
    // From here on the dialog is looked up without a name.
    await page.getByRole('link', { name: 'Draw Your Town' }).click()
    await page.getByRole('dialog').getByRole('button', { name: 'More for this party' }).click()
    await page.getByRole('menuitem', { name: 'Delete party' }).click()
    const question = page.getByRole('dialog', { name: 'Delete Party' })
    await question.getByRole('button', { name: 'Delete Party' }).click()
    // The question lay over the party's own dialog. Deleting must take both away, not just the
    // question.
    await expect(page.getByRole('dialog')).toHaveCount(0)
    await expect(page.getByRole('link', { name: 'Draw Your Town' })).toBeHidden()
  })
  expect(wrong).toEqual([])
})

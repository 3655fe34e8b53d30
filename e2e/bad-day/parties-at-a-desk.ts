/*
 * Plans one party per turn through a form of several pages and insists until the backend has the
 * party with its photo. A retry depends on how far the last one got: without a party the form is
 * sent again, with a party but no photo the photo is sent after it. `holds` then compares titles
 * in order and the number of photos for each host.
 */
import type { MyPartiesReply } from '#core/records/parties.ts'
import { expect } from '../kit/fixtures.ts'
import { photo } from '../kit/photo.ts'
import type { Phone } from './kit/phone.ts'
import type { NewStep } from './kit/step.ts'

/**
 * Gives an answer where a failed expectation would throw: true as soon as the check passes, false
 * after five seconds without that.
 */
const isSoon = (check: () => Promise<boolean>) =>
  expect
    .poll(check, { timeout: 5000 })
    .toBe(true)
    .then(
      () => true,
      () => false,
    )

/** The same on the site: one party, as it was written, with its photo once. */
export const partiesAtADesk: NewStep = () => {
  const planned = new Map<Phone, string[]>()
  const hostedBy = async ({ page }: Phone) => {
    const { hosted_parties = [] } = await page.evaluate(() =>
      window.ApiUtils!.get<MyPartiesReply>('/api/party/my-parties'),
    )
    return hosted_parties.filter(({ party_title }) => party_title.startsWith('Lamps '))
  }
  return {
    asks: ['POST', '/api/party/create'],
    async live(who, befall) {
      const all = planned.get(who) ?? []
      planned.set(who, all)
      const title = `Lamps ${all.length + 1} of ${who.owner}`
      // Added before the form is written, so the date counts this party too: the first is on
      // 2035-05-01. The fixed zero in front suits up to nine parties per host.
      all.push(title)
      const form = () => who.page.getByRole('dialog', { name: 'Host a party' })
      const next = () => who.button('Next').click()
      const write = async () => {
        await who.open('/parties/?view=create')
        await form().getByRole('textbox', { name: 'Title' }).fill(title)
        await form().getByRole('textbox', { name: 'What is it going to be like?' }).fill('Written once.')
        await next()
        await form().getByLabel('Date').fill(`2035-05-0${all.length}`)
        await form().getByLabel('Starts').fill('21:00')
        await next()
        await form().getByRole('textbox', { name: 'Address' }).fill('bakery')
        await form().getByRole('button', { name: 'Central Bakery' }).click()
        await next()
        await form()
          .locator('input[type=file]')
          .setInputFiles(await photo(who.page))
        await who.button('Snacks').click()
      }
      const { signOuts } = who
      await write()
      await befall(() => who.button('Create party').click())
      // Whoever signs out leaves nothing at a computer that others use, and has to write it again.
      if (who.signOuts > signOuts) await write()

      const mine = async () => (await hostedBy(who)).find(({ party_title }) => party_title === title)
      // False while the party is missing as well as while it has no photo, so it serves as the
      // goal for both.
      const hasPhoto = async () => !!(await mine())?.media?.length
      const save = async () => {
        const button = who.button(/^(Create party|Save changes)$/)
        // The form may stand at any page. From the first it takes three times Next to reach the
        // last, so no more than three are pressed.
        for (let step = 1; step < 4 && !(await button.count()); step++) await next()
        await button.click()
      }
      // `insist` lowers the page's default timeout to one second, so waits for a freshly opened
      // page bring their own.
      const wait = { timeout: 10_000 }
      await who.insist(async () => {
        // Asking the backend first keeps a party whose answer got lost from being created a second
        // time.
        if (await mine()) {
          // The form finds out that the party is there, and sends its photo.
          await who.open('/parties/?view=create')
          await form().waitFor(wait)
          if (await isSoon(hasPhoto)) return
          // What didn't get through then waits in the party's own form.
          await who.open('/parties/?view=manage')
          const party = who.page.getByRole('article', { name: title })
          await party.getByRole('button', { name: 'More for this party' }).click(wait)
          await who.page.getByRole('menuitem', { name: 'Edit party' }).click()
        } else if (!(await form().count())) {
          await who.open('/parties/?view=create')
          await form().waitFor(wait)
        }
        await save()
        // `insist` looks at the goal right after an attempt, so the upload gets up to five seconds
        // before another try begins.
        await isSoon(hasPhoto)
      }, hasPhoto)
    },
    async holds() {
      // A length of 1 rules out a photo that was sent twice as well as one that is missing.
      for (const [who, all] of planned)
        await expect
          .poll(
            async () => (await hostedBy(who)).map(party => [party.party_title, party.media?.length]),
            `what ${who.owner} hosts`,
          )
          .toEqual(all.map(title => [title, 1]))
    },
  }
}

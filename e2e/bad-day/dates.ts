/*
 * Remembers for each phone the places it has proposed, newest first, and holds the backend's list
 * of sent invitations against them. `live` picks somebody not yet asked by this phone, fills in
 * the form and sends it through `befall`. If the page was replaced, the backend is asked first,
 * and the form is written again when the place is missing there.
 */
import type { DateInvitation } from '#core/records/dates.ts'
import { expect } from '../kit/fixtures.ts'
import type { Phone } from './kit/phone.ts'
import type { NewStep } from './kit/step.ts'

/** Whom nobody has asked yet. */
const OTHERS = ['otto', 'mia', 'theo']

/** Whoever is asked on a date is asked once, for the place that was meant. */
export const dates: NewStep = ({ local }) => {
  const asked = new Map<Phone, string[]>()
  const sentBy = async ({ page }: Phone) => {
    const sent = await page.evaluate(() =>
      window.ApiUtils!.get<DateInvitation[]>('/api/schedule/invitations/sent'),
    )
    // Invitations without a location, or for a place that isn't one of these benches, don't count.
    return sent.map(({ locations }) => locations[0]?.name).filter(name => name?.startsWith('Bench '))
  }
  return {
    asks: ['POST', '/api/schedule/invitations'],
    async live(who, befall) {
      const places = asked.get(who) ?? []
      asked.set(who, places)
      // The number of places so far picks the next name, so the three names last for three dates
      // per phone.
      const other = await local.person(OTHERS[places.length]!)
      const place = `Bench ${places.length + 1} of ${who.owner}`
      // Put in front because `holds` compares the order too: after two dates it expects Bench 2,
      // then Bench 1.
      places.unshift(place)
      const write = async () => {
        await who.open(`/#/explorer/${other.profile_secure_id}`)
        await who.button('Ask on a date').click()
        await who.page.getByLabel('Date and time').fill('2035-06-02T19:30')
        await who.page.getByLabel('Place').fill(place)
      }
      await write()
      const { page } = who
      await befall(() => who.button('Send Invitation').click())
      if (who.page !== page) {
        if ((await sentBy(who)).includes(place)) return
        await write()
      }
      const sheet = who.page.getByRole('dialog', { name: /^Ask .* on a Date$/ })
      // What was written stays, until it has gone out or the backend says that it had.
      await who.insist(
        () => who.button('Send Invitation').click(),
        async () =>
          (await sheet.count()) === 0 || (await who.page.getByText('already have a pending').count()) > 0,
      )
    },
    async holds() {
      for (const [who, places] of asked)
        await expect.poll(() => sentBy(who), `where ${who.owner} wants to meet`).toEqual(places)
    },
  }
}

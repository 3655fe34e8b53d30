/*
 * Plans and checks the hosting of parties on several phones. Each run of `live` fills in the
 * editor, hands the press on "Create Party" to `befall` and then insists until the backend lists
 * the party with media. The titles go into `planned` before anything is sent, and `holds` later
 * compares that plan with what the backend lists per phone.
 */
import type { MyPartiesReply } from '#core/records/parties.ts'
import { expect } from '../kit/fixtures.ts'
import { place } from '../kit/page-state.ts'
import { photo } from '../kit/photo.ts'
import type { Phone } from './kit/phone.ts'
import type { NewStep } from './kit/step.ts'

const EDITOR = '#/create-party'

/** Whoever hosts a party hosts one, as it was written, with its photo. */
export const parties: NewStep = () => {
  const planned = new Map<Phone, string[]>()
  const hostedBy = async ({ page }: Phone) => {
    const { hosted_parties = [] } = await page.evaluate(() =>
      window.ApiUtils!.get<MyPartiesReply>('/api/party/my-parties'),
    )
    // Parties with other titles are left out, so the comparison in `holds` sees just the ones
    // written here.
    return hosted_parties.filter(({ party_title }) => party_title.startsWith('Night '))
  }
  return {
    asks: ['POST', '/api/party/create'],
    async live(who, befall) {
      const nights = planned.get(who) ?? []
      planned.set(who, nights)
      const title = `Night ${nights.length + 1} of ${who.owner}`
      nights.push(title)
      const write = async () => {
        await who.open(`/${EDITOR}`)
        const { page } = who
        await page.getByLabel('Party Title').fill(title)
        await page.getByLabel('Description').fill('Written once.')
        // The title is pushed before this runs, so the first night falls on 2035-06-01 and the
        // second on 2035-06-02.
        await page.getByLabel('Party date and time').fill(`2035-06-0${nights.length}T21:00`)
        await page.getByLabel('Address', { exact: true }).fill('Front Street')
        await page.getByRole('button', { name: /^Harbour Light Books/ }).click()
        await page.getByLabel('Party Type').selectOption('other')
        for (const [name, value] of Object.entries({ 'Max Guests': '9', 'Min Age': '18', 'Max Age': '99' }))
          await page.getByLabel(name).fill(value)
        await page.locator('input[type=file]').setInputFiles(await photo(page))
      }
      // Copied before the trouble starts, so that a sign-out during `befall` shows as a higher
      // number afterwards.
      const { signOuts } = who
      await write()
      await befall(() => who.button('Create Party').click())
      // Whoever signs out leaves nothing on a phone that others use, and has to write it again.
      if (who.signOuts > signOuts) await write()

      const mine = async () => (await hostedBy(who)).find(({ party_title }) => party_title === title)
      await who.insist(
        async () => {
          const party = await mine()
          if (!party) {
            if (place(who.page) !== EDITOR) await who.open(`/${EDITOR}`)
            // Pressing again is right only if the draft is still there; an empty form would fail
            // here instead of being sent.
            await expect(who.page.getByLabel('Party Title')).toHaveValue(title)
            return who.button('Create Party').click()
          }
          // The editor finds out that the party is there; its page sends what still waits.
          for (const address of [EDITOR, `#/party/${party.party_id}`]) {
            await who.open(`/${address}`)
            await who.page.getByRole('heading', { level: 1, name: /Party|Night/ }).waitFor()
          }
          await who.button('Send again').click()
        },
        async () => !!(await mine())?.media?.length,
      )
    },
    async holds() {
      for (const [who, nights] of planned)
        await expect
          .poll(
            async () => (await hostedBy(who)).map(party => [party.party_title, party.media?.length]),
            `what ${who.owner} hosts`,
          )
          .toEqual(nights.map(title => [title, 1]))
    },
  }
}

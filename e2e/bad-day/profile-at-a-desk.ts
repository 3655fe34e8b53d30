/*
 * Changes the career on the site's profile page and checks that the backend and the page agree on
 * the last text. `live` notes the text in `written` before saving, so `holds` expects it even if
 * the save met trouble.
 */
import type { OwnProfile } from '#core/records/profile.ts'
import { expect } from '../kit/fixtures.ts'
import type { Phone } from './kit/phone.ts'
import type { NewStep } from './kit/step.ts'

/** What somebody last wrote about themselves on the site is what others read. */
export const profileAtADesk: NewStep = ({ local }) => {
  const written = new Map<Phone, string>()
  const has = async ({ owner }: Phone) =>
    (await local.patch<{ profile: OwnProfile }>(`/local/people/${owner}`, {})).profile.career
  // One count for all phones makes each text new: an older "Pilot 1" can't pass for "Pilot 2".
  let count = 0
  return {
    asks: ['PUT', '/api/profile/me'],
    async live(who, befall) {
      const text = `Pilot ${++count}`
      written.set(who, text)
      const save = () => who.button('Save Changes').click()
      const write = async () => {
        await who.open('/profile/')
        await who.page.getByLabel('Career').fill(text)
      }
      await write()
      const { page } = who
      await befall(save)
      // A new page has lost what was typed. If the save got through there is nothing left to do,
      // otherwise the field is filled again.
      if (who.page !== page) {
        if ((await has(who)) === text) return
        await write()
      }
      await who.insist(save, async () => (await has(who)) === text)
    },
    async holds() {
      for (const [who, text] of written) {
        expect(await has(who), `what ${who.owner} is`).toBe(text)
        await who.open('/profile/')
        await expect(who.page.getByLabel('Career')).toHaveValue(text)
      }
    },
  }
}

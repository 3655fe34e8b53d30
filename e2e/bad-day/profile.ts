/*
 * Edits the "About Me" text in the app's profile dialog, saves it through `befall` and compares
 * the backend's bio with the last text noted per phone. `written` and `count` are shared by all
 * runs of the step.
 */
import type { OwnProfile } from '#core/records/profile.ts'
import { expect } from '../kit/fixtures.ts'
import type { Phone } from './kit/phone.ts'
import type { NewStep } from './kit/step.ts'

/** What somebody last wrote about themselves is what others read. */
export const profile: NewStep = ({ local }) => {
  const written = new Map<Phone, string>()
  const has = async ({ owner }: Phone) =>
    (await local.patch<{ profile: OwnProfile }>(`/local/people/${owner}`, {})).profile.bio
  let count = 0
  return {
    asks: ['PUT', '/api/profile/me'],
    async live(who, befall) {
      const text = `${who.owner} in ${++count} words`
      written.set(who, text)
      // Looked up anew at each call, because `who.page` may be another page after `befall`.
      const editor = () => who.page.getByRole('dialog', { name: 'Edit Profile' })
      const write = async () => {
        await who.open('/#/profile')
        await who.button('Edit').click()
        await editor().getByLabel('About Me').fill(text)
      }
      await write()
      const { page } = who
      await befall(() => who.button('Save Changes').click())
      // The dialog went with the old page, so a text that hasn't arrived must be typed again
      // before anything can be saved.
      if (who.page !== page) {
        if ((await has(who)) === text) return
        await write()
      }
      await who.insist(
        () => who.button('Save Changes').click(),
        async () => (await editor().count()) === 0,
      )
      await expect(who.page.getByText(text)).toBeVisible()
    },
    async holds() {
      for (const [who, text] of written) expect(await has(who), `what ${who.owner} says`).toBe(text)
    },
  }
}

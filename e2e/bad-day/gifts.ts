/*
 * Counts the flowers between two people at the backend and checks that the number grows by one per
 * gift, whoever gave it. `live` raises the expected count and the giver's spending once, before
 * the press that a fault may hit, so further presses change neither.
 */
import { expect } from '../kit/fixtures.ts'
import type { NewStep } from './kit/step.ts'

const PRICE = 100

/** A gift arrives and is paid once, however often somebody has to press for it. */
export const gifts: NewStep = ({ local, ana }) => {
  let given = 0
  const flowers = async () =>
    (await local.get<string[]>('/local/messages?of=ana&with=ben')).filter(text => text === '🌸 Flower').length
  // Asked for once, when the day begins: with 2 flowers there already and 1 given, `all` expects
  // 3.
  const before = flowers()
  const all = async () => (await before) + given

  return {
    asks: ['POST', '/api/gifts/send'],
    async live(who, befall) {
      const other = await local.person(who === ana ? 'ben' : 'ana')
      const choose = async () => {
        await who.open(`/#/gifts?to=${other.profile_secure_id}`)
        await who.button('Send Flower now').click()
        await expect(who.page.getByText(/Sending to/)).toBeVisible()
      }
      // The first count must be in before a flower goes out, or it would include that flower.
      await before
      await choose()
      given++
      who.spent += PRICE
      const { page } = who
      await befall(() => who.button('Send Flower · $1.00').click())
      if (who.page !== page) {
        // Whoever had to start the app anew looks whether it has arrived.
        if ((await flowers()) === (await all())) return who.later()
        await choose()
      }
      const sheet = who.page.getByRole('dialog', { name: 'Send Flower' })
      await who.insist(
        () => who.button('Send Flower · $1.00').click(),
        async () => (await sheet.count()) === 0,
      )
    },
    async holds() {
      expect(await flowers(), 'flowers that arrived').toBe(await all())
    },
  }
}

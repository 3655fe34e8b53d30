/*
 * Sends roses to one person and counts how many the backend accepted from each giver. `given`
 * holds the number expected per phone; `live` raises it once per rose, however often the button is
 * pressed, and `holds` compares it with the request log.
 */
import type { RoseSendRequest } from '#core/records/roses.ts'
import { expect } from '../kit/fixtures.ts'
import { Desk } from './kit/desk.ts'
import type { Phone } from './kit/phone.ts'
import type { NewStep } from './kit/step.ts'

const ROSES = '/api/roses'
/** Coins, for one. */
const PRICE = 10

/** A rose arrives and is paid once, from a phone as from a desk. */
export const roses: NewStep = ({ local }) => {
  const given = new Map<Phone, number>()
  const arrived = async ({ owner }: Phone) => {
    const { user_id } = await local.person(owner)
    const asked = await local.asked<RoseSendRequest>(ROSES, 'POST')
    // Requests that failed stay in the log but don't count; two accepted ones for a single rose
    // would.
    return asked.filter(({ status, ...request }) => status === 200 && request.user_id === user_id).length
  }
  return {
    asks: ['POST', ROSES],
    async live(who, befall) {
      const { profile_secure_id } = await local.person('cleo')
      const send = () => who.button(/^Send .*\(10 coins\)$/)
      const choose = async () => {
        await who.open(`${who instanceof Desk ? '/profile' : '/#/explorer'}/${profile_secure_id}`)
        await who.button(/Send a Rose$/).click()
        await expect(send()).toBeVisible()
      }
      await choose()
      const all = (given.get(who) ?? 0) + 1
      given.set(who, all)
      who.spent += PRICE
      const { page } = who
      await befall(() => send().click())
      if (who.page !== page) {
        // The number tells whether this rose arrived: for somebody's second, 1 means that it must
        // be chosen again and 2 that it is there.
        if ((await arrived(who)) === all) return who.later()
        await choose()
      }
      // Made after the page may have been replaced, since a locator stays with the page it came
      // from.
      const sheet = who.page.getByRole('dialog', { name: 'Send a Rose' })
      await who.insist(
        () => send().click(),
        async () => (await sheet.count()) === 0,
      )
    },
    async holds() {
      for (const [who, all] of given) expect(await arrived(who), `roses that ${who.owner} gave`).toBe(all)
    },
  }
}

import type { Phone } from './kit/phone.ts'
import type { Asked, NewStep } from './kit/step.ts'

/** "Karaoke for Shy People", which asks for a coffee. */
const PARTY = 8
const PRICE = 300
const JOINING: Asked = ['POST', '/api/party/join-request']

/** Whoever wants to come asks once and pays once; whoever leaves gets their gift back. */
export const partyGuests: NewStep = ({ random }) => {
  const guests = new Set<Phone>()
  return {
    asks: ['POST', '/api/party/pay-entry-gift'],
    async live(who, befall) {
      const open = () => who.open(`/#/party/${PARTY}`)
      await open()
      if (guests.has(who)) {
        await who.page.evaluate(id => window.ApiUtils!.post(`/api/party/leave/${id}`), PARTY)
        who.spent -= PRICE
        await open()
      }
      guests.add(who)
      who.spent += PRICE
      const press = (name: string) => who.button(name).click()
      const [join, pay] = ['Join Party', `Pay Entry Gift · $${(PRICE / 100).toFixed(2)}`] as const
      const isPaying = random.below(2) > 0
      if (isPaying) await press(join)
      const { page } = who
      await (isPaying ? befall(() => press(pay)) : befall(() => press(join), JOINING))
      if (who.page !== page) await open()
      await who.insist(
        async () => press((await who.button(join).count()) ? join : pay),
        async () => (await who.page.getByText('Request Pending').count()) > 0,
      )
    },
    // The wallets tell.
    async holds() {},
  }
}

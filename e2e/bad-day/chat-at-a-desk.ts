import { expect } from '../kit/fixtures.ts'
import type { NewStep } from './kit/step.ts'

/** What two people write to each other on the site arrives once, whatever becomes of the page that it was written on. */
export const chatAtADesk: NewStep = ({ local, ana, ben }) => {
  const written: Record<string, string[]> = { ana: [], ben: [] }
  const addressOf = async (other: string) =>
    `/messages/?with=${(await local.person(other)).profile_secure_id}`
  return {
    asks: ['POST', '/api/messages/send'],
    async live(who, befall) {
      const address = await addressOf(who === ana ? 'ben' : 'ana')
      await who.open(address)
      const mine = written[who.owner]!
      const text = `${who.owner} sits down for line ${mine.length + 1}`
      mine.push(text)
      const field = () => who.page.getByRole('textbox', { name: 'Message', exact: true })
      const { signOuts } = who
      const { page } = who
      await field().fill(text)
      await befall(() => field().press('Enter'))
      if (who.page !== page) await who.open(address)
      const message = who.page.locator('[data-row]', { hasText: text })
      // Whoever signs out leaves nothing at a computer that others use, and has to write it again.
      if (who.signOuts > signOuts) {
        await expect(field()).toBeVisible()
        await expect(message).toHaveCount(0)
        await field().fill(text)
        await field().press('Enter')
      }
      await who.insist(
        async () => {
          // Refused, it comes back into the field.
          if (await message.count()) await message.getByText('Tap to retry').click()
          if (await field().inputValue()) await field().press('Enter')
        },
        async () => (await message.getByRole('img', { name: /^(Sent|Delivered|Read)$/ }).count()) > 0,
      )
    },
    async holds() {
      for (const who of [ana, ben]) {
        await who.open(await addressOf(who === ana ? 'ben' : 'ana'))
        const mine = written[who.owner]!
        const arrived = async () =>
          (await local.get<string[]>('/local/messages?of=ana&with=ben')).filter(text =>
            text?.startsWith(`${who.owner} sits`),
          )
        await expect.poll(arrived, `what ${who.owner} wrote`).toEqual(mine)
        for (const text of mine)
          await expect(who.page.locator('[data-row]', { hasText: text })).toHaveCount(1)
      }
    },
  }
}

/*
 * Keeps a list for each of two writers of the texts that the backend should hold, and compares it
 * with what the backend returns. `live` adds one numbered text, presses Enter through `befall`,
 * then polls the backend if the page was replaced, or else retries on the screen until the message
 * bears a receipt. `holds` compares both lists once more and looks for a single row per text.
 */
import { expect } from '../kit/fixtures.ts'
import type { NewStep } from './kit/step.ts'

/** What two people write to each other arrives once and in order. */
export const chat: NewStep = ({ local, ana, ben }) => {
  const written: Record<string, string[]> = { ana: [], ben: [] }
  const addressOf = async (other: string) => {
    const { user_id, profile_secure_id } = await local.person(other)
    return `/#/chat/${user_id}/${profile_secure_id}?existing=1`
  }
  type Writer = typeof ana
  // The list must match in length and order, so a text that arrives twice or out of turn fails as
  // surely as a lost one.
  const arrives = (who: Writer) =>
    expect
      .poll(
        async () =>
          (await local.get<string[]>('/local/messages?of=ana&with=ben')).filter(text =>
            text?.startsWith(`${who.owner} thinks`),
          ),
        `what ${who.owner} wrote`,
      )
      .toEqual(written[who.owner])
  return {
    asks: ['POST', '/api/messages/send'],
    async live(who, befall) {
      await who.open(await addressOf(who === ana ? 'ben' : 'ana'))
      const mine = written[who.owner]!
      // The number follows the list: a text taken back by `pop` frees its number, so after two
      // kept texts the next is again thing 3.
      const text = `${who.owner} thinks of thing ${mine.length + 1}`
      mine.push(text)
      const field = who.page.getByRole('textbox', { name: 'Message' })
      await field.fill(text)
      // Read before the deed, as `befall` may sign the owner out or put another page in place.
      const { page, signOuts } = who
      await befall(() => field.press('Enter'))
      // Whoever signs out by hand takes along what hadn't gone out.
      if (who.signOuts > signOuts) mine.pop()
      // Otherwise it goes out once its writer is back, on whichever screen.
      if (who.page !== page) return arrives(who)
      const message = page.locator('[data-row]', { hasText: text })
      await who.insist(
        () => message.getByText('Tap to retry').click(),
        async () => (await message.getByRole('img', { name: /^(Sent|Delivered|Read)$/ }).count()) > 0,
      )
    },
    async holds() {
      for (const who of [ana, ben]) {
        await who.open(await addressOf(who === ana ? 'ben' : 'ana'))
        const mine = written[who.owner]!
        await arrives(who)
        for (const text of mine)
          await expect(who.page.locator('[data-row]', { hasText: text })).toHaveCount(1)
      }
    },
  }
}

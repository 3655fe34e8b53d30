/*
 * Lets one person challenge the other to a game from a chat, on a phone or at a desk, while a
 * fault befalls the request. Each turn notes the game it wants in sent, and in the evening the
 * backend's list of invites must match those notes exactly.
 */
import type { GameInviteRow } from '#core/records/games.ts'
import { expect } from '../kit/fixtures.ts'
import { Desk } from './kit/desk.ts'
import type { Phone } from './kit/phone.ts'
import type { NewStep } from './kit/step.ts'

/** Each has games of their own: whoever was challenged to one would take that up. */
const GAMES = { ana: ['Tap Duel', 'Air Hockey'], ben: ['Tap Race', 'Mirror Match'] }
const INVITES = '/api/games/findme/invite'

/** Whoever is challenged in a chat is challenged once. */
export const challenges: NewStep = ({ local, ana }) => {
  const sent = new Map<Phone, string[]>()
  const gamesOf = (who: Phone) => GAMES[who === ana ? 'ana' : 'ben']
  const sentBy = async (who: Phone) => {
    const read = (path: string) => window.ApiUtils!.get<{ invites: GameInviteRow[] }>(path)
    const { invites } = await who.page.evaluate(read, `${INVITES}s/sent`)
    return invites.map(({ game_label }) => game_label!).filter(game => gamesOf(who).includes(game))
  }
  return {
    asks: ['POST', INVITES],
    async live(who, befall) {
      const all = sent.get(who) ?? []
      sent.set(who, all)
      // Two games are enough: the day holds this step twice, even if both turns fall to one
      // person.
      const game = gamesOf(who)[all.length]!
      // Noted before the press, so a challenge whose answer gets lost still counts in the evening.
      all.push(game)
      const { user_id, profile_secure_id: id } = await local.person(who === ana ? 'ben' : 'ana')
      const choose = async () => {
        const isAtADesk = who instanceof Desk
        await who.open(isAtADesk ? `/messages/?with=${id}` : `/#/chat/${user_id}/${id}?existing=1`)
        await who.button(isAtADesk ? 'Attach' : 'Open actions').click()
        const entry = 'Challenge to a game'
        await who.page.getByRole(isAtADesk ? 'menuitem' : 'button', { name: entry }).click()
      }
      const picker = () => who.page.getByRole('dialog', { name: /^Challenge / })
      const press = async () => {
        // An error left by an earlier press covers the picker and has to be closed first.
        const refusal = who.page.getByRole('dialog', { name: 'Error' })
        if (await refusal.count()) await refusal.getByRole('button').last().click()
        await picker().getByRole('button', { name: game }).click()
      }
      await choose()
      const { page } = who
      await befall(press)
      // A new page means the picker is gone. If the challenge arrived all the same, a second one
      // would be a duplicate; if not, the way to the picker starts over.
      if (who.page !== page) {
        if ((await sentBy(who)).includes(game)) return
        await choose()
      }
      await who.insist(press, async () => (await picker().count()) === 0)
    },
    async holds() {
      // Compared as sorted lists and not as sets, so a game sent twice fails.
      for (const [who, all] of sent)
        await expect
          .poll(async () => (await sentBy(who)).sort(), `what ${who.owner} wants to play`)
          .toEqual([...all].sort())
    },
  }
}

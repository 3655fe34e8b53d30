/*
 * Decides about one person per turn on the site's explorer and remembers the decision by the
 * person's id. Before deciding, `live` checks that earlier decisions still show in the list just
 * loaded. Nothing is pressed again after `befall`: the decision has to reach the backend without
 * further help, and `holds` polls until it has.
 */
import type { DiscoverySearchResult, DiscoveryUserCard } from '#core/records/discovery.ts'
import { expect } from '../kit/fixtures.ts'
import type { NewStep } from './kit/step.ts'
import { decisionsOf, INTERACTION } from './likes.ts'

const LIKED = ['aria-pressed', 'true'] as const

/** On the site, too, whatever somebody decides reaches the backend, and those passed on stay away. */
export const likesAtADesk: NewStep = ({ local, random }) => {
  const decided: Record<string, Record<string, string>> = { ana: {}, ben: {} }
  return {
    asks: ['POST', INTERACTION],
    async live(who, befall) {
      const mine = decided[who.owner]!
      // Starts listening before the page opens, as the reply could otherwise pass unnoticed.
      const found = who.page.waitForResponse(reply => new URL(reply.url()).pathname === '/api/search/')
      await who.open('/explorer/')
      const { users }: DiscoverySearchResult = await (await found).json()
      const cardOf = ({ nickname, age }: DiscoveryUserCard) =>
        who.page.getByRole('article', { name: `${nickname}, ${age}`, exact: true })
      // Whether or not the backend has heard of it.
      for (const user of users!.filter(({ profile_secure_id }) => mine[profile_secure_id!])) {
        // A card that was passed on must be gone, even if the search still returns its person, and
        // a liked one must show its button pressed.
        if (mine[user.profile_secure_id!] === 'dislike') await expect(cardOf(user)).toHaveCount(0)
        else await expect(cardOf(user).getByRole('button', { name: 'Like' })).toHaveAttribute(...LIKED)
      }
      // The first one who is liked neither according to the backend nor decided about here, so no
      // decision is overwritten.
      const person = users!.find(user => !user.has_liked && !mine[user.profile_secure_id!])!
      const card = cardOf(person)
      const isLike = random.below(2) > 0
      mine[person.profile_secure_id!] = isLike ? 'like' : 'dislike'
      await card.hover()
      // The deed ends when the page shows the decision, so a fault that closes the page strikes
      // after that.
      await befall(async () => {
        const like = card.getByRole('button', { name: 'Like', exact: true })
        if (isLike) {
          await like.click()
          await expect(like).toHaveAttribute(...LIKED)
        } else {
          await card.getByRole('button', { name: 'Pass' }).click()
          await expect(card).toHaveCount(0)
        }
      })
    },
    async holds() {
      for (const [owner, mine] of Object.entries(decided))
        await expect.poll(() => decisionsOf(owner, local), `what ${owner} decided`).toEqual(mine)
    },
  }
}

import { expect, type Local } from '../kit/fixtures.ts'
import type { NewStep } from './kit/step.ts'

export const INTERACTION = '/api/search/interaction'

/** What the backend has of somebody's decisions: the last one about each person. */
export async function decisionsOf(owner: string, local: Local) {
  const { user_id } = await local.person(owner)
  const taken = (await local.asked<Record<string, string>>(INTERACTION)).filter(
    ({ status, ...asked }) => status === 200 && asked.user_id === user_id,
  )
  return Object.fromEntries(taken.map(({ body }) => [body.target_profile_secure_id, body.interaction_type]))
}

/** Whoever decides about somebody does so once: nothing of it gets lost, and nobody comes back into the deck. */
export const likes: NewStep = ({ local, random }) => {
  const decided: Record<string, Record<string, string>> = { ana: {}, ben: {} }
  return {
    asks: ['POST', INTERACTION],
    async live(who, befall) {
      await who.open('/#/explorer')
      const card = who.page.getByRole('article')
      await expect(card).toBeVisible()
      // The card's key ends with the person's id.
      const key = await who.page.locator('[data-key]:not([inert])').getAttribute('data-key')
      const id = key!.split(',').at(-1)!
      const mine = decided[who.owner]!
      expect(mine, 'nobody comes twice').not.toHaveProperty(id)
      const isLike = random.below(2) > 0
      mine[id] = isLike ? 'like' : 'dislike'
      await befall(() => card.press(isLike ? 'ArrowRight' : 'ArrowLeft'))
    },
    async holds() {
      for (const [owner, mine] of Object.entries(decided))
        await expect.poll(() => decisionsOf(owner, local), `what ${owner} decided`).toEqual(mine)
    },
  }
}

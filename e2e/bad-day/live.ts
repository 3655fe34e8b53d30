/*
 * Takes somebody on air and off again in one turn, with the fault falling on either the beginning
 * or the end. Both halves are repeated until the screen shows the result, and for the end the
 * backend must agree that no session is left. `holds` asks the backend once more for both people.
 */
import type { LiveSession } from '#core/records/live.ts'
import { expect } from '../kit/fixtures.ts'
import type { Phone } from './kit/phone.ts'
import type { NewStep } from './kit/step.ts'

const SESSIONS = '/api/live/sessions'
const hostedBy = ({ page }: Phone) =>
  page.evaluate(path => window.ApiUtils!.get<LiveSession | null>(path), `${SESSIONS}/host/active`)

/** Whoever goes live is on air once, and no longer than they want. */
export const live: NewStep = ({ ana, ben, random }) => ({
  asks: ['POST', SESSIONS],
  async live(who, befall) {
    const press = (name: string | RegExp) => who.page.getByRole('button', { name }).click()
    const stage = () => who.page.getByPlaceholder('Reply as host')
    const choose = async () => {
      await who.open('/#/live')
      await press(/^Go Live Start/)
      await press(/Solo Just you/)
      await press('Next')
      await press(/^My matches/)
      await press('Review →')
      await press(/^Camera/)
      await press(/^Microphone/)
    }
    await choose()
    // One half goes through `befall`, the other is done plainly, so a single fault strikes per
    // turn.
    const isBegin = random.below(2) > 0
    const begin = () => press('Go Live!')
    let { page } = who
    if (isBegin) await befall(begin)
    else await begin()
    // Whoever is on air finds themselves there again.
    if (who.page !== page) await who.open('/#/live')
    // If the button can't be pressed, the choices are made again from the start, and the next try
    // presses it.
    await who.insist(
      () => begin().catch(choose),
      async () => (await stage().count()) > 0,
    )

    const end = async () => {
      // The first button brings up the second. After a try that stopped halfway the second is
      // there already, and the first is skipped.
      if (!(await who.button('End live').count())) await who.button('End live session').click()
      await who.button('End live').click()
    }
    // The request that ends a session carries its id in the path, so the fault can't be aimed
    // before the session exists.
    const session = await hostedBy(who)
    ;({ page } = who)
    if (isBegin) await end()
    else await befall(end, ['PATCH', `${SESSIONS}/${session!.live_session_id}/end`])
    if (who.page !== page) await who.open('/#/live')
    // After a new start, it takes a moment until they find themselves on air.
    await who.insist(end, async () => !(await stage().count()) && !(await hostedBy(who)))
  },
  async holds() {
    for (const who of [ana, ben]) expect(await hostedBy(who), `what ${who.owner} still hosts`).toBeNull()
  },
})

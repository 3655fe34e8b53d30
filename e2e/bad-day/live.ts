import type { LiveSession } from '#core/records/live.ts'
import { expect } from '../kit/fixtures.ts'
import type { NewStep } from './kit/step.ts'

const SESSIONS = '/api/live/sessions'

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
    const isBegin = random.below(2) > 0
    const begin = () => press('Go Live!')
    let { page } = who
    if (isBegin) await befall(begin)
    else await begin()
    // Whoever is on air finds themselves there again.
    if (who.page !== page) await who.open('/#/live')
    await who.insist(
      () => begin().catch(choose),
      async () => (await stage().count()) > 0,
    )

    const end = async () => {
      if (!(await who.button('End live').count())) await who.button('End live session').click()
      await who.button('End live').click()
    }
    const session = await who.page.evaluate(
      path => window.ApiUtils!.get<LiveSession>(path),
      `${SESSIONS}/host/active`,
    )
    ;({ page } = who)
    if (isBegin) await end()
    else await befall(end, ['PATCH', `${SESSIONS}/${session.live_session_id}/end`])
    if (who.page !== page) await who.open('/#/live')
    await who.insist(end, async () => (await stage().count()) === 0)
  },
  async holds() {
    for (const who of [ana, ben]) {
      const onAir = await who.page.evaluate(path => window.ApiUtils!.get(path), `${SESSIONS}/host/active`)
      expect(onAir, `what ${who.owner} still hosts`).toBeNull()
    }
  },
})

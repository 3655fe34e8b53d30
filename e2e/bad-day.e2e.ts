// Two people live through a bad day: answers get lost, come late or are refusals, the network goes, the app is killed.
// They go on as people do, and in the evening nothing was sent or paid twice, nothing is lost, and nobody sees what
// belongs to somebody else.
//
// Chance decides who does what when, and what goes wrong with it. The title of a run names its seed; the same day again:
//   SEED=123 npx playwright test e2e/bad-day.e2e.ts
// With FAULT='late', or another name in `bad-day/kit/faults.ts`, nothing else goes wrong all day; with STEP='parties',
// or another name in the lists below, nobody does anything else.
//
// A feature joins with a file in `bad-day/` that exports one `NewStep`, and a place in one of the lists below. Its step says
// which request the faults befall, lets somebody do the thing, and tells in the evening what must hold.
import type { GiftWallet } from '#core/records/gifts.ts'
import { challenges } from './bad-day/challenges.ts'
import { chat } from './bad-day/chat.ts'
import { chatAtADesk } from './bad-day/chat-at-a-desk.ts'
import { dates } from './bad-day/dates.ts'
import { gifts } from './bad-day/gifts.ts'
import { Desk } from './bad-day/kit/desk.ts'
import { faults } from './bad-day/kit/faults.ts'
import { Phone } from './bad-day/kit/phone.ts'
import { Random } from './bad-day/kit/random.ts'
import { likes } from './bad-day/likes.ts'
import { likesAtADesk } from './bad-day/likes-at-a-desk.ts'
import { live } from './bad-day/live.ts'
import { parties } from './bad-day/parties.ts'
import { partiesAtADesk } from './bad-day/parties-at-a-desk.ts'
import { partyGuests } from './bad-day/party-guests.ts'
import { profile } from './bad-day/profile.ts'
import { profileAtADesk } from './bad-day/profile-at-a-desk.ts'
import { roses } from './bad-day/roses.ts'
import { settings } from './bad-day/settings.ts'
import { expect, test } from './kit/fixtures.ts'

const days = [
  { people: 'two people', Device: Phone, steps: [likes, chat, gifts, dates, settings, parties] },
  { people: 'two people who go out', Device: Phone, steps: [roses, partyGuests, profile, challenges, live] },
  {
    people: 'two people at their desks',
    Device: Desk,
    steps: [likesAtADesk, chatAtADesk, roses, profileAtADesk, challenges, partiesAtADesk],
  },
].map(day => ({ ...day, steps: day.steps.filter(({ name }) => name === (process.env.STEP ?? name)) }))
const kinds = Object.keys(faults) as (keyof typeof faults)[]

// Set for the workers, too: a second try lives through the same day.
process.env.SEED ??= String(Math.floor(Math.random() * 1e6))
const { SEED } = process.env

for (const { people, Device, steps } of days.filter(({ steps }) => steps.length))
  test(`${people} live through a bad day (SEED=${SEED})`, async ({ browser, local }) => {
    // A busy machine takes longer; nothing here is measured.
    test.setTimeout(300_000)
    console.log(`a bad day: SEED=${SEED}`)
    await local.patch('/local/messages', { answers: false })
    const random = new Random(Number(SEED))
    const [ana, ben] = [await Device.of('ana', browser, local), await Device.of('ben', browser, local)]
    const balance = async ({ owner }: Phone) =>
      (await local.patch<{ wallet: GiftWallet }>(`/local/people/${owner}`, {})).wallet.balance_cents
    const balances = [await balance(ana), await balance(ben)]
    const today = steps.map(step => ({ name: step.name, ...step({ local, ana, ben, random }) }))

    const plan = [...random.shuffled(today), ...random.shuffled(today)].map(step => {
      const who = random.oneOf([ana, ben])
      const chosen = random.oneOf(kinds)
      const fault = kinds.find(kind => kind === process.env.FAULT) ?? chosen
      return { step, who, fault, title: `${who.owner}: ${step.name}, ${fault}` }
    })
    // Stands beside whatever fails.
    await test.info().attach('the day', { body: plan.map(({ title }) => title).join('\n') })
    for (const { step, who, fault, title } of plan)
      await test.step(title, () =>
        step.live(who, (deed, asks = step.asks) => faults[fault](local, who, asks, deed)),
      )

    for (const phone of [ana, ben]) await phone.startAnew()
    for (const step of today) await test.step(`in the evening: ${step.name}`, step.holds)
    expect([await balance(ana), await balance(ben)], 'what is left in the wallets').toEqual(
      [ana, ben].map(({ spent }, n) => balances[n]! - spent),
    )
    for (const { context } of [ana, ben]) await context.close()
  })

// Two people live through a bad day: answers get lost, come late or are refusals, the network goes, the app is killed.
// They go on as people do, and in the evening nothing was sent or paid twice, nothing is lost, and nobody sees what
// belongs to somebody else.
//
// Chance decides who does what when, and what goes wrong with it. The title of a run names its seed; the same day again:
//   SEED=123 npx playwright test e2e/bad-day.e2e.ts
// With FAULT='late', or another name in `bad-day/kit/faults.ts`, nothing else goes wrong all day.
//
// A feature joins with a file in `bad-day/` that exports one `NewStep`, and a place in one of the lists below. Its step says
// which request the faults befall, lets somebody do the thing, and tells in the evening what must hold.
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
import { parties } from './bad-day/parties.ts'
import { settings } from './bad-day/settings.ts'
import { test } from './kit/fixtures.ts'

const days = [
  { people: 'two people', Device: Phone, steps: [likes, chat, gifts, dates, settings, parties] },
  { people: 'two people at their desks', Device: Desk, steps: [likesAtADesk, chatAtADesk] },
]
const kinds = Object.keys(faults) as (keyof typeof faults)[]

// Set for the workers, too: a second try lives through the same day.
process.env.SEED ??= String(Math.floor(Math.random() * 1e6))
const { SEED } = process.env

for (const { people, Device, steps } of days)
  test(`${people} live through a bad day (SEED=${SEED})`, async ({ browser, local }) => {
    // A busy machine takes longer; nothing here is measured.
    test.setTimeout(300_000)
    console.log(`a bad day: SEED=${SEED}`)
    await local.patch('/local/messages', { answers: false })
    const random = new Random(Number(SEED))
    const [ana, ben] = [await Device.of('ana', browser, local), await Device.of('ben', browser, local)]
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
      await test.step(title, () => step.live(who, deed => faults[fault](local, who, step.asks, deed)))

    for (const phone of [ana, ben]) await phone.startAnew()
    for (const step of today) await test.step(`in the evening: ${step.name}`, step.holds)
    for (const { context } of [ana, ben]) await context.close()
  })

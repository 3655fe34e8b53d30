import type { Page } from '@playwright/test'
import { table } from '#app/boot/route-table.ts'
import { calmOf } from '#build/calm.ts'
import { pageEntries } from '#build/entries.ts'
import { barriers } from './kit/barriers.ts'
import { expect, test, troubles } from './kit/fixtures.ts'

// Every address of the site and every route of the app is opened here: a new one joins by its declaration.

test.use({ threePorts: true })

/** What is meant, by name. */
const MEANT = [
  // A visitor has no session that could be restored.
  /401 .*\/api\/auth\/restore-session/,
  /Failed to load resource.*401.*restore-session/,
  // Nobody has hosted that stream, so it has no summary.
  /404 .*\/live\/sessions\/1\b/,
]

/** Listens to a page from its start; the returned function judges what it shows once everything has come. */
function judge(page: Page) {
  const wrong = troubles(page)
  const calm = calmOf(page)
  return async () => {
    await calm()
    // The app's screens scroll by themselves.
    const wide = await page.evaluate(() =>
      [document.documentElement, ...document.querySelectorAll('.screen-layer > .view')].map(
        ({ scrollWidth, clientWidth }) => scrollWidth - clientWidth,
      ),
    )
    expect(Math.max(...wide), 'sideways scrolling').toBeLessThanOrEqual(0)
    expect(await barriers(page)).toEqual([])
    expect(wrong.filter(line => !MEANT.some(meant => meant.test(line)))).toEqual([])
  }
}

for (const { page: declared } of await pageEntries()) {
  const people = { visitor: [undefined, 'ana'], member: ['ana'], admin: ['olga'], super: ['edda'] }[
    declared.who ?? 'visitor'
  ]
  for (const person of people)
    test(`site ${declared.address} as ${person ?? 'a visitor'}`, async ({ page, context, local }) => {
      if (person) await local.signIn(context, person)
      const looksSound = judge(page)
      // Pages that lead home by themselves are looked at where they stand.
      if (declared.address !== '/home/') await page.route('**/home/', route => route.fulfill({ status: 204 }))
      // One that sets off for home while it loads never says that it has loaded.
      await page.goto(local.site + declared.address + (declared.sampleQuery ?? ''), {
        waitUntil: 'domcontentloaded',
      })
      await looksSound()
    })
}

// During a call, pages change without a load: each has to start, and start again, in a window that has seen others.
test('site pages can be swapped in', async ({ page, local }) => {
  const wrong = troubles(page)
  await page.route('**/home/', route => route.fulfill({ status: 204 }))
  await page.goto(local.site)
  for (const { page: declared, kind } of await pageEntries()) {
    if (kind !== 'pages' || (declared.who ?? 'visitor') !== 'visitor') continue
    await test.step(declared.address, async () => {
      for (const _ of [1, 2]) {
        await page.evaluate(to => window.NavigationUtils!.loadView!(to), declared.address)
        await expect(page).toHaveTitle(declared.title)
        await expect(page.getByRole('heading', { level: 1 })).toHaveCount(1)
      }
    })
  }
  expect(wrong.filter(line => !MEANT.some(meant => meant.test(line)))).toEqual([])
})

/** Values for the routes' parameters. */
const SAMPLES: Record<string, string> = {
  otherUserId: '102',
  gameId: 'lines',
  matchId: 'earlier-0',
  scheduledDateId: '1',
  partyId: '1',
  id: '1',
}
const opened = (path: string, ben: string) =>
  path.replace(/:(\w+)/g, (_, name: string) => (name === 'profileSecureId' ? ben : (SAMPLES[name] ?? '1')))

const isPublic = (row: (typeof table)[number]) => row.meta.auth === false
const groups: [name: string, person: string | undefined, rows: typeof table][] = [
  ['open screens as a visitor', undefined, table.filter(isPublic)],
  ...[0, 1, 2, 3].map((quarter): [string, string, typeof table] => [
    `screens as ana, ${quarter + 1} of 4`,
    'ana',
    table.filter(row => !isPublic(row)).filter((_, i) => i % 4 === quarter),
  ]),
]
for (const [name, person, rows] of groups)
  test(`app ${name}`, async ({ page, context, local }) => {
    test.setTimeout(90_000)
    if (person) await local.signIn(context, person)
    const { profile_secure_id: ben } = await local.person('ben')
    const looksSound = judge(page)
    await page.goto(local.app)
    await page.locator('#pre-launch').waitFor({ state: 'detached' })
    for (const row of rows)
      await test.step(row.path, async () => {
        await page.evaluate(
          path => {
            location.hash = path
          },
          opened(row.path, ben),
        )
        await looksSound()
      })
  })

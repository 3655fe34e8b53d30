/*
 * Opens the explorer as a signed-in person on a touch screen of phone size, feeds it made-up
 * people through intercepted requests, and returns rows of figures ready for a table. The requests
 * have to be intercepted before the page is opened, or the first cards would come from the
 * backend. Dragging is measured first, under a slowed processor that is set back to full speed
 * afterwards. Memory and nodes are then counted twice on that same page, so that the difference
 * shows what the deck keeps of people already passed.
 */
import type { Browser, Page } from '@playwright/test'
import type { DiscoverySearchResult, DiscoveryUserCard } from '#core/records/discovery.ts'
import { beginAs } from './begin-as.ts'
import type { OwnBackend } from './own-backend.ts'

/**
 * Passes made by key in all, the warm-up included.
 */
const PEOPLE = 500
/** By then everything that is loaded once has been. */
const WARM = 60
const SWIPES = 12
/**
 * Must stay plain CSS: locators use it here and in the other bench, and `document.querySelector`
 * uses it inside the page.
 */
export const TOP_CARD = '[data-key]:not([inert]) article'

/** How smoothly cards follow a finger on a slowed phone, and whether the deck grows with the people seen. */
export async function benchDeck(browser: Browser, backend: OwnBackend) {
  const tokens = await backend.ask('POST', '/local/session', { of: 'ana' })
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true })
  await beginAs(context, tokens)
  // Runs before the page's own scripts, so the flag is already set when they first look.
  await context.addInitScript(() => sessionStorage.setItem('explorer_location_asked', '1'))
  const page = await context.newPage()
  await manyPeople(page, backend.address, tokens.access_token)
  await page.goto(`http://app-bench.localhost:${backend.port}/#/explorer`)
  await page.locator(TOP_CARD).waitFor()
  await page.locator('#pre-launch').waitFor({ state: 'detached', timeout: 15_000 })

  const devtools = await context.newCDPSession(page)
  const frames = await measureDrag(page, devtools)
  const used = async () => {
    // Without this, the heap figure would include garbage that merely has not been collected yet.
    await devtools.send('HeapProfiler.collectGarbage')
    const { usedSize } = await devtools.send('Runtime.getHeapUsage')
    const { nodes } = await devtools.send('Memory.getDOMCounters')
    return { heap: usedSize / 2 ** 20, nodes }
  }
  await swipeBy(page, WARM)
  const before = await used()
  // 440 more after the first 60, so the second count stands at 500.
  await swipeBy(page, PEOPLE - WARM)
  const after = await used()
  await context.close()
  return [
    { deck: 'frames/s of the still screen', value: frames.still },
    { deck: 'frames/s while dragging', value: frames.rate },
    { deck: 'longest frame, ms', value: frames.longest },
    { deck: 'processor time a move, ms', value: frames.work },
    { deck: `MB of script memory after ${WARM} people`, value: Number(before.heap.toFixed(1)) },
    { deck: `MB of script memory after ${PEOPLE} people`, value: Number(after.heap.toFixed(1)) },
    { deck: `nodes after ${WARM} people`, value: before.nodes },
    { deck: `nodes after ${PEOPLE} people`, value: after.nodes },
  ]
}

/** Makes the backend's people come again and again, each time as others with photos of their own. */
async function manyPeople(page: Page, address: string, token: string) {
  // Sent from Node, so the routes set on the page below do not touch it.
  const reply = await fetch(`${address}/api/search/`, {
    method: 'POST',
    body: '{}',
    headers: { authorization: `Bearer ${token}`, 'content-type': 'application/json' },
  })
  const people: DiscoveryUserCard[] = ((await reply.json()) as DiscoverySearchResult).users!
  // The question mark is part of the pattern: only searches with a query are answered here, and
  // the interaction address is left to its own route.
  await page.route(/\/api\/search\/\?/, async route => {
    // Without an offset `get` gives null, which becomes 0: the first page.
    const offset = Number(new URL(route.request().url()).searchParams.get('offset'))
    const users = Array.from({ length: 21 }, (_, index) => {
      const number = offset + index
      const user = people[number % people.length]!
      // Puts the running number before the photo's own: for number 45, `2-card` becomes
      // `452-card`. Each card thus asks for addresses not seen before, and pictures cannot be
      // reused from earlier ones.
      const again = (photo: string) => photo.replace(/(\d+)-card/, `${number}$1-card`)
      const photos = (user.photos as string[]).map(again)
      return { ...user, profile_secure_id: `${user.profile_secure_id}-${number}`, photos, photo_urls: photos }
    })
    // Twice the passes, so the total never tells the deck that it is near its end.
    await route.fulfill({ json: { users, total_count: PEOPLE * 2 } })
  })
  // People send photos; the drawn portraits would cost the time of drawing them.
  const draft = await page.context().newPage()
  await draft.setViewportSize({ width: 600, height: 800 })
  const shots: Buffer[] = []
  // The draft is a page of its own, so the routes on the measured page do not apply and the real
  // portraits get drawn.
  for (const user of people.slice(0, 8)) {
    await draft.goto(`${address}${user.photos![0]}`)
    shots.push(await draft.screenshot({ type: 'jpeg' }))
  }
  await draft.close()
  let served = 0
  // Hands out the pictures in turn: with eight of them, the ninth request gets the first again.
  await page.route('**/photos/**/*-card.svg', route =>
    route.fulfill({ body: shots[served++ % shots.length]!, contentType: 'image/jpeg' }),
  )
  await page.route('**/api/search/interaction', route => route.fulfill({ json: { status: 'passed' } }))
}

type Devtools = Awaited<ReturnType<ReturnType<Page['context']>['newCDPSession']>>

/** A busy machine draws fewer frames: the still screen tells how many there could be. Processor time is its own. */
async function measureDrag(page: Page, devtools: Devtools) {
  // With thread ticks, durations count the time the thread really ran, not the time it waited for
  // a processor.
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  // As text: a function with a name inside would ask for a helper that the page lacks.
  await page.evaluate(`
    window.benchFrames = []
    requestAnimationFrame(function note(now) {
      benchFrames.push(now)
      requestAnimationFrame(note)
    })`)
  const worked = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics')
    return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value
  }
  const takeFrames = async () => {
    // Emptying the list as it is read makes each call cover only the frames since the one before.
    const times = await page.evaluate<number[]>('benchFrames.splice(0)')
    // Times 0, 16 and 33 give lengths 16 and 17: a rate of 2000 / 33, rounded to 61, and a longest
    // frame of 17. At least two frames are needed.
    const lengths = times.slice(1).map((time, index) => time - times[index]!)
    const rate = Math.round((1000 * lengths.length) / (times.at(-1)! - times[0]!))
    return { rate, longest: Math.round(Math.max(...lengths)) }
  }
  // The end of a touch carries no points, hence the empty list when x is left out.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: x === undefined ? [] : [{ x, y: 360 }] })

  await page.waitForTimeout(2000)
  const { rate: still } = await takeFrames()
  let work = 0
  let moves = 0
  for (let swipe = 0; swipe < SWIPES; swipe++) {
    const sign = swipe % 2 ? 1 : -1
    await touch('touchStart', 195)
    const before = await worked()
    // 35 moves a swipe, from 195 to 25 or 365, which stays within the 390 of the screen.
    for (let way = 0; way <= 170; way += 5, moves++) await touch('touchMove', 195 + sign * way)
    work += (await worked()) - before
    await touch('touchEnd')
    // These pauses count in the frame figures, but not in the processor time, which is read around
    // the moves alone.
    await page.waitForTimeout(350)
  }
  const drag = await takeFrames()
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  return { ...drag, still, work: Number((work / moves).toFixed(1)) }
}

/** Passes on so many people, each as soon as the card can be thrown. */
const swipeBy = (page: Page, count: number) =>
  page.evaluate(
    async ([top, count]) => {
      // A thrown card may still match for a while; remembering it keeps one card from being
      // counted twice.
      let last: Element | null = null
      for (let thrown = 0; thrown < count; ) {
        const card = document.querySelector(top)
        if (card && card !== last) {
          card.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowLeft', bubbles: true }))
          last = card
          thrown++
        }
        await new Promise(resolve => setTimeout(resolve, 20))
      }
    },
    [TOP_CARD, count] as const,
  )

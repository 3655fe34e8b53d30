/*
 * Measures the chat in a real browser against a backend of its own. One part times opening and
 * scrolling a long conversation on a slowed processor; the other crashes pages right after sending
 * and compares what was written with what the backend holds. Both sign in through a prepared
 * browser context, switch off automatic answers so that these don't disturb the counts, and return
 * rows of a label and a value.
 */
import type { Browser, BrowserContext } from '@playwright/test'
import { beginAs } from './begin-as.ts'
import type { OwnBackend } from './own-backend.ts'

const MESSAGES = 1000
const OPENINGS = 50
/**
 * Shared out evenly among the pairs, so it has to stay divisible by their number: four pairs get
 * 250 each.
 */
const KILLS = 1000
/** Milliseconds within which the app ends after a message was sent: before, while and after the answer comes. */
const KILLED_WITHIN = 60
const LAST = 'I know a baker'

interface Person {
  nickname: string
  user_id: number
  profile_secure_id: string
}
/**
 * The nickname must belong to somebody in the backend's list, or this throws.
 */
async function chatOf(backend: OwnBackend, nickname: string) {
  const people: Person[] = await backend.ask('GET', '/local/people')
  const { user_id, profile_secure_id } = people.find(person => person.nickname === nickname)!
  return `#/chat/${user_id}/${profile_secure_id}?existing=1`
}
async function contextOf(browser: Browser, backend: OwnBackend, who: string) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true })
  await beginAs(context, await backend.ask('POST', '/local/session', { of: who }))
  // The launch splash goes as soon as a screen stands behind it.
  await context.addInitScript(`addEventListener('lu:splash-overlay-painted', () =>
    setTimeout(() => dispatchEvent(new CustomEvent('lu:pre-launch-exit'))))`)
  return context
}

/** How quickly a chat of many messages opens on a slowed phone, and how smoothly it scrolls there. */
export async function benchThread(browser: Browser, backend: OwnBackend) {
  await backend.ask('PATCH', '/local/messages', { answers: false })
  await backend.ask('POST', '/local/talk', { between: ['ana', 'ben'], count: MESSAGES })
  const context = await contextOf(browser, backend, 'ana')
  const page = await context.newPage()
  // The slowdown belongs to this page's session, and a rate of 1 takes it back.
  const devtools = await context.newCDPSession(page)
  const slowDown = (rate: number) => devtools.send('Emulation.setCPUThrottlingRate', { rate })
  const address = `http://app-bench.localhost:${backend.port}/`
  const chat = await chatOf(backend, 'ben')
  // Starting at the inbox gives `history.back()` a place to return to below.
  await page.goto(`${address}#/inbox`)
  await page.locator('#pre-launch').waitFor({ state: 'detached' })
  await page.goto(address + chat)
  await page.getByText(LAST).waitFor()

  // A busy machine draws fewer frames: a still screen tells how many there could be.
  const frames = (during: string) =>
    page.evaluate<[rate: number, longest: number]>(`(async () => {
      const times = []
      let isOver = false
      requestAnimationFrame(function note(now) {
        times.push(now)
        if (!isOver) requestAnimationFrame(note)
      })
      const list = document.querySelector('main .scroller')
      ${during}
      isOver = true
      const lengths = times.slice(1).map((time, index) => time - times[index])
      return [Math.round((1000 * lengths.length) / (times.at(-1) - times[0])), Math.round(Math.max(...lengths))]
    })()`)
  await slowDown(4)
  const [still] = await frames('await new Promise(resolve => setTimeout(resolve, 2000))')
  // Two screens a second, until the conversation begins.
  const [rate, longest] = await frames(`
    for (let moved = 0; moved < 12000; moved += 28) {
      list.scrollTop -= 28
      await new Promise(requestAnimationFrame)
    }`)
  await slowDown(1)
  // Scroll positions here run from zero at the newest message down into the negative. Jumping to
  // the far end every 30 ms loads older messages until the first line of the conversation appears,
  // so that the openings below are timed with all of it loaded once.
  const loadAll = `(async () => {
    const list = document.querySelector('main .scroller')
    while (!list.textContent.includes('You matched on')) {
      list.scrollTop = -list.scrollHeight
      await new Promise(resolve => setTimeout(resolve, 30))
    }
  })()`
  await page.evaluate(loadAll)

  const openings: number[] = []
  for (let opening = 0; opening < OPENINGS; opening++) {
    await page.evaluate('history.back()')
    // The old list has to be gone, or the timing loop would find its text at once and report
    // almost nothing.
    await page.locator('main .scroller').waitFor({ state: 'detached' })
    // Going back and settling happen at full speed; only the opening itself is slowed.
    await page.waitForTimeout(500)
    await slowDown(4)
    // The clock runs inside the page, so the way between this script and the browser is not
    // counted. The loop looks once per frame until the last message is in the list.
    openings.push(
      await page.evaluate<number>(`(async () => {
        const start = performance.now()
        location.hash = ${JSON.stringify(chat)}
        while (!document.querySelector('main .scroller')?.textContent.includes(${JSON.stringify(LAST)}))
          await new Promise(requestAnimationFrame)
        return performance.now() - start
      })()`),
    )
    await slowDown(1)
    await page.waitForTimeout(300)
  }
  await context.close()
  openings.sort((a, b) => a - b)
  // Takes a place in the sorted times, rounded down: of 50, a half gives index 24 and 1 gives
  // index 49, the slowest.
  const at = (part: number) => Math.round(openings[Math.floor(part * (openings.length - 1))]!)
  return [
    { chat: 'frames/s of the still screen', value: still },
    { chat: 'frames/s while scrolling up', value: rate },
    { chat: 'longest frame, ms', value: longest },
    { chat: `opening ${MESSAGES} messages, ms: median`, value: at(0.5) },
    { chat: `the slowest of ${OPENINGS}, ms`, value: at(1) },
  ]
}

/** Ends the app again and again right after something was sent, and counts what the other side lacks or has twice. */
export async function benchKills(browser: Browser, backend: OwnBackend) {
  await backend.ask('PATCH', '/local/messages', { answers: false })
  const pairs = [
    ['ana', 'ben'],
    ['ben', 'cleo'],
    ['cleo', 'mia'],
    ['mia', 'ana'],
  ] as const
  // The pairs run at the same time, each with a context of its own. Everybody sends in one pair
  // and receives in another, and with two texts per end of the app 2000 messages are written in
  // all.
  const counts = await Promise.all(
    pairs.map(([from, to]) => killWhileSending(browser, backend, from, to, KILLS / pairs.length)),
  )
  const sum = (name: 'lost' | 'doubled' | 'disordered') =>
    counts.reduce((total, count) => total + count[name], 0)
  return [
    { chat: `messages lost in ${KILLS} ends of the app`, value: sum('lost') },
    { chat: 'messages that came twice', value: sum('doubled') },
    { chat: 'messages out of order', value: sum('disordered') },
  ]
}

/**
 * Writes two messages, crashes the page within a random moment, and repeats this in the same
 * context, so that whatever the app stored survives from one opening to the next.
 */
async function killWhileSending(
  browser: Browser,
  backend: OwnBackend,
  from: string,
  to: string,
  times: number,
) {
  const context = await contextOf(browser, backend, from)
  const address = `http://app-${from}.localhost:${backend.port}/${await chatOf(backend, to)}`
  // In the order of sending. Name, round and letter make each text unique, as in "ana 0a" and "ana
  // 0b", so a text found twice really came twice.
  const written: string[] = []
  // The first load, in which the tokens are put in place, ends with an ordinary close and is not
  // counted.
  const field = (await openChat(context, address)).field
  await field.page().close()
  for (let time = 0; time < times; time++) {
    const { page, field } = await openChat(context, address)
    for (const text of [`${from} ${time}a`, `${from} ${time}b`]) {
      await field.fill(text)
      await field.press('Enter')
      written.push(text)
    }
    await page.waitForTimeout(Math.random() * KILLED_WITHIN)
    const devtools = await context.newCDPSession(page)
    // A crashed page may never answer this command, so it is not awaited and its failure is
    // ignored. The next line must follow without a pause, to be listening before the crash is
    // reported.
    void devtools.send('Page.crash').catch(() => {})
    await page.waitForEvent('crash')
    await page.close()
  }
  // What is left goes out with the next opening.
  const { page } = await openChat(context, address)
  // Leaves out whatever else the two have said to each other.
  const arrived = async () => {
    const all: string[] = await backend.ask('GET', `/local/messages?of=${from}&with=${to}`)
    return all.filter(text => written.includes(text))
  }
  // Waits ten seconds at most, 50 looks with 200 ms between them; what is still absent then counts
  // as lost.
  for (let look = 0; look < 50 && (await arrived()).length < written.length; look++)
    await page.waitForTimeout(200)
  const all = await arrived()
  await context.close()
  // The first place of each text, without those that never came. Had a, b and c been written and
  // b, a, a arrived, the places would be 1 and 0: one lost, one doubled, and one out of order
  // because 0 comes after 1.
  const places = written.map(text => all.indexOf(text)).filter(place => place >= 0)
  return {
    lost: written.length - places.length,
    doubled: all.length - new Set(all).size,
    disordered: places.filter((place, index) => place < (places[index - 1] ?? -1)).length,
  }
}

async function openChat(context: BrowserContext, address: string) {
  const page = await context.newPage()
  await page.goto(address)
  const field = page.getByRole('textbox', { name: 'Message' })
  // The field stands for a chat that is ready to be written in.
  await field.waitFor()
  return { page, field }
}

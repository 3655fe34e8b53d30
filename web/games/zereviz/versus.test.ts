/*
 * Tests how a match against another phone ends and how it comes back after a reload. The page's
 * modules run on its real markup, while the link, the overlay and the clock are faked. Each test
 * opens a page that has lost its first round, lets something happen and then reads the reported
 * scores or the screen.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import body from './body.html?raw'

// The real module builds its world on import; here only the light method is needed.
vi.mock('./place.ts', () => ({ place: { light() {} } }))

type Heard = Record<string, (event: object) => void>

beforeEach(() => {
  vi.useFakeTimers()
  // The modules hold state in their own variables and look up buttons on import, so each test
  // needs them fresh, after the markup is in place.
  vi.resetModules()
  sessionStorage.clear()
  document.body.innerHTML = body
  // goScreen calls animate on each change of screen, so the method has to exist.
  Element.prototype.animate = (() => {}) as never
})
afterEach(() => {
  kept = undefined
  vi.useRealTimers()
  window.MultiplayerOverlay = undefined
})

/** What a page has kept for the one after it. */
let kept: unknown

/** A page in a match whose first round it has lost. `finals` are the scores that it ended with. */
async function openPage({ losesTwice = false } = {}) {
  const hear: Heard = {}
  let over: (hasWon: boolean) => void
  const finals: number[] = []
  const link = new Proxy({} as Record<string, unknown>, {
    get: (_, name: string) => {
      if (name === 'matchId') return 'm1'
      // Stores the handler under its name without the first six characters: onPeerInput would land
      // under Input.
      if (name.startsWith('on')) return (handler: Heard[string]) => (hear[name.slice(6)] = handler)
      return () => {}
    },
  })
  window.MultiplayerOverlay = {
    isActive: () => true,
    getLink: () => link,
    getPeerProfile: () => ({ name: 'Ben' }),
    isPeerJoined: () => true,
    dress() {},
    onOver: (then: typeof over) => (over = then),
    // A copy, so that later changes in the page cannot reach what was kept.
    keep: (state: unknown) => (kept = structuredClone(state)),
    kept: () => kept,
    update() {},
    showScores() {},
    finish: (score: number) => finals.push(score),
  } as never
  // Has to come first: texts.ts reads window.ZerevizI18n as soon as it is imported.
  await import('./words/i18n.ts')
  const { beginMatch, resolveMp } = await import('./versus.ts')
  resolveMp()
  beginMatch()
  const say = (action: string, payload: object) => hear.Input!({ action, payload })
  say('round_start', { round: 1, deck: ['zoo', 'bank'], budget: 5 })
  const lost = { locId: 'zoo', correct: false, scoreSeeker: 0 }
  say('round_reveal', { round: 1, ...lost, scoreInsider: losesTwice ? 2 : 1 })
  return { hear, finals, over: over! }
}

const wait = (seconds: number) => vi.advanceTimersByTime(1000 * seconds)

test.each<[string, object, (page: Awaited<ReturnType<typeof openPage>>) => void, number[]]>([
  ['stays away: won', {}, ({ over }) => over(true), [2]],
  ['has won meanwhile: lost', {}, ({ over }) => over(false), [0]],
  ['leaves a match that they have won: lost', { losesTwice: true }, ({ over }) => over(true), [0]],
  ['has won, which got lost on its way: lost', {}, ({ hear }) => hear.Finish!({ final_score: 2 }), [0]],
  ['has given up: won', {}, ({ hear }) => hear.Finish!({ final_score: 1 }), [2]],
])('the other one %s', async (_, how, happens, expected) => {
  const page = await openPage(how)
  happens(page)
  // A minute on the faked clock lets the page's waiting run out before the score is read.
  wait(60)
  // Comparing the whole list also checks that finish was called exactly once.
  expect(page.finals).toEqual(expected)
})

test('a page that is loaded anew shows the round where it was', async () => {
  await openPage()
  // Acts as the reload: markup and modules are new, while kept and sessionStorage live on.
  document.body.innerHTML = body
  vi.resetModules()
  await import('./words/i18n.ts')
  const { beginMatch, resolveMp } = await import('./versus.ts')
  resolveMp()
  beginMatch()
  expect(document.querySelector('.table:not(.hidden)')!.id).toBe('roundResultScreen')
  expect(document.getElementById('roundVerdict')!.textContent).toBe('Round 1 — You lost')
})

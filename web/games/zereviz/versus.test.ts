import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import body from './body.html?raw'

vi.mock('./place.ts', () => ({ place: { light() {} } }))

type Heard = Record<string, (event: object) => void>

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetModules()
  sessionStorage.clear()
  document.body.innerHTML = body
  Element.prototype.animate = (() => {}) as never
})
afterEach(() => {
  vi.useRealTimers()
  window.MultiplayerOverlay = undefined
  window.GlobalSocketManager = undefined
})

/** A page in a match whose first round it has lost. `finals` are the scores that it ended with. */
async function openPage({ connected = true, losesTwice = false } = {}) {
  const hear: Heard = {}
  const finals: number[] = []
  const link = new Proxy({} as Record<string, unknown>, {
    get: (_, name: string) => {
      if (name === 'matchId') return 'm1'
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
    update() {},
    showScores() {},
    finish: (score: number) => finals.push(score),
  } as never
  window.GlobalSocketManager = { getSocket: () => ({ connected }) } as never
  await import('./words/i18n.ts')
  const { beginMatch, resolveMp } = await import('./versus.ts')
  resolveMp()
  beginMatch()
  const say = (action: string, payload: object) => hear.Input!({ action, payload })
  say('round_start', { round: 1, deck: ['zoo', 'bank'], budget: 5 })
  const lost = { locId: 'zoo', correct: false, scoreSeeker: 0 }
  say('round_reveal', { round: 1, ...lost, scoreInsider: losesTwice ? 2 : 1 })
  return { hear, finals }
}

const wait = (seconds: number) => vi.advanceTimersByTime(1000 * seconds)

test.each<[string, object, (hear: Heard) => void, number[]]>([
  ['leaves for good: won', {}, hear => hear.Left!({}), [2]],
  ['is cut off for good: won', {}, hear => hear.Disconnected!({}), [2]],
  [
    'cannot be reached from a page without a connection: lost',
    { connected: false },
    hear => hear.Disconnected!({}),
    [0],
  ],
  [
    'loads the page anew: it goes on',
    {},
    hear => {
      hear.Left!({})
      wait(4)
      hear.Joined!({})
    },
    [],
  ],
  [
    'is back in time: it goes on',
    {},
    hear => {
      hear.Disconnected!({})
      wait(20)
      hear.Ping!({})
    },
    [],
  ],
  ['leaves a match that they have won: lost', { losesTwice: true }, hear => hear.Left!({}), [0]],
  [
    'has won, which got lost on its way: lost',
    {},
    hear => {
      hear.Finish!({ final_score: 2 })
      hear.Left!({})
    },
    [0],
  ],
  ['has given up: won', {}, hear => hear.Finish!({ final_score: 1 }), [2]],
])('the other one %s', async (_, how, happens, expected) => {
  const { hear, finals } = await openPage(how)
  happens(hear)
  wait(60)
  expect(finals).toEqual(expected)
})

test('a page that is loaded anew shows the round where it was', async () => {
  await openPage()
  document.body.innerHTML = body
  vi.resetModules()
  await import('./words/i18n.ts')
  const { beginMatch, resolveMp } = await import('./versus.ts')
  resolveMp()
  beginMatch()
  expect(document.querySelector('.table:not(.hidden)')!.id).toBe('roundResultScreen')
  expect(document.getElementById('roundVerdict')!.textContent).toBe('Round 1 — You lost')
})

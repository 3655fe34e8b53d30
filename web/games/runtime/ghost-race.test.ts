/*
 * Plays one whole race in a small DOM with fake timers: two bots are picked, the minute runs out,
 * a score is typed, and a rematch begins. Random numbers are fixed, so the final scores can be
 * compared exactly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import './multiplayer-core.ts'
import './ghost-race.ts'

const byId = <T extends HTMLElement>(id: string) => document.getElementById(id) as T
const click = (id: string) => byId(id).click()
const names = (id: string) =>
  [...byId(id).children].map(row => [...row.querySelectorAll('.name, .score')].map(part => part.textContent))

const { settings } = (window as unknown as { happyDOM: { settings: Record<string, boolean> } }).happyDOM
settings.enableIframePageLoading = true
settings.disableIframePageLoading = false

beforeEach(() => {
  vi.useFakeTimers()
  // At 0.5 the random part of a bot's gain cancels out: 1 + 0.35 - 0.35 = 1. A rate of 10 then
  // earns 10 a second, or 600 in the minute.
  vi.spyOn(Math, 'random').mockReturnValue(0.5)
  document.body.innerHTML = `
    <div id="lobby"><div id="botPicker"></div><div id="durPicker"></div><button id="startBtn"></button></div>
    <div id="stage" class="hidden"><iframe id="hostFrame"></iframe><div id="botsPane"></div></div>
    <div id="scoreboard"><span id="timerEl"></span><div id="scoreboardBody"></div></div>
    <div id="scoreInput" class="hidden"><input id="hostScore"><button id="submitScoreBtn"></button></div>
    <div id="gameOver" class="hidden"><div id="resultsList"></div><button id="rematchBtn"></button>
    <button id="lobbyBtn"></button></div>`
  // `init` looks up its buttons at once, so the markup has to be there before it. The single skill
  // serves both bots, as the last one given is used for those beyond the list.
  window.GhostRace!.init({ gameUrl: 'about:blank', botSkill: [{ rate: 10 }], defaultDuration: 60 })
})
afterEach(() => vi.useRealTimers())

test('a race of a minute: the bots earn by their skill, then the person types a score', () => {
  // The choices start at no bots, so index 2 is the button for two.
  byId('botPicker').querySelectorAll('button')[2]!.click()
  click('startBtn')
  expect(byId('botsPane').children).toHaveLength(2)
  vi.advanceTimersByTime(59_000)
  expect(byId('timerEl').textContent).toBe('0:01')
  expect(byId('scoreInput').classList).toContain('hidden')
  vi.advanceTimersByTime(1000)
  expect(byId('scoreInput').classList).not.toContain('hidden')

  // One parses to NaN and the other to a negative number; neither passes the check for zero or
  // more.
  for (const wrong of ['abc', '-5']) {
    byId<HTMLInputElement>('hostScore').value = wrong
    click('submitScoreBtn')
    expect(byId('gameOver').classList).toContain('hidden')
  }
  // Parsing stops at the first character that isn't a digit, so this counts as 600.
  byId<HTMLInputElement>('hostScore').value = '600 points'
  click('submitScoreBtn')
  // Level with the bots, the person stays ahead.
  expect(names('resultsList')).toEqual([
    ['YOU', '600'],
    ['BOT 1', '600'],
    ['BOT 2', '600'],
  ])

  // The rematch takes the same two bots, but builds new players whose scores start at 0.
  click('rematchBtn')
  expect(names('scoreboardBody')).toEqual([
    ['YOU', '0'],
    ['BOT 1', '0'],
    ['BOT 2', '0'],
  ])
})

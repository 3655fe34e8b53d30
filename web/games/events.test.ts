import { beforeEach, expect, test, vi } from 'vitest'
import events from './events.ts'
import { keepRun } from './runtime/match-run.ts'


const showOnce = vi.fn()
beforeEach(() => {
  showOnce.mockReset()
  vi.stubGlobal('ToastUtils', { showOnce })
  const result = {
    outcome: 'win',
    game_label: 'Lines',
    your_score: 12,
    opponent_score: 9,
    opponent: { nick_name: 'Ben' },
  }
  vi.stubGlobal('ApiUtils', { get: async () => result })
})

test.each([
  ['has finished and left hears how it ended', true, '/games/', ['🎮 Lines: You won against Ben, 12 to 9']],
  ['is still there reads it in the game', true, '/games/line-battle/?match=m1', []],
  ['left before the end knows it', false, '/games/', []],
])('whoever %s', async (_, hasFinished, address, told) => {
  keepRun({ match: 'm1', score: 12, hasFinished })
  history.replaceState(null, '', address)
  events.match_ended({ match_id: 'm1' })
  await new Promise(resolve => setTimeout(resolve))
  expect(showOnce.mock.calls.map(([text]) => text)).toEqual(told)
})

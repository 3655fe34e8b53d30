/*
 * Drives the leaderboard with a stubbed API whose answers the test gives by hand, so replies can
 * come late, in the wrong order or not at all. Every page request lands in `questions`, and a test
 * settles whichever it wants before it reads the board. Requests, toasts and the effect scope are
 * fresh for each test.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import { useLeaderboard } from './useLeaderboard.ts'

interface Question {
  page: number
  answer: (reply: object) => Promise<void>
  fail: (error: object) => Promise<void>
}
/** Pages that were asked for, oldest first. */
let questions: Question[]
const patch = vi.fn()
const show = vi.fn()
let scope: EffectScope
let board: ReturnType<typeof useLeaderboard>

beforeEach(() => {
  questions = []
  patch.mockReset()
  show.mockReset()
  const get = (path: string) =>
    new Promise((resolve, reject) => {
      // Settling also flushes promises, so whatever follows from an answer has run before the test
      // reads the board.
      const settled = (settle: (value: object) => void) => async (value: object) => {
        settle(value)
        await flushPromises()
      }
      // A path that doesn't end in a page and `limit=20` gives NaN here, which fails the
      // comparison of pages.
      questions.push({
        page: Number(/page=(\d+)&limit=20$/.exec(path)?.[1]),
        answer: settled(resolve),
        fail: settled(reject),
      })
    })
  vi.stubGlobal('ApiUtils', { get, patch })
  vi.stubGlobal('ToastUtils', { show })
  scope = effectScope()
  board = scope.run(useLeaderboard)!
})
afterEach(() => scope.stop())

const pageOf = (rank: number, more = {}) => ({ leaderboard: [{ rank }], total: 41, ...more })
const seen = () => [board.state.value, board.entries.value[0]?.rank, board.page.value, board.pages.value]
const last = () => questions.at(-1)!

it('shows the page that was asked for last', async () => {
  await flushPromises()
  await last().answer(pageOf(1, { week_start: '2026-03-02', week_end: '2026-03-08' }))
  expect([...seen(), board.week.value]).toEqual(['loaded', 1, 1, 3, 'Week of Mar 2 – Mar 8'])
  // 41 places at 20 a page make 3 pages, so page 4 is not asked for: the questions are 1, 2 and 3.
  void board.goTo(4)
  void board.goTo(2)
  void board.goTo(3)
  await flushPromises()
  expect(questions.map(({ page }) => page)).toEqual([1, 2, 3])
  await questions[2]!.answer(pageOf(41, { week_start: '2026-03-02' }))
  // Page 2 fails after page 3 was shown. Nobody waits for it any more, so there must be neither a
  // failed state nor a toast.
  await questions[1]!.fail(new Error('late'))
  expect([...seen(), board.week.value, show.mock.calls.length]).toEqual(['loaded', 41, 3, 3, '', 0])
  // The ranking has become shorter.
  void board.goTo(3)
  await flushPromises()
  // 20 places fill one page, so page 3 is gone and the board must end on page 1. The next answer
  // has a total of 0 and a list that is no array, which must still read as one empty page.
  await last().answer({ total: 20 })
  await last().answer({ leaderboard: 'none', total: 0 })
  expect([...seen()]).toEqual(['loaded', undefined, 1, 1])
})

it('says why it could not be loaded, in words for people', async () => {
  await flushPromises()
  // A detail of 101 characters gives way to the general words; the short one below is shown as it
  // is.
  await last().fail({ detail: 'x'.repeat(101) })
  void board.load()
  await flushPromises()
  await last().fail({ detail: 'Back in a minute.' })
  expect([board.state.value, show.mock.calls.map(([text]) => text)]).toEqual([
    'failed',
    ['Failed to load leaderboard', 'Back in a minute.'],
  ])
})

it('changes the choice to appear once, and believes no older answer', async () => {
  let save = (_: object) => {}
  patch.mockImplementationOnce(() => new Promise(resolve => (save = resolve)))
  await flushPromises()
  void board.toggle()
  // The first save is still under way, so this second call must send nothing.
  void board.toggle()
  await flushPromises()
  save({})
  await flushPromises()
  // This page was asked for before the save, so its `false` must not undo the newer choice.
  await questions[0]!.answer(pageOf(1, { my_settings: { show_on_leaderboard: false } }))
  expect([patch.mock.calls.length, patch.mock.calls[0]?.[1], board.isShown.value]).toEqual([
    1,
    { show_on_leaderboard: true },
    true,
  ])
})

it.each([
  ['was taken', true, true, []],
  ['was not taken', false, false, ['Failed to update privacy setting']],
])('finds out whether a choice %s whose answer got lost', async (_, kept, isShown, said) => {
  await flushPromises()
  await last().answer(pageOf(1, { my_settings: { show_on_leaderboard: false } }))
  // After a timeout nobody knows whether the choice was saved, so the next ranking reply decides:
  // `true` counts as success without a word, `false` brings the error.
  patch.mockRejectedValueOnce({ isTimeout: true })
  void board.toggle()
  await flushPromises()
  await last().answer({ my_settings: { show_on_leaderboard: kept } })
  expect([board.isShown.value, board.isSaving.value, show.mock.calls.map(([text]) => text)]).toEqual([
    isShown,
    false,
    said,
  ])
})

// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import type { RoseLeaderboard } from '../records/roses.ts'
import { ranking } from './ranking.ts'

test('shows the page that was asked for last, and goes on from the one that is seen', async () => {
  // Holds each request open until the test settles it, so replies can come in any order.
  const asked: { page: number; answer: (reply: object) => void; fail: () => void }[] = []
  const places = ranking(
    page =>
      new Promise<Partial<RoseLeaderboard>>((answer, fail) =>
        asked.push({ page, answer, fail: () => fail({ status: 500 }) }),
      ),
  )
  const seen = () => [
    places.value.value?.entries[0]?.rank,
    places.value.value?.page,
    places.value.value?.pages,
  ]
  // 41 entries at 20 a page make three pages.
  const pageOf = (rank: number) => ({ leaderboard: [{ rank }], total: 41 })
  void places.read()
  asked[0]!.answer({ ...pageOf(1), week_start: '2026-03-02', week_end: '2026-03-08' })
  await flushPromises()
  expect([seen(), places.week.value]).toEqual([
    [1, 1, 3],
    ['Mar 2', 'Mar 8'],
  ])

  void places.turn(1)
  await flushPromises()
  void places.turn(1)
  // There is no fourth page.
  expect(await places.turn(1)).toBe(false)
  // Page 3 answers before page 2, and the late reply must not replace it.
  asked[2]!.answer(pageOf(41))
  asked[1]!.answer(pageOf(21))
  await flushPromises()
  expect([asked.map(({ page }) => page), seen()]).toEqual([
    [1, 2, 3],
    [41, 3, 3],
  ])

  void places.turn(-1)
  asked[3]!.fail()
  await flushPromises()
  // The failed step put the wanted page back from 2 to 3, the one still seen, so this asks for 2
  // again, not 1.
  void places.turn(-1)
  expect(asked[4]!.page).toBe(2)
  // The ranking has become shorter.
  asked[4]!.answer({ total: 20 })
  // 20 entries fill one page, so the same read goes on to request page 1.
  await flushPromises()
  // Anything but an array counts as no entries, and a total of 0 still gives one page.
  asked[5]!.answer({ leaderboard: 'none', total: 0 })
  await flushPromises()
  expect(seen()).toEqual([undefined, 1, 1])
})

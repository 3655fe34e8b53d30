// @vitest-environment node
import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import ts from 'typescript'
import { expect, test } from 'vitest'

/** Days as people elsewhere have them. Only a process of its own can change its time zone. */
const script = `
  const answer = ([zone, early, day]) => {
    process.env.TZ = zone
    const start = { year: 2024, month: 0 }
    const all = Array.from({ length: 24 }, (_, n) => daysOfMonth(monthsOn(start, n))).flat()
    return {
      zone,
      early: dayKey(early),
      begins: dayKey(dayOf(day)),
      days: new Set(all).size,
      isWhole: all.every(key => dayKey(dayOf(key)) === key),
    }
  }
  console.log(JSON.stringify(JSON.parse(process.argv[1]).map(answer)))`

test('a day is the one of the place where one is, also while its clocks change', () => {
  // Soon after midnight. In Chile and Lebanon the clocks change at midnight: one of these days begins at one.
  const cases = [
    ['America/Los_Angeles', '2025-03-09T08:30:00Z', '2025-03-09'],
    ['America/Santiago', '2025-09-07T04:30:00Z', '2025-09-07'],
    ['Asia/Beirut', '2025-03-29T22:30:00Z', '2025-03-30'],
    ['Europe/Berlin', '2025-10-25T22:30:00Z', '2025-10-26'],
    ['Pacific/Auckland', '2025-04-05T11:30:00Z', '2025-04-06'],
    ['Pacific/Kiritimati', '2024-12-31T10:30:00Z', '2025-01-01'],
  ]
  const compilerOptions = { module: ts.ModuleKind.ESNext, target: ts.ScriptTarget.ES2022 }
  const code = ts.transpileModule(readFileSync('core/dates/days.ts', 'utf8'), { compilerOptions }).outputText
  const args = ['--input-type=module', '-e', code + script, JSON.stringify(cases)]
  const found = JSON.parse(execFileSync(process.execPath, args, { encoding: 'utf8' }))
  expect(found).toEqual(
    cases.map(([zone, , day]) => ({ zone, early: day, begins: day, days: 366 + 365, isWhole: true })),
  )
})

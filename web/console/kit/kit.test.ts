/*
 * Checks the kit's helpers with worked cases, without a backend: page lists, marks, evidence links
 * and suspension hours. Only the last test writes shared state, since the hours are computed from
 * `sanction`.
 */
import { expect, test } from 'vitest'
import { evidenceOf } from './evidence.ts'
import { reportTypeClass, statusLabel, truncate } from './marks.ts'
import { visiblePages } from './pages.ts'
import { effectiveSuspendHours, sanction } from './sanctions.ts'

const narrow = { near: 1, ends: 1, gap: '...' }
/**
 * Names no gap, so the default '…' is used.
 */
const wide = { near: 0, ends: 2 }
// With 10 pages, page 3 and `wide`, the ends give 1 2 9 10 and the page itself 3. Since 3 follows
// 2, the only gap is before 9.
test.each([
  [0, 1, narrow, ''],
  [5, 1, narrow, '1 2 3 4 5'],
  [20, 1, narrow, '1 2 ... 20'],
  [20, 10, narrow, '1 ... 9 10 11 ... 20'],
  [20, 19, narrow, '1 ... 18 19 20'],
  [7, 4, wide, '1 2 3 4 5 6 7'],
  [10, 5, wide, '1 2 … 5 … 9 10'],
  [10, 3, wide, '1 2 3 … 9 10'],
  [10, 1, wide, '1 2 … 9 10'],
  [20, 6, { near: 1, ends: 2 }, '1 2 … 5 6 7 … 19 20'],
])('of %i pages, page %i shows', (count, page, manner, entries) => {
  expect(visiblePages(count, page, manner).join(' ')).toBe(entries)
})

// 'constructor' and 'toString' exist on every plain object; they must count as unknown, not find
// an inherited member.
test('marks bear whatever is stored', () => {
  expect(['FakePhotos', 'no show', 'constructor', null].map(reportTypeClass)).toEqual([
    'fakephotos',
    'noshow',
    'other',
    'other',
  ])
  expect(['reviewed_actioned', 'toString'].map(statusLabel)).toEqual(['Actioned', 'toString'])
  expect([truncate(null, 3), truncate('abc', 3), truncate('abcd', 3)]).toEqual(['—', 'abc', 'abc…'])
})

test('evidence leads only to where it says', () => {
  // In the third address the part before the @ is dropped and the direction mark is
  // percent-encoded, so the text shows the real host.
  const evidence_urls = [
    'javascript:alert(1)',
    'www.example.com/a.jpg',
    'https://lumora.example@other.example/\u202Ea',
    null as never,
  ]
  expect(evidenceOf({ evidence_urls }).map(({ text, href = '' }) => [text, href])).toEqual([
    ['javascript:alert(1)', ''],
    ['www.example.com/a.jpg', ''],
    ['https://other.example/%E2%80%AEa', 'https://other.example/%E2%80%AEa'],
    ['null', ''],
  ])
})

test('only a sensible number of hours suspends somebody', () => {
  const typed = (customHours: string) => {
    // '' becomes 0, 'x' is not a number, and '1e99' exceeds the ten years allowed.
    Object.assign(sanction, { customDuration: true, customHours })
    return effectiveSuspendHours.value
  }
  expect(['', '-5', '1e99', 'x', '36'].map(typed)).toEqual([0, 0, 0, 0, 36])
})

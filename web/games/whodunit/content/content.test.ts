/*
 * Guards what the types can't see in the texts: that both languages carry the same markup, that
 * the raw page already holds the English words, and that the solution agrees with the clues. The
 * tests read the real content and the real body.html, so an edit to a text can fail here without
 * any change to code.
 */
import { expect, test } from 'vitest'
import body from '../body.html?raw'
import { theCase } from './case.ts'
import { caseEn } from './case-en.ts'
import { caseVi } from './case-vi.ts'
import { uiEn } from './ui-en.ts'
import { uiVi } from './ui-vi.ts'

/**
 * Sorting lets a translation put its tags in another order. `<b>x</b> {name}` gives
 * `</b>,<b>,{name}`, and a text without markup gives an empty string, as `match` then returns
 * null.
 */
const tagsOf = (markup: string) =>
  markup
    .match(/<[^>]+>|\{name\}/g)
    ?.sort()
    .join() ?? ''

test('a text carries the same markup and places in both languages', () => {
  const keys = Object.keys(uiEn) as (keyof typeof uiEn)[]
  // Comparing whole objects makes a failure show the key of the text that differs.
  expect(Object.fromEntries(keys.map(key => [key, tagsOf(uiVi[key])]))).toEqual(
    Object.fromEntries(keys.map(key => [key, tagsOf(uiEn[key])])),
  )
  // Two parts mean exactly one `{name}`; the first test alone would also pass if both languages
  // had lost it.
  expect(uiEn.verdictEscapedDesc.split('{name}')).toHaveLength(2)
})

test('the page shows its English texts before any script has run', () => {
  const page = new DOMParser().parseFromString(body, 'text/html')
  const marked = [...page.querySelectorAll<HTMLElement>('[data-i18n], [data-i18n-html]')]
  // Plain texts are compared by `textContent`, those with markup by `innerHTML`, which is the
  // parser's own spelling of the tags.
  const wrong = marked.filter(({ dataset, innerHTML, textContent }) => {
    const key = (dataset.i18n ?? dataset.i18nHtml) as keyof typeof uiEn
    return uiEn[key] !== (dataset.i18n ? textContent : innerHTML)
  })
  expect(wrong.map(({ outerHTML }) => outerHTML)).toEqual([])
  // Without this, a selector that matches nothing would leave `wrong` empty and the test would
  // pass.
  expect(marked.length).toBeGreaterThan(60)
})

test('the solution rests on clues of both detectives, and they match in each language', () => {
  for (const words of [caseEn, caseVi]) {
    const { cluesA, cluesB, solution } = theCase(words)
    const known = [...cluesA, ...cluesB].map(({ id }) => id)
    // A step that cites no clue adds nothing to the list.
    const cited = solution.chain.flatMap(({ text }) => text.match(/\b[AB]\d\b/g) ?? [])
    // Every cited id has to exist; a step that names a B7 would fail here.
    expect(known).toEqual(expect.arrayContaining(cited))
    // Everything but the second weapon, which only tells what kind of person it was.
    expect(new Set(cited).size).toBe(known.length - 1)
  }
  const shoes = (words: typeof caseEn, size: string) =>
    [words.clues.A1, words.clues.B2].every(({ desc }) => desc.includes(size))
  expect([shoes(caseEn, 'SIZE 9'), shoes(caseVi, 'CỠ 43')]).toEqual([true, true])
})

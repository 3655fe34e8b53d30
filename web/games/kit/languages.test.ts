/*
 * Checks which language is chosen and how elements are filled; instances share nothing but local
 * storage, emptied before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { languages } from './languages.ts'

const open = () =>
  languages('gameLang', { en: { ui: { hello: '<b>Hi</b>' } }, vi: { ui: { hello: '<b>Chào</b>' } } })
beforeEach(() => localStorage.clear())

test('the device keeps its language; without a known one a game speaks English', () => {
  // Codes must match exactly, so 'VI' falls back like an unknown one.
  for (const stored of ['', 'VI', 'fr', 'en']) {
    localStorage.gameLang = stored
    expect(open().texts.lang()).toBe('en')
  }
  open().texts.setLang('vi')
  // A second instance can know the choice only from storage.
  const { texts, content } = open()
  expect([texts.lang(), content().ui.hello]).toEqual(['vi', '<b>Chào</b>'])
})

test('texts are filled as text, or as markup where the page says so', () => {
  document.body.innerHTML = '<i data-i18n="hello">?</i><i data-i18n-html="hello">?</i><i>?</i>'
  open().texts.applyStatic(document)
  // Without a key, the third element stays untouched.
  expect([...document.querySelectorAll('i')].map(part => part.textContent)).toEqual(['<b>Hi</b>', 'Hi', '?'])
})

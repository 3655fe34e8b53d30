/*
 * Holds the Vietnamese texts to the shape of the English ones.
 */
import { expect, test } from 'vitest'
import { en, type UiKey } from './en.ts'
import { vi } from './vi.ts'

/**
 * Sorted, because a translation may move its placeholders: "{name} <b>won</b>" and "<b>won</b>
 * {name}" give the same list.
 */
const signs = (text: string) => (text.match(/\{\w+\}|<[^>]+>/g) ?? []).sort()

test('both languages have the same places, roles, placeholders and markup', () => {
  expect(Object.keys(vi.ui)).toEqual(Object.keys(en.ui))
  for (const [id, words] of Object.entries(en.places)) {
    // One name and eight roles.
    expect(words, id).toHaveLength(9)
    expect(vi.places[id as keyof typeof en.places], id).toHaveLength(9)
  }
  for (const [key, text] of Object.entries(en.ui))
    expect(signs(vi.ui[key as UiKey]), key).toEqual(signs(text))
})

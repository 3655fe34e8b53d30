// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { keptDraft } from './own-draft.ts'
import type { SentParty } from './own-edit.ts'

test('what was sent without an answer is kept also where nothing else is; an older form’s fields are not', () => {
  const draft = keptDraft('draft', () => ({ title: '' }))
  const sent = { title: 'Soup' } as unknown as SentParty
  draft.keep({ sent })
  expect(draft.read()).toEqual({ changes: {}, sent })
  // `keep` merges into what it reads, so `sent` stays without being named; `colour` is dropped on
  // reading, as the empty form lacks it.
  draft.keep({ changes: { title: 'Soup', colour: 'red' } as object })
  expect(draft.read()).toEqual({ changes: { title: 'Soup' }, sent })
  // Naming `sent` as undefined overrides the kept one, and a draft with nothing left removes its
  // entry.
  draft.keep({ changes: {}, sent: undefined })
  expect(localStorage).toHaveLength(0)
})

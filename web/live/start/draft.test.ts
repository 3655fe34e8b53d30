/*
 * Checks that a draft survives damaged storage, is stored with each change, and returns to its own
 * host only after a session ended. The tests use the browser's storages, emptied before each one.
 */
import { beforeEach, expect, it } from 'vitest'
import { tellSessionEnds } from '#core/page/session-end.ts'
import { liveTabKeys } from '#core/storage/live.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { hasDraft, readDraft, useDraft, writeDraft } from './draft.ts'
import { keepDraftForHost } from './left-draft.ts'

/**
 * Only the middle part of the token is filled: it carries the user's id, which names the place of
 * the left draft.
 */
const signIn = (uid: number) => localStorage.setItem(sessionKeys.accessToken, `.${btoa(`{"uid":${uid}}`)}.`)
beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})

// In the first row, the tags are a text and the moderation is null, so both fall back to the
// defaults.
it.each([
  ['{"title":"Tea","tags":"tea","moderation":null,"giftsEnabled":false}', 'Tea', false],
  ['{"title"', '', true],
  ['null', '', true],
])('takes what is right in %s', (stored, title, giftsEnabled) => {
  const fresh = readDraft()
  sessionStorage.setItem(liveTabKeys.draft, stored)
  expect(readDraft()).toEqual({ ...fresh, title, giftsEnabled })
})

it('stores each change at once', () => {
  const draft = useDraft()
  expect(hasDraft()).toBe(false)
  draft.moderation.noLinks = true
  draft.tags = ['tea']
  expect(readDraft()).toEqual(draft)
})

it('waits for its host when their session ends, and for nobody else', () => {
  signIn(1)
  const stop = keepDraftForHost()
  writeDraft({ ...readDraft(), title: 'Tea' })
  tellSessionEnds('token')
  stop()
  const back = (uid: number) => {
    sessionStorage.clear()
    signIn(uid)
    keepDraftForHost()()
    return readDraft().title
  }
  // The visit of user 2 leaves the draft alone. The first return of user 1 takes it out, so the
  // second finds none.
  expect([back(2), back(1), back(1)]).toEqual(['', 'Tea', ''])
})

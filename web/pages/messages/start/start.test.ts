/*
 * Checks what the page takes from its address, its token and the profile when it starts. The list
 * holds one conversation, under a lowercase id, while the backend's profile has the uppercase
 * form, so a lookup can be told from a hit in the list.
 */
import { beforeEach, expect, it } from 'vitest'
import { conversations } from '#core/chat/own-conversations.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { tokenFor } from '#web/realtime/fake-connection.ts'
import { state } from '../state.ts'
import { openPage, personOf } from '../test-page.ts'
import { currentUser } from './current-user.ts'
import { namedInAddress, openNamed, takeCall } from './open-named.ts'

const id = '0123456789abcdef0123456789abcdef'
let page: ReturnType<typeof openPage>
let profile: unknown

beforeEach(() => {
  // `profile` is read at each request, so a test may replace it after this setup, as the one with
  // 404 does.
  page = openPage(path => (path.includes('/profile/') ? profile : []))
  profile = { user_id: 9, profile_secure_id: id.toUpperCase(), nick_name: '', primary_photo_url: null }
  conversations.become([personOf(2, { other_profile_secure_id: id, other_user_name: 'Ben' })])
})

it.each([
  [id, 'Ben', 0],
  ['bEN', 'Ben', 0],
  // Nobody in the list has that very id.
  [id.toUpperCase(), 'User 9', 1],
  ['Nobody', undefined, 0],
  ['', undefined, 0],
])('opens the conversation of %s', async (name, opened, lookups) => {
  // Ids are compared exactly, nicknames without regard to case: the uppercase id misses Ben and is
  // looked up, and the empty nick_name then gives `User 9`. `Nobody` isn't an id, so it ends
  // without a lookup.
  await openNamed(name)
  expect(state.selectedConversation?.other_user_name).toBe(opened)
  expect(page.asked.filter(path => path.includes('/profile/'))).toHaveLength(lookups)
})

it('opens nothing for somebody who cannot be found', async () => {
  profile = 404
  await openNamed('f'.repeat(32))
  expect(state.selectedConversation).toBeNull()
})

it('asks for a call only once, and reads both names of a person', () => {
  history.replaceState(null, '', '/messages?start=a&call=audio#x')
  expect([takeCall(), takeCall()]).toEqual(['audio', ''])
  expect([location.search, location.hash, namedInAddress()]).toEqual(['?start=a', '#x', 'a'])
})

it('knows who reads from the token, and how others see them from the profile', () => {
  const photos = [{ photo_url: 'https://a/1.jpg' }, { photo_url: 'https://a/2.jpg', is_primary: true }]
  const own = { profile_secure_id: id, photos } as unknown as OwnProfile
  localStorage.setItem('jwt', tokenFor(7, 900, { nickname: 'Ana' }))
  // The profile has no nick_name, so the token's nickname is taken; the primary photo wins
  // although it comes second.
  expect(currentUser(own)).toEqual({
    id: 7,
    profileSecureId: id,
    nickname: 'Ana',
    avatarUrl: 'https://a/2.jpg',
  })
  localStorage.setItem('jwt', 'unreadable')
  expect(currentUser(own).id).toBe('')
})

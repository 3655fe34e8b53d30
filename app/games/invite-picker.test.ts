/*
 * Mounts the real invite picker with two games and a faked backend, and checks what it posts,
 * emits and says. `open` shows it for one person, and `press` clicks the first button in the
 * document that contains the given words. The cases centre on answers that come late or not at
 * all, when the picker may already show somebody else.
 */
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import type { GamesCatalogModule } from '#core/globals/games.ts'
import GameInvitePicker from './GameInvitePicker.vue'

const get = vi.fn<(path: string) => Promise<unknown>>()
const post = vi.fn<(path: string, body: object) => Promise<unknown>>()
const said = vi.fn()
const games = [
  { id: 'lines', name: 'Duvove Dodivo', emoji: '🧱' },
  { id: 'snake', name: 'Riduv Adedo', emoji: '🐍' },
]
/**
 * The two records name the nickname field differently.
 */
const ben = { profile_secure_id: 'b'.repeat(32), nickname: 'Ben' }
const mia = { profile_secure_id: 'c'.repeat(32), nick_name: 'Mia' }

enableAutoUnmount(afterEach)
beforeEach(() => {
  get.mockReset().mockResolvedValue({ invites: [] })
  post.mockReset().mockResolvedValue({})
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('ToastUtils', { show: said.mockReset() })
  vi.stubGlobal('GamesCatalog', { duel: () => games } as unknown as GamesCatalogModule)
})

async function open(targetUser: object | null) {
  const picker = mount(GameInvitePicker, { props: { modelValue: true, targetUser } })
  await flushPromises()
  return picker
}
/**
 * Searches the whole document instead of the wrapper, and lets the consequences of the click
 * settle before it resolves.
 */
const press = (words: string) => {
  const button = [...document.querySelectorAll('button')].find(each => each.textContent!.includes(words))
  button!.click()
  return flushPromises()
}

it('two quick taps send one invitation, whose answer leaves the next person alone', async () => {
  const picker = await open(ben)
  expect(document.body.textContent).toContain('Invite Ben')
  let answer = (_: object) => {}
  // Held open until `answer` is called, so the second tap and the change of person happen while
  // the request runs.
  post.mockReturnValueOnce(new Promise(done => (answer = done)))
  await press('Duvove Dodivo')
  await press('Riduv Adedo')
  expect(document.body.textContent).toContain('Sending invite…')
  // The sending state belongs to Ben's invitation and must not block or mislabel Mia's games.
  await picker.setProps({ targetUser: mia })
  expect(document.body.textContent).not.toContain('Sending invite…')
  answer({})
  await flushPromises()
  expect(post.mock.calls.map(([, body]) => body)).toEqual([
    { invited_profile_secure_id: ben.profile_secure_id, game_name: 'lines' },
  ])
  // The event still names Ben, to whom the invitation went, though the picker has moved on to Mia.
  expect(picker.emitted('sent')).toEqual([[{ game: 'lines', user: ben }]])
  // Closing now would take the picker away from Mia; her own invitation closes it below.
  expect(picker.emitted('update:modelValue')).toBeUndefined()
  expect(said.mock.calls.map(([text]) => text)).toEqual(['Invitation sent!'])

  await press('Riduv Adedo')
  expect(picker.emitted('update:modelValue')).toEqual([[false]])
})

test.each([
  ['refused', { status: 403, detail: 'No.' }, 'Could not send game invitation. Please try again.'],
  [
    'not answered',
    { isTimeout: true },
    'No answer yet, so it may have gone through. Check before you try again.',
  ],
])('an invitation that is %s leaves the games open', async (_, failure, text) => {
  post.mockRejectedValueOnce(failure)
  // Reading fails as well, so the picker can't learn from the backend whether the invitation
  // arrived.
  get.mockRejectedValue(failure)
  const picker = await open(ben)
  await press('Duvove Dodivo')
  // The clock is real here, and the message may take a while to come.
  await vi.waitFor(() => expect(said.mock.calls.map(([told]) => told)).toEqual([text]), 4000)
  expect([picker.emitted('sent'), picker.emitted('update:modelValue')]).toEqual([undefined, undefined])
})

it('somebody without an address can be looked at, not invited', async () => {
  await open({})
  expect(document.body.textContent).toContain('Invite them')
  await press('Duvove Dodivo')
  expect(post).not.toHaveBeenCalled()
})

/*
 * Mounts the modal for an own like inside a screen that the test can put in front or behind, with
 * the router's push replaced by a mock. One test follows the photos, the taps and the way to the
 * messages; the other checks that a screen behind shows nothing and leaves the match to the event.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick, ref } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { provideScreen } from '../../shell/screen.ts'
import MatchCelebrationModal from './MatchCelebrationModal.vue'
import { isNewMatch } from './once-a-match.ts'

const push = vi.fn()
vi.mock('vue-router', async original => ({ ...(await original<object>()), useRouter: () => ({ push }) }))

const inFront = ref(true)
function celebrate(matchedUser: object) {
  const onClose = vi.fn()
  const screen = mount(
    defineComponent(() => {
      provideScreen({}, inFront)
      return () => h(MatchCelebrationModal, { matchedUser, onClose })
    }),
  )
  return { onClose, screen }
}
/**
 * Searched in the whole document, since mount without attachTo leaves the screen's own element
 * outside it.
 */
const dialog = () => document.querySelector<HTMLElement>('[role=dialog]')
const photos = () => [...document.querySelectorAll('.photo img')].map(photo => photo.getAttribute('src'))

beforeEach(() => {
  // Makes isNewMatch forget the last match, which would otherwise carry over from one test to the
  // next.
  tellSessionEnded()
  vi.stubGlobal('AppConfig', { API_BASE_URL: 'https://api' })
  inFront.value = true
})

it('shows both people, and goes by its buttons or a tap beside them', async () => {
  vi.stubGlobal('ProfileCache', { getProfile: async () => ({ photo_url: '/me.jpg' }) })
  const ben = { nickname: 'ben', profile_secure_id: 'b', photos: [{ photo_url: 'https://x/ben.jpg' }] }
  const { onClose, screen } = celebrate(ben)
  // A path gets the API's base address in front, a full address stays as it is.
  await vi.waitFor(() => expect(photos()).toEqual(['https://api/me.jpg', 'https://x/ben.jpg']))
  dialog()!.querySelector('h2')!.click()
  expect(onClose).not.toHaveBeenCalled()
  dialog()!.dispatchEvent(new Event('pointerdown'))
  dialog()!.click()
  expect(onClose).toHaveBeenCalledOnce()
  for (const button of dialog()!.querySelectorAll('button')) button.click()
  // One call from the tap beside them and two from the buttons, of which just one leads to the
  // messages.
  expect(onClose).toHaveBeenCalledTimes(3)
  expect(push.mock.calls).toEqual([[{ path: '/messages', query: { start: 'b' } }]])
  screen.unmount()
})

it('leaves a match to the overlay of all screens when the person has gone on to another', async () => {
  inFront.value = false
  const { onClose, screen } = celebrate({ nickname: 'ben', profile_secure_id: 'b' })
  await nextTick()
  expect([onClose.mock.calls.length, dialog()]).toEqual([1, null])
  // Had the hidden modal recorded 'b' as an own like, the event would be refused here and nobody
  // would celebrate the match.
  expect(isNewMatch('b', 'event')).toBe(true)
  screen.unmount()
})

/*
 * Drives the mounted phone screen through its form and buttons, with one `post` mock in the
 * backend's place. Each test queues the answers it needs, then checks which number the screen
 * names and whether it moves on to the code.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import PhoneBindingView from './PhoneBindingView.vue'

vi.mock('vue-router', async original => ({
  ...(await original<object>()),
  useRouter: () => ({ push: vi.fn() }),
  useRoute: () => ({ query: { from: 'trust-center' } }),
}))
const post = vi.fn()

beforeEach(() => {
  localStorage.clear()
  // Also drops answers that an earlier test queued or set as the default.
  post.mockReset()
  vi.stubGlobal('ApiUtils', { get: async () => null, post })
})

async function asked() {
  const screen = mount(PhoneBindingView)
  await screen.get('select').setValue('DE')
  await screen.get('input[type=tel]').setValue('1701234567')
  await screen.get('form').trigger('submit')
  return screen
}
const press = (screen: Awaited<ReturnType<typeof asked>>, words: string) =>
  screen
    .findAll('button')
    .find(button => button.text() === words)!
    .trigger('click')

it('names the number that the code went to, though it was edited meanwhile', async () => {
  // The answer is held back until the field has been edited, so the text can only come from the
  // number that was submitted.
  let answer = () => {}
  post.mockReturnValue(
    new Promise<void>(resolve => {
      answer = resolve
    }),
  )
  const screen = await asked()
  await screen.get('input[type=tel]').setValue('99')
  answer()
  await flushPromises()
  expect(screen.text()).toContain('Sent to +49 1701234567')
  screen.unmount()
})

it('leads back to a code that still counts, but not for another number', async () => {
  // The first request succeeds and each later one gets 429. For the same number that means the
  // earlier code still holds; for the edited number it is a failure.
  post.mockResolvedValueOnce(null).mockRejectedValue({ status: 429, detail: {} })
  const screen = await asked()
  await flushPromises()
  await press(screen, 'Change number')
  await screen.get('form').trigger('submit')
  await flushPromises()
  expect(screen.text()).toContain('Sent to +49 1701234567')

  await press(screen, 'Change number')
  await screen.get('input[type=tel]').setValue('99')
  await screen.get('form').trigger('submit')
  await flushPromises()
  expect(screen.text()).toContain('Failed to send code. Please try again.')
  screen.unmount()
})

it('asks for the code that may have been sent though no answer came', async () => {
  // The first request may have arrived although its answer did not. The 429 on the second try is
  // taken as a sign that it did.
  post.mockRejectedValueOnce(new TypeError('Failed to fetch')).mockRejectedValue({ status: 429, detail: {} })
  const screen = await asked()
  await flushPromises()
  expect(screen.text()).toContain('it may have gone through')
  await screen.get('form').trigger('submit')
  await flushPromises()
  expect(screen.text()).toContain('Sent to +49 1701234567')
  screen.unmount()
})

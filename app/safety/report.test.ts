/*
 * Reports somebody against a backend that fails on every request, and counts the posts. Fake
 * timers separate a hasty second tap from a deliberate one.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import ReportSheet from './ReportSheet.vue'

it('a report whose answer got lost goes out again only when somebody wants that', async () => {
  vi.useFakeTimers()
  const post = vi.fn().mockRejectedValue(new TypeError('Failed to fetch'))
  vi.stubGlobal('ApiUtils', { post })
  vi.stubGlobal('ToastUtils', { show: vi.fn() })
  mount(ReportSheet, { props: { profileSecureId: 'b', userNickname: 'Ben' }, attachTo: document.body })
  await flushPromises()
  const press = async (words: string) => {
    const buttons = [...document.querySelectorAll('button')]
    // A button that isn't there makes this throw, so the test also checks the wording.
    buttons.find(({ textContent }) => textContent?.includes(words))!.click()
    await flushPromises()
  }
  vi.advanceTimersByTime(500)
  await press('Harassment')
  await press('Submit Report')
  // The second tap of an impatient finger.
  await press('Send again?')
  // "Send again?" is already there, but a tap at once must not send; 500 ms later it does.
  expect(post).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(500)
  await press('Send again?')
  expect(post).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})

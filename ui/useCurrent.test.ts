/*
 * Counts how often a reading is asked for while its screen comes into sight and goes again. One
 * mounted screen and one counter pass through the steps in turn, so an expected number can depend
 * on the steps before it.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { expireAll, reading } from '#core/page/reading.ts'
import { useCurrent } from './useCurrent.ts'

test('what is seen is read again when something happened; what is not, when it is seen', async () => {
  const ask = vi.fn(async () => ['ana'])
  const names = reading(ask)
  const isReady = ref(false)
  const screen = mount({ setup: () => useCurrent([names], isReady), template: '<i />' })
  const questions = async (what: () => unknown) => {
    ask.mockClear()
    what()
    await flushPromises()
    return ask.mock.calls.length
  }
  const show = () => (isReady.value = true)
  const hide = () => (isReady.value = false)
  expect(await questions(expireAll)).toBe(0)
  expect(await questions(show)).toBe(1)
  expect(await questions(hide)).toBe(0)
  // Nothing expired while it was hidden, so coming back costs no question.
  expect(await questions(show)).toBe(0)
  // Several who heard the same are one question.
  expect(await questions(() => [expireAll(), names.expire()])).toBe(1)
  expect(await questions(hide)).toBe(0)
  // Expiry out of sight asks nothing yet but is remembered: the next showing asks once.
  expect(await questions(expireAll)).toBe(0)
  expect(await questions(show)).toBe(1)
  // The person may have used another device meanwhile.
  expect(await questions(() => document.dispatchEvent(new Event('visibilitychange')))).toBe(1)
  screen.unmount()
  expect(await questions(expireAll)).toBe(0)
})

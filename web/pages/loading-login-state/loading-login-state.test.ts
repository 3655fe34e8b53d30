/*
 * Mounts the loading page on fake timers and steps through its progress up to the moment it
 * navigates home. A shared helper stubs the two globals and hands back their spies, so both tests
 * can watch navigation.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import LoadingLoginStatePage from './LoadingLoginStatePage.vue'

afterEach(() => {
  vi.useRealTimers()
})

function open() {
  // Must come before the mount, so that the timers the page starts are already the fake ones.
  vi.useFakeTimers()
  const navigateTo = vi.fn()
  const playSuccess = vi.fn(async () => {})
  vi.stubGlobal('NavigationUtils', { navigateTo })
  vi.stubGlobal('SoundUtils', { playSuccess })
  return { page: mount(LoadingLoginStatePage), navigateTo, playSuccess }
}

test('the page counts to a hundred, says how far it is, and leads home', async () => {
  const { page, navigateTo, playSuccess } = open()
  const said: string[] = []
  for (let ms = 0; ms < 3500; ms += 50) {
    await vi.advanceTimersByTimeAsync(50)
    const bar = page.get('[role=progressbar]').attributes('aria-valuenow')
    const line = page.get('#progress-label').text()
    // Records a label only when it changes, with the bar's value and the elapsed time: the first
    // step gives 'Optimizing matches 2 50'.
    if (!said.at(-1)?.startsWith(line)) said.push(`${line} ${bar} ${ms + 50}`)
    // Together with the last expectation this pins navigation to the step from 3450 to 3500 ms,
    // well after the bar is full at 3000.
    if (ms + 50 === 3450) expect(navigateTo).not.toHaveBeenCalled()
  }
  expect(said).toEqual([
    'Optimizing matches 2 50',
    'Loading profile 20 600',
    'Optimizing matches 45 1350',
    'Syncing data 70 2100',
    'Finalizing 90 2700',
    'Complete 100 3000',
  ])
  expect(playSuccess).toHaveBeenCalledTimes(2)
  expect(navigateTo).toHaveBeenCalledExactlyOnceWith('home', undefined)
})

test('nothing goes on once the page is left', async () => {
  const { page, navigateTo } = open()
  // 3200 ms lies between the full bar and the navigation, so the unmount has to cancel a step
  // still pending.
  await vi.advanceTimersByTimeAsync(3200)
  page.unmount()
  await vi.runAllTimersAsync()
  expect(navigateTo).not.toHaveBeenCalled()
})

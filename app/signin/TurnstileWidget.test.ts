/*
 * Plays the captcha service itself, through the options that the widget hands to the mocked
 * render.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import type { CaptchaOptions } from '#core/globals/captcha.ts'
import TurnstileWidget from './TurnstileWidget.vue'

/**
 * Hoisted, because vi.mock is moved above ordinary constants.
 */
const render = vi.hoisted(() => vi.fn())
vi.mock('./captcha.ts', () => ({ loadCaptcha: async () => ({ render, remove: () => {} }) }))

test('a check that passes after all no longer says that it failed', async () => {
  const widget = mount(TurnstileWidget)
  await flushPromises()
  const service: CaptchaOptions = render.mock.lastCall![1]
  service['error-callback']()
  await flushPromises()
  expect(widget.text()).toContain("Security check couldn't load.")
  // The token comes after the error, and has to replace it.
  service.callback('late')
  await flushPromises()
  expect(widget.text()).toBe('')
  expect(await widget.vm.ensureToken()).toBe('late')
})

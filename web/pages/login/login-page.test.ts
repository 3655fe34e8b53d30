/*
 * Mounts the login page against a backend whose two provider answers are held back and released by
 * hand, to check which choice decides the navigation.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { answer, later, openPage } from '#web/session/test-page.ts'
import LoginPage from './LoginPage.vue'

test('of two providers chosen one after the other, the last one counts', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const [google, apple] = [later(), later()]
  // Each provider's request gets its own pending reply, so the test sets the order in which they
  // arrive.
  await openPage(path => (path.includes('google') ? google : apple).reply, '/auth/login/')
  const page = mount(LoginPage)
  for (const name of ['Google', 'Apple'])
    await page
      .findAll('button')
      .find(button => button.text() === name)!
      .trigger('click')
  // The earlier choice is answered first and must not move the page, since Apple was pressed after
  // it.
  google.send(answer(''))
  await flushPromises()
  expect(location.pathname).toBe('/auth/login/')
  apple.send(answer(''))
  await flushPromises()
  expect(location.pathname).toBe('/api/auth/apple/authorize')
  page.unmount()
})

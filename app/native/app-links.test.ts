import { expect, it, vi } from 'vitest'
import { followLinksAgain, onAppLink } from './app-links.ts'

const app = vi.hoisted(() => ({ getLaunchUrl: vi.fn(), addListener: vi.fn() }))
vi.mock('./phone.ts', () => ({ isNative: () => true, plugin: () => app }))

/** Loads the app's page; the phone says by which link it was started. */
async function load(start: string) {
  const followed: string[] = []
  app.getLaunchUrl.mockResolvedValue({ url: start })
  app.addListener.mockResolvedValue({})
  onAppLink(address => followed.push(address))
  await Promise.resolve()
  const [, opened] = app.addListener.mock.lastCall!
  return { followed, open: (url: string) => opened({ url }) }
}

it('follows a link once, however often the page is loaded, and keeps no token of it', async () => {
  const start = 'lumora://oauth-callback?token=secret&refresh_token=secret&state=1'
  const first = await load(start)
  first.open('lumora://profile?id=2')
  expect(first.followed).toEqual([start, 'lumora://profile?id=2'])
  // An iPhone tells the last link again, Android the first.
  expect((await load(start)).followed).toEqual([])
  expect((await load('lumora://profile?id=2')).followed).toEqual([])
  expect((await load('lumora://profile?id=3')).followed).toEqual(['lumora://profile?id=3'])
  first.open('https://lumora.example/password-reset/reset/#token=secret')
  expect(JSON.stringify(sessionStorage)).not.toContain('secret')
  // An update loads the page anew before anybody has got there.
  followLinksAgain()
  expect((await load('lumora://profile?id=3')).followed).toHaveLength(1)
})

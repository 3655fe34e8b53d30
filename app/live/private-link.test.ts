/*
 * Tries out the private link of a live session against stubbed globals, where the mocked `post`
 * plays the server. The first test calls `useLiveShare` directly and reads the clipboard, the
 * toast and the posted paths. The second clicks the `ReplaceLink` button and counts what goes out
 * after the answer to `confirm`.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { useLiveShare } from './useLiveShare.ts'
import ReplaceLink from './watch/ReplaceLink.vue'

it('makes, copies and renews a private link, if there is a key', async () => {
  const post = vi.fn().mockResolvedValue({ token: 'a+b/c=' })
  const copied: string[] = []
  const showOnce = vi.fn()
  vi.stubGlobal('ApiUtils', { post })
  vi.stubGlobal('ToastUtils', { showOnce })
  vi.stubGlobal('navigator', { clipboard: { writeText: async (text: string) => copied.push(text) } })
  const { sharePrivateLink, resetShareLink, createShareLink } = useLiveShare()
  expect(await sharePrivateLink(7)).toBe(true)
  // A bare `+` in a query is read as a space, so the token `a+b/c=` has to come out as
  // `a%2Bb%2Fc%3D`.
  expect(copied).toEqual([expect.stringMatching(/^https?:\/\/[^/]+\/live\/session\?id=7&k=a%2Bb%2Fc%3D$/)])
  expect(showOnce.mock.calls[0]?.[0]).toBe('Private link copied')
  expect((await resetShareLink(7))?.url).toBe(copied[0])
  // An answer without a token gives `false` or `null`, while a request that fails, as further
  // down, is passed on to the caller.
  post.mockResolvedValue({})
  expect([await sharePrivateLink(7), await createShareLink(7)]).toEqual([false, null])
  expect(post.mock.calls.map(([path]) => path.split('/').slice(4).join('/'))).toEqual([
    '7/share-link',
    '7/share-link/reset',
    '7/share-link',
    '7/share-link',
  ])
  post.mockRejectedValue(new Error('no'))
  await expect(sharePrivateLink(7)).rejects.toThrow('no')
})

it('replaces a link that leaked only if the host says so, and tells when it still holds', async () => {
  const post = vi.fn().mockRejectedValueOnce(new Error('no')).mockResolvedValue({ token: 'new' })
  const show = vi.fn()
  // The first click is refused and posts nothing, the second meets the failing `post`, the third
  // gets the new token: three clicks, two requests.
  const confirm = vi.fn().mockReturnValueOnce(false).mockReturnValue(true)
  vi.stubGlobal('ApiUtils', { post })
  vi.stubGlobal('ToastUtils', { show })
  vi.stubGlobal('confirm', confirm)
  const button = mount(ReplaceLink, { props: { of: 7 } })
  for (let i = 0; i < 3; i++) {
    await button.trigger('click')
    await flushPromises()
  }
  expect(post).toHaveBeenCalledTimes(2)
  expect(show.mock.calls.map(([, type]) => type)).toEqual(['error', 'success'])
})

/*
 * Sends whole addresses through openLink and checks which screen the router is told to show. The
 * router, the API and the live links are replaced, so that a refusal can fail or hang at will.
 * Time is faked, since a refusal holds its screen back for a while.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { router } from '../boot/router.ts'
import { openLink } from './open-link.ts'

const api = vi.hoisted(() => ({ post: vi.fn() }))
vi.mock('../boot/router.ts', () => ({
  router: {
    push: vi.fn(),
    afterEach: vi.fn(),
    isReady: async () => {},
    currentRoute: { value: { meta: {} } },
  },
}))
vi.mock('../session/useApi.ts', () => ({ useApi: () => api }))
vi.mock('./live-link.ts', () => ({ openLive: vi.fn() }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
})

const open = (address: string) => {
  const { hostname, searchParams } = new URL(address)
  return openLink(hostname, name => searchParams.get(name) ?? '')
}
const dates = { name: 'inbox', query: { tab: 'dates' } }

it.each([
  ['fails', () => Promise.reject(new Error('No'))],
  ['never ends', () => new Promise(() => {})],
])('a refusal that %s still leads to its screen', async (_, post) => {
  api.post.mockImplementation(post)
  // Not awaited: with a post that never ends, the link goes on only once the faked 3000 ms of
  // PATIENCE are over.
  void open('lumora://quick-action?action=decline&invitation_id=5&action_token=t')
  await vi.advanceTimersByTimeAsync(3000)
  expect(router.push).toHaveBeenCalledWith(dates)
})

// A refusal needs decline, a numeric id and a token: 'five' reads as 0, and the game invite 17
// comes without a token.
it.each([
  ['quick-action?action=accept&invitation_id=5&action_token=t', dates],
  ['quick-action?action=decline&invitation_id=five&action_token=t', dates],
  ['game?action=decline&invite_id=17', { name: 'games', query: { invite: '17' } }],
  ['game?invite_id=x', { name: 'games', query: {} }],
  ['profile?id=ben_1', { name: 'explorer' }],
])('%s refuses nothing', async (link, target) => {
  await open(`lumora://${link}`)
  expect(router.push).toHaveBeenCalledWith(target)
  expect(api.post).not.toHaveBeenCalled()
})

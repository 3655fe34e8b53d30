/*
 * Tests how dismissed tips stay in step between the shared set, `localStorage` and a stubbed
 * backend. The state lives in the module and outlasts a single test, so each one starts by ending
 * the session. Several tests hold an answer back to let something else happen during the wait.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { seedDismissedTips, useEducationTips } from './useEducationTips.ts'

const { dismissed, dismiss, init } = useEducationTips()
const get = vi.fn()
const post = vi.fn()
const onDevice = () => JSON.parse(localStorage.getItem('edu_dismissed') ?? '[]')

beforeEach(() => {
  localStorage.clear()
  // Without a token `init` would ask for nothing.
  localStorage.setItem('jwt', 'a token')
  tellSessionEnded()
  get.mockReset().mockResolvedValue({ tip_keys: [] })
  post.mockReset().mockResolvedValue({})
  vi.stubGlobal('ApiUtils', { get, post })
})

it('asks for the list once for each sign-in', async () => {
  get.mockResolvedValue({ tip_keys: ['first_messages'] })
  // The second call joins the request of the first, so one `get` serves both.
  void init()
  await init()
  expect(get).toHaveBeenCalledTimes(1)
  expect([...dismissed.value]).toEqual(['first_messages'])
  tellSessionEnded()
  expect(dismissed.value.size).toBe(0)
  await init()
  expect(get).toHaveBeenCalledTimes(2)
})

it('keeps a tip dismissed that the backend never heard of, and tells it again', async () => {
  // Only the first attempt fails. Seeding then sends the key again, which makes two calls and
  // empties the unsent list.
  post.mockRejectedValueOnce(new Error('offline'))
  await dismiss('safety_primer')
  seedDismissedTips(['first_messages'])
  expect(onDevice()).toEqual(['first_messages', 'safety_primer'])
  await vi.waitFor(() => expect(post).toHaveBeenCalledTimes(2))
  await vi.waitFor(() => expect(localStorage.getItem('edu_unsent')).toBe('[]'))
  seedDismissedTips([])
  expect(onDevice()).toEqual([])
})

it('does not give the next person a list that arrives late', async () => {
  let answer = (_: unknown) => {}
  get.mockReturnValueOnce(
    new Promise(resolve => {
      answer = resolve
    }),
  )
  const asked = init()
  // The session ends before the answer is there, so `load` must drop it.
  tellSessionEnded()
  answer({ tip_keys: ['first_messages'] })
  await asked
  expect(dismissed.value.size).toBe(0)
})

it('lets nobody wait for the network', async () => {
  // This `post` never settles: the test would hang if `dismiss` waited for it.
  vi.stubGlobal('ApiUtils', { get, post: () => new Promise(() => {}), _isOffline: true })
  await dismiss('safety_primer')
  expect(onDevice()).toEqual(['safety_primer'])
})

it('keeps what is dismissed while the list is on its way', async () => {
  let answer = (_: unknown) => {}
  get.mockReturnValueOnce(
    new Promise(resolve => {
      answer = resolve
    }),
  )
  const asked = init()
  // The key is sent and off the unsent list before the answer comes, so only the comparison with
  // the set from before the request can save it.
  await dismiss('safety_primer')
  answer({ tip_keys: ['first_messages'] })
  await asked
  expect(onDevice()).toEqual(['first_messages', 'safety_primer'])
})

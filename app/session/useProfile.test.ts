/*
 * Checks the profile that all callers of `useProfile` share: one read serves them, an empty
 * refresh leaves it standing, and a late answer is dropped. The module is imported once, so its
 * state would pass from test to test if the session didn't end before each.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { useProfile } from './useProfile.ts'

const person = (nick_name: string) => ({ nick_name }) as OwnProfile
const cache = { getProfile: vi.fn(), clearCache: vi.fn() }

beforeEach(() => {
  tellSessionEnded()
  cache.getProfile.mockReset().mockResolvedValue(person('Ana'))
  vi.stubGlobal('ProfileCache', cache)
})

it('reads the profile once for all screens, again when forced, and shows a change at once', async () => {
  const [one, other] = [useProfile(), useProfile()]
  await one.loadProfile()
  await other.loadProfile()
  expect(cache.getProfile).toHaveBeenCalledTimes(1)
  other.invalidateCache({ nick_name: 'Anna' })
  expect(one.profile.value?.nick_name).toBe('Anna')
  // The forced read brings the mock's 'Ana' again, which replaces the patched 'Anna'.
  await one.loadProfile(true)
  expect(other.profile.value?.nick_name).toBe('Ana')
})

it('keeps what it shows when a fresh read brings nothing', async () => {
  const { profile, loadProfile } = useProfile()
  await loadProfile()
  cache.getProfile.mockResolvedValueOnce(null)
  expect(await loadProfile(true)).toBeNull()
  expect(profile.value?.nick_name).toBe('Ana')
})

it('does not show the next person a profile that arrives late', async () => {
  // Takes the promise's `resolve` out, so that the answer can be held back until the session has
  // ended.
  let answer = (_: unknown) => {}
  cache.getProfile.mockReturnValueOnce(
    new Promise(resolve => {
      answer = resolve
    }),
  )
  const { profile, loading, loadProfile } = useProfile()
  const read = loadProfile()
  expect(loading.value).toBe(true)
  tellSessionEnded()
  answer(person('Ana'))
  expect(await read).toBeNull()
  expect([profile.value, loading.value]).toEqual([null, false])
})

/*
 * Runs `useProfileSheet` and `useAvatarCache` without a component, with `get` and `post` stubbed
 * and `show` standing for the toast. The tests decide when and how each request is answered, and
 * so play through late replies, refusals and a sign-out halfway. Counted requests show what was
 * remembered and what was read again.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { useAvatarCache } from './useAvatarCache.ts'
import { useProfileSheet } from './useProfileSheet.ts'

const get = vi.fn()
const post = vi.fn()
const show = vi.fn()
beforeEach(() => {
  for (const mock of [get, post, show]) mock.mockReset()
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('AppConfig', { API_BASE_URL: 'https://api/' })
})

it('shows the profile that was asked for last, and none after closing', async () => {
  const slow: ((reply: unknown) => void)[] = []
  // Like states fail here, yet the profile is expected to show, with both flags false. Profile
  // requests stay open until their resolver in `slow` is called.
  get.mockImplementation((path: string) =>
    path.includes('like-state') ? Promise.reject(new Error()) : new Promise(resolve => slow.push(resolve)),
  )
  const { sheetUser, sheetLoading, openProfileSheet, closeProfileSheet } = useProfileSheet({ show })
  // The empty id returns before it counts as an opening, so `b` remains the latest and only two
  // requests go out.
  const opened = [openProfileSheet('a'), openProfileSheet('b'), openProfileSheet('')]
  await vi.waitFor(() => expect(slow).toHaveLength(2))
  slow[1]!({ nick_name: 'Ben', primary_photo_url: '/ben.jpg' })
  await opened[1]
  // Ana's answer comes after Ben's but belongs to the older opening, so it must not replace him.
  slow[0]!({ nick_name: 'Ana' })
  await Promise.all(opened)
  expect(sheetUser.value).toMatchObject({
    nickname: 'Ben',
    profile_photo: '/ben.jpg',
    has_liked: false,
    is_match: false,
  })
  const late = openProfileSheet('a/b')
  // Closing counts as a newer step too, which makes the answer below too late.
  closeProfileSheet()
  await vi.waitFor(() => expect(slow).toHaveLength(3))
  slow[2]!({ nick_name: 'Ana' })
  await late
  expect([sheetUser.value, sheetLoading.value]).toEqual([null, false])
  expect(get).toHaveBeenCalledWith('/api/profile/public/a%2Fb')
  expect(show).not.toHaveBeenCalled()
})

it('likes somebody once, and says how it went', async () => {
  const { likeProfile } = useProfileSheet({ show })
  const ana = { profile_secure_id: 'a', nick_name: 'Ana', has_liked: false }
  // The refusal leaves `has_liked` false, so the second try posts again. Its success marks `ana`,
  // and the third ends without a request.
  post.mockRejectedValueOnce({ status: 403 }).mockResolvedValue({})
  const results = [await likeProfile(ana), await likeProfile(ana), await likeProfile(ana)]
  results.push(await likeProfile({ profile_secure_id: 'b' }))
  expect(results).toEqual([false, true, false, true])
  expect(show.mock.calls).toEqual([
    ['Could not send like. Please try again.', 'error'],
    ['You liked Ana 💕', 'success'],
    ['You already liked Ana 💕', 'info'],
    ['You liked them 💕', 'success'],
  ])
  expect(post.mock.calls[1]![1]).toEqual({ target_profile_secure_id: 'a', interaction_type: 'like' })
})

it('says what is missing for a like, where that can be shown', async () => {
  const openGate = vi.fn()
  // The same status 403 as above, but this detail names a gate: `openGate` is called in place of
  // the toast.
  const rawDetail = { error: 'feature_gate_blocked', gate: 'like' }
  post.mockRejectedValueOnce({ status: 403, rawDetail })
  expect(await useProfileSheet({ show }, openGate).likeProfile({ profile_secure_id: 'a' })).toBe(false)
  expect(openGate).toHaveBeenCalledWith({ feature: 'like' })
  expect(show).not.toHaveBeenCalled()
})

it('says nothing of a like that ends with the session', async () => {
  // Somebody is signed in when the like starts and gone when it fails, so the error toast stays
  // away.
  localStorage.setItem('jwt', `x.${btoa(JSON.stringify({ uid: 1 }))}.x`)
  post.mockImplementation(async () => {
    localStorage.removeItem('jwt')
    throw new Error('Please sign in')
  })
  expect(await useProfileSheet({ show }).likeProfile({ profile_secure_id: 'a' })).toBe(false)
  expect(show).not.toHaveBeenCalled()
})

it('reads a profile once for its photo, unless it has none', async () => {
  const { getAvatar, clearAvatar } = useAvatarCache()
  get.mockImplementation((path: string) =>
    path.endsWith('/a') ? Promise.resolve({ avatar_url: '/a.jpg' }) : Promise.reject(new Error()),
  )
  // The second call for `a` joins the lookup already running, and the empty id asks nothing: one
  // request for three calls.
  expect(await Promise.all([getAvatar('a'), getAvatar('a'), getAvatar('')])).toEqual([
    'https://api/a.jpg',
    'https://api/a.jpg',
    null,
  ])
  expect(get).toHaveBeenCalledTimes(1)
  expect([await getAvatar('b'), await getAvatar('b')]).toEqual([null, null])
  // One for `a` and two for `b`, since a lookup that yields no photo is forgotten.
  expect(get).toHaveBeenCalledTimes(3)
  clearAvatar('a')
  await getAvatar('a')
  expect(get).toHaveBeenCalledTimes(4)
})

/*
 * Mounts the profile sheet with a fake network and fake toasts, then reads from the page what a
 * viewer gets to see of a host and what a press on a button sends. `open` decides what the two
 * reads answer, while each test that presses Like sets the answer to the post itself, before the
 * press. The rest is checked by the text on the page, the calls of the mocks and the sheet's
 * `close` events.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { router } from '../../boot/router.ts'
import { useMatchCelebration } from '../../matches/celebration/useMatchCelebration.ts'
import MiniProfileSheet from './MiniProfileSheet.vue'

const get = vi.fn()
const post = vi.fn()
const show = vi.fn()
const person = {
  nick_name: 'Amira',
  age: 34,
  distance_km: 12.6,
  reputation_score: 0,
  interest_names: ['a', 'b', 'c', 'd'],
}

/**
 * Null for the profile or the like state makes that read fail, so one can fail without the other.
 * The sheet is mounted hidden and shown afterwards, as in the room.
 */
async function open(profile: object | null, state: object | null = {}) {
  get.mockImplementation(async (path: string) => {
    const reply = path.includes('like-state') ? state : profile
    if (!reply) throw new Error('no')
    return reply
  })
  const sheet = mount(MiniProfileSheet, {
    props: { visible: false, hostProfileSecureId: 'host', liveSessionId: 7 },
    global: { plugins: [router] },
  })
  await sheet.setProps({ visible: true })
  await flushPromises()
  return sheet
}
const text = () => document.querySelector('.bottom-sheet')?.textContent?.replace(/\s+/g, ' ')
/**
 * Looks for a part of the text and takes the first match: 'Like' finds a button that says 'Liked',
 * too.
 */
const button = (name: string) =>
  [...document.querySelectorAll<HTMLButtonElement>('.bottom-sheet button')].find(one =>
    one.textContent?.includes(name),
  )

beforeEach(() => {
  // A reset also drops the answers set by the test before, so nothing carries over to the next
  // one.
  for (const mock of [get, post, show]) mock.mockReset()
  localStorage.clear()
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('ToastUtils', { show })
  document.body.innerHTML = ''
})

// The pairs sit on the edges: a bio of 120 characters has no 'more', one of 121 has it; 12.6 km
// reads as 13 and 0.4 as '<1'. A reputation of 0 is told as 'At Risk', but null is not. Of four
// interests, the last stays out.
it.each([
  [{ ...person, bio: 'x'.repeat(120) }, ['Amira, 34', '13 kilometers away', 'At Risk'], ['more', 'd ']],
  [{ ...person, bio: 'x'.repeat(121), distance_km: 0.4 }, ['<1 kilometers away', 'more'], []],
  [{ ...person, reputation_score: null, distance_km: null }, ['Amira'], ['At Risk', 'kilometers']],
  [null, ['Could not load profile'], ['Like']],
])('shows what is known of a host', async (profile, shown, hidden) => {
  const sheet = await open(profile)
  for (const part of shown) expect(text()).toContain(part)
  for (const part of hidden) expect(text()).not.toContain(part)
  sheet.unmount()
})

it('likes once, however often it is pressed', async () => {
  const sheet = await open(person)
  let answer = (_reply: object) => {}
  // The post stays unanswered until `answer` is called, so the second press falls into the time
  // when the first like is still being sent.
  post.mockReturnValue(new Promise(resolve => (answer = resolve)))
  button('Like')!.click()
  button('Like')!.click()
  await flushPromises()
  expect(post.mock.calls.map(([path, body]) => [path, body])).toEqual([
    [
      '/api/search/interaction',
      { target_profile_secure_id: 'host', interaction_type: 'like', source: 'Live', source_context_id: 7 },
    ],
  ])
  answer({ status: 'liked' })
  await flushPromises()
  expect([button('Liked')?.disabled, show.mock.calls]).toEqual([true, [['Liked', 'success', undefined]]])
  sheet.unmount()
})

it('celebrates a match, and leads a matched person to the chat', async () => {
  let sheet = await open({ ...person, primary_photo_url: '/amira.jpg' })
  post.mockResolvedValue({ status: 'match', target_nickname: 'Amira' })
  button('Like')!.click()
  await flushPromises()
  // The photo and the name come from the profile that was read. A match also closes the sheet, and
  // exactly once.
  expect([useMatchCelebration().matchData.value, sheet.emitted('close')?.length]).toMatchObject([
    { theirId: 'host', theirName: 'Amira', theirPhoto: '/amira.jpg' },
    1,
  ])
  sheet.unmount()
  // The spy keeps the router from really leaving for the messages.
  const push = vi.spyOn(router, 'push').mockResolvedValue(undefined)
  sheet = await open(person, { is_match: true })
  button('Send Message')!.click()
  expect([push.mock.lastCall, sheet.emitted('close')?.length]).toEqual([
    [{ path: '/messages', query: { start: 'host' } }],
    1,
  ])
  sheet.unmount()
})

it('lets somebody try again after a refusal', async () => {
  // The like state can't be read here, which must not keep anybody from liking. The refusal's own
  // words are shown, and the button is free again.
  const sheet = await open(person, null)
  post.mockRejectedValue(Object.assign(new Error('no'), { status: 403, detail: 'Not today' }))
  button('Like')!.click()
  await flushPromises()
  expect(show.mock.lastCall?.[0]).toBe('Not today')
  expect(button('Like')?.ariaBusy).not.toBe('true')
  sheet.unmount()
})

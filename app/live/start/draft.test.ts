/*
 * Checks the draft that the steps towards a stream share: how tags are cut, when the button lets
 * the person go on, what happens to the video switch and what becomes of the goal. The draft lives
 * at module level, so one call of the composable serves all tests and a reset before each keeps
 * them apart. Requests end in a fake post function.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { useGoLive } from './useGoLive.ts'

const { draft, ctaCopy, isDraftValid, lastCreatedSession, ...goLive } = useGoLive()
const post = vi.fn()

beforeEach(() => {
  goLive.resetDraft()
  post.mockReset()
  vi.stubGlobal('ApiUtils', { post })
})

/**
 * Twenty letters, the longest tag that passes. The two tags that differ in their 21st character
 * become the same one once cut, and so count once.
 */
const long = 'abcdefghijklmnopqrst'
// Pieces are counted before duplicates go: "a, a,, a, a" has four that aren't empty, one more than
// allowed, so it is marked as truncated though one tag remains.
it.each([
  ['coffee, Coffee, sf', ['coffee', 'sf'], false],
  ['a, b, c, d', ['a', 'b', 'c'], true],
  ['a, a,, a, a', ['a'], true],
  [`${long}uvwxy`, [long], true],
  [`${long}1, ${long}2`, [long], true],
  [`a, b, c, ${long}uvwxy`, ['a', 'b', 'c'], true],
  [['x,y', 'z'], ['x', 'y', 'z'], false],
  [null, [], false],
])('tags of %j', (input, tags, isTruncated) => {
  goLive.setTags(input)
  expect([draft.value.tags, draft.value.tagsTruncated, draft.value.tagsError]).toEqual([
    tags,
    isTruncated,
    '',
  ])
})

it('goes on once the format, its mood and the tags are right', () => {
  const steps: [string, boolean][] = []
  const look = () => steps.push([ctaCopy.value, isDraftValid.value])
  look()
  goLive.setFormat('audio')
  look()
  draft.value.mood = 'deep'
  look()
  // The exclamation mark fails the tag pattern. That makes the draft invalid but leaves the
  // button's words alone, as they depend on format and mood.
  goLive.setTags('fun!')
  look()
  expect(steps).toEqual([
    ['Pick a format', false],
    ['Pick a mood', false],
    ['Next', true],
    ['Next', false],
  ])
})

it('sends video again after a look at the audio format, unless it was switched off by hand', () => {
  const hasVideo = () => goLive.buildPayload().video_enabled
  goLive.setFormat('audio')
  // Audio turned the video off without marking it as touched, so leaving audio turns it on again.
  goLive.setFormat('solo')
  expect(hasVideo()).toBe(true)
  goLive.setVideoEnabled(false)
  goLive.setFormat('audio')
  goLive.setFormat('multi')
  expect(hasVideo()).toBe(false)
})

it('is live without its goal, too, and leaves nothing to whoever signs in next', async () => {
  goLive.setFormat('solo')
  draft.value.goal = ' 5 matches '
  // The first answer creates the session, the second fails its goal. The failure is returned
  // beside the session, not thrown.
  post.mockResolvedValueOnce({ live_session_id: 7, format: 'solo' }).mockRejectedValueOnce(new Error('late'))
  const { session, goalError } = await goLive.createSession()
  expect([session.live_session_id, (goalError as Error).message]).toEqual([7, 'late'])
  expect(post.mock.calls[1]).toMatchObject([
    '/api/live/sessions/7/goal',
    { goal_title: '5 matches', goal_coin_target: 0 },
    { timeoutMs: 5000 },
  ])
  goLive.resetDraft({ preserveLastCreatedSession: true })
  expect([draft.value.goal, lastCreatedSession.value?.live_session_id]).toEqual(['', 7])
  draft.value.title = 'Mine'
  // Clears the draft and the last session at once, with no wait needed before the check.
  tellSessionEnded()
  expect([draft.value.title, lastCreatedSession.value]).toEqual(['', null])
})

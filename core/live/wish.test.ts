/*
 * Checks how a host's choices become the request for a session, how a goal is trimmed and cut, and
 * how typed tags are split.
 */
import { expect, it } from 'vitest'
import { parseTags } from './tags.ts'
import { goalOf, type LiveWish, requestOf } from './wish.ts'

/**
 * The blank title, the mood and the three guests are there to be dropped: a solo request has null
 * for them.
 */
const wish: LiveWish = {
  format: 'solo',
  title: '  ',
  audience: 'verified',
  tags: ['tea'],
  goal: '',
  giftsEnabled: true,
  moderation: { verifiedOnly: false, slowMode: true, filterRude: false, noLinks: false },
  mood: 'chaos',
  maxGuests: 3,
}

it('asks for what belongs to the format only', () => {
  expect(requestOf(wish)).toEqual({
    title: null,
    video_enabled: true,
    format: 'solo',
    audience_type: 'verified',
    tags: ['tea'],
    gifts_enabled: true,
    mod_verified_only: false,
    mod_slow_mode: true,
    mod_filter_rude: false,
    mod_no_links: false,
    max_guests: null,
    mood: null,
    vibe_id: null,
    invited_guest_psid: null,
  })
  expect(requestOf({ ...wish, format: 'multi', title: ' Tea ' })).toMatchObject({
    title: 'Tea',
    max_guests: 3,
    vibe_id: null,
  })
  const audio = { max_guests: null, mood: 'chaos', vibe_id: 'high_energy_party', video_enabled: false }
  expect(requestOf({ ...wish, format: 'audio' })).toMatchObject(audio)
  expect(requestOf({ ...wish, format: 'audio', mood: 'sad' }).vibe_id).toBeNull()
})

it('sets no empty goal and no endless one', () => {
  expect(goalOf({ goal: ' \n ' })).toBeUndefined()
  // The blank in front goes before the cut, so 200 letters are left of the 250, not 199.
  expect(goalOf({ goal: ` ${'x'.repeat(250)}` })).toEqual({
    goal_title: 'x'.repeat(200),
    goal_coin_target: 0,
  })
})

// Tags that differ only in case count once, in their first spelling. The third row shows that this
// holds after the cut to 20.
it.each([
  ['A, a, b, c, d', ['A', 'b', 'c']],
  [' , ,', []],
  [`${'x'.repeat(20)}1, ${'X'.repeat(20)}2`, ['x'.repeat(20)]],
  // Half an emoji would be a broken letter.
  [`${'x'.repeat(19)}\u{1F44D}`, ['x'.repeat(19)]],
])('reads the tags in "%s"', (text, tags) => expect(parseTags(text)).toEqual(tags))

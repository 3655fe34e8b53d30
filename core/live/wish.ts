import type { ApiErrorShape } from '../globals/session.ts'
import type { LiveFormat, LiveSession, LiveSessionCreateRequest } from '../records/live.ts'
import { cut } from '../text/cut.ts'
import { activeRules, type Moderation, moderationRules, moodOf } from './choices.ts'

/** Characters of a title, and of a goal. */
export const LONGEST_LINE = 200
export const MOST_TAGS = 3
export const LONGEST_TAG = 20

/** What a host chooses before going live. */
export interface LiveWish {
  /** Empty until one is picked. */
  format: LiveFormat | ''
  title: string
  /** Empty until one is picked. */
  audience: LiveSessionCreateRequest['audience_type'] | ''
  tags: string[]
  goal: string
  giftsEnabled: boolean
  moderation: Moderation
  /** Of an audio room. */
  mood: string
  /** Beside the host, in a group. */
  maxGuests: number
}

/** What the backend is asked for. */
export function requestOf(wish: LiveWish, hasVideo = true): LiveSessionCreateRequest {
  const { format, title, audience, tags, giftsEnabled, moderation, mood, maxGuests } = wish
  const isAudio = format === 'audio'
  const rules = activeRules(moderation).map(rule => [moderationRules[rule].field, true])
  return {
    title: title.trim() || null,
    video_enabled: !isAudio && hasVideo,
    format: format || 'solo',
    audience_type: audience || 'public',
    tags: tags.slice(0, MOST_TAGS),
    gifts_enabled: giftsEnabled,
    mod_verified_only: false,
    mod_slow_mode: false,
    mod_filter_rude: false,
    mod_no_links: false,
    ...Object.fromEntries(rules),
    max_guests: format === 'multi' ? maxGuests : null,
    mood: isAudio ? mood : null,
    vibe_id: (isAudio && moodOf(mood)?.vibeId) || null,
    invited_guest_psid: null,
  }
}

/** Whether a session that is on is the one that was asked for, and not one of before. */
export const isAnswerTo = (
  { title, audience_type, format }: LiveSessionCreateRequest,
  session: LiveSession,
): boolean =>
  (session.title || null) === (title || null) &&
  session.audience_type === audience_type &&
  (session.format || 'solo') === format

/** Whether a start was refused since another session of the person is still on. */
export const isHostingAlready = ({ status, rawDetail }: ApiErrorShape) =>
  (status === 409 || status === 400) &&
  typeof rawDetail === 'string' &&
  rawDetail.includes('already have an active')

/** A goal without a number of coins; nothing when none is wished for. */
export function goalOf({ goal }: Pick<LiveWish, 'goal'>) {
  const goal_title = cut(goal.trim(), LONGEST_LINE)
  return goal_title ? { goal_title, goal_coin_target: 0 } : undefined
}

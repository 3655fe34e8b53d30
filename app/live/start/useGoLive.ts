import { computed } from 'vue'
import type { RequestOptions } from '#core/globals/session.ts'
import * as api from '#core/live/api.ts'
import { parseTags } from '#core/live/tags.ts'
import { goalOf, type LiveWish, LONGEST_TAG, MOST_TAGS, requestOf } from '#core/live/wish.ts'
import type { LiveAudience, LiveFormat, LiveSession } from '#core/records/live.ts'
import { personal, shallowPersonal } from '../../session/personal.ts'
import { sameSession } from '../../session/same-session.ts'

export { audienceLabel, GO_LIVE_AUDIENCES, GO_LIVE_MOODS } from '#core/live/choices.ts'

const TAG = /^[A-Za-z0-9 _-]{1,20}$/
/** Milliseconds. A session needn't wait for its goal. */
const GOAL_LIMIT = 5000

export interface GoLiveDraft extends LiveWish {
  /** The host has picked who may join. */
  audienceTouched: boolean
  /** The audience step has been seen: whoever comes back to the first one goes on with the same draft. */
  visitedAudience: boolean
  /** Something of the last input was left out. */
  tagsTruncated: boolean
  /** Empty when the tags are valid. */
  tagsError: string
  videoEnabled: boolean
  /** Somebody has switched the video on or off by hand. */
  userTouchedVideo: boolean
}

const emptyDraft = (): GoLiveDraft => ({
  format: '',
  title: '',
  audience: '',
  audienceTouched: false,
  visitedAudience: false,
  tags: [],
  tagsTruncated: false,
  tagsError: '',
  goal: '',
  giftsEnabled: true,
  moderation: { verifiedOnly: false, slowMode: false, filterRude: false, noLinks: false },
  mood: '',
  maxGuests: 3,
  videoEnabled: true,
  userTouchedVideo: false,
})

const draft = personal(emptyDraft)
/** For its summary. */
const lastCreatedSession = shallowPersonal<LiveSession | null>(() => null)

const needsMood = computed(() => draft.value.format === 'audio' && !draft.value.mood)
const isDraftValid = computed(() => !draft.value.tagsError && !!draft.value.format && !needsMood.value)
const ctaCopy = computed(() => {
  if (!draft.value.format) return 'Pick a format'
  return needsMood.value ? 'Pick a mood' : 'Next'
})

function resetDraft({ preserveLastCreatedSession }: { preserveLastCreatedSession?: boolean } = {}) {
  draft.value = emptyDraft()
  if (!preserveLastCreatedSession) lastCreatedSession.value = null
}

function setFormat(format: LiveFormat) {
  draft.value.format = format
  if (format === 'audio') draft.value.videoEnabled = false
  else if (!draft.value.userTouchedVideo) draft.value.videoEnabled = true
}
const setVideoEnabled = (videoEnabled: boolean) =>
  void Object.assign(draft.value, { videoEnabled, userTouchedVideo: true })
const setAudience = (audience: LiveAudience) =>
  void Object.assign(draft.value, { audience, audienceTouched: true })

/** Takes what stands in the field, or a list. */
function setTags(input: string | string[] | null | undefined) {
  const text = String(input ?? '')
  const tags = parseTags(text)
  const pieces = text
    .split(',')
    .map(piece => piece.trim())
    .filter(Boolean)
  Object.assign(draft.value, {
    tags,
    tagsTruncated: pieces.length > MOST_TAGS || pieces.some(tag => tag.length > LONGEST_TAG),
    tagsError: tags.every(tag => TAG.test(tag))
      ? ''
      : 'Use letters, numbers, spaces, underscores, or hyphens only',
  })
}

const buildPayload = () => requestOf(draft.value, draft.value.videoEnabled)

interface Started {
  session: LiveSession
  /** Why it has no goal. It is live all the same. */
  goalError: unknown
}

/** Gives a session the goal that was wished for, if any. */
async function setGoal(session: LiveSession, goal = goalOf(draft.value)): Promise<Started> {
  if (!goal) return { session, goalError: null }
  try {
    await api.setGoal(session.live_session_id, goal, { timeoutMs: GOAL_LIMIT })
    // The room was told before its host came.
    return { session: { ...session, ...goal }, goalError: null }
  } catch (goalError) {
    return { session, goalError }
  }
}

async function createSession(options?: RequestOptions): Promise<Started> {
  const isSame = sameSession()
  const goal = goalOf(draft.value)
  const session = await api.createSession(buildPayload(), options)
  // Nobody sets a goal for whoever has signed in since.
  if (!isSame()) return { session, goalError: null }
  lastCreatedSession.value = session
  return setGoal(session, goal)
}

/** What somebody chooses on the way to a stream of their own. It is gone when the app starts anew. */
export const useGoLive = () => ({
  draft,
  lastCreatedSession,
  ctaCopy,
  isDraftValid,
  resetDraft,
  setFormat,
  setVideoEnabled,
  setAudience,
  setTags,
  buildPayload,
  createSession,
  setGoal,
  fetchSummary: api.fetchSummary,
})

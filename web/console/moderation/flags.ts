/*
 * Holds the state of the moderation page and the actions on it: loading statistics and pages of
 * flags, opening a message, giving a verdict. The filters are read from `state` when a load
 * starts, so changing one does nothing until `loadFlags` is called. A verdict is written into the
 * listed flag in place; the list is asked for again only to check whether a verdict got through,
 * or when another load was running meanwhile.
 */
import { computed, reactive } from 'vue'
import { unlessDone } from '#core/errors/unless-done.ts'
import type { ModerationFlag, ModerationStats } from '#core/records/moderation.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { newest } from '../frame/newest.ts'
import { sayFailed } from '../frame/say.ts'
import { fetchModerationStats } from '../kit/api.ts'
import { visiblePages } from '../kit/pages.ts'
import { fetchFlags, fetchMessage, sendVerdict } from './api.ts'

export const CATEGORY_LABELS: Record<string, string> = {
  phone_sharing: 'Phone Sharing',
  financial_scam: 'Financial Scam',
  social_media_redirect: 'Social Media Redirect',
  platform_evasion: 'Platform Evasion',
  fake_identity: 'Fake Identity',
  grooming: 'Grooming',
  explicit: 'Explicit',
  harassment: 'Harassment',
  threats: 'Threats',
}
/**
 * An unknown category shows as it came. `Object.hasOwn` keeps a word such as `constructor` from
 * finding something inherited.
 */
export const categoryLabel = (category: string) =>
  Object.hasOwn(CATEGORY_LABELS, category) ? CATEGORY_LABELS[category]! : category

const SIZE = 50

interface Message {
  loading: boolean
  content: string | null
  sent_at: string | null
  error: string | null
}

export const state = reactive({
  modStats: null as ModerationStats | null,
  flags: [] as ModerationFlag[],
  flagsTotalCount: 0,
  flagsPage: 1,
  flagsPageSize: SIZE,
  flagsLoading: false,
  /** What is shown could not be replaced by what was asked for. */
  failed: false,
  // Empty: no filter.
  filterCategory: '',
  filterSource: '',
  filterReviewed: '',
  /** The one flag that is open. */
  expandedFlagId: null as number | null,
  messageCache: {} as Record<number, Message>,
})

/**
 * 101 flags make 3 pages, no flags make 0.
 */
export const flagsPageCount = computed(() => Math.ceil(state.flagsTotalCount / SIZE))
export const visibleFlagPages = computed(() =>
  visiblePages(flagsPageCount.value, state.flagsPage, { near: 0, ends: 2 }),
)
/**
 * A rate of 0 is a real one and shows as 0.0%; the dash is for a missing rate or statistics not
 * loaded yet.
 */
export const fpRateLabel = computed(() => {
  const rate = state.modStats?.false_positive_rate
  return rate == null ? '—' : `${(rate * 100).toFixed(1)}%`
})
export const confClass = (confidence: number) =>
  confidence >= 0.85 ? 'high' : confidence >= 0.65 ? 'medium' : 'low'

/**
 * After a failure the earlier statistics stay, and the page is told nothing.
 */
export async function loadStats() {
  try {
    state.modStats = await fetchModerationStats()
  } catch (error) {
    console.warn('Could not load moderation stats', error)
  }
}

/**
 * Marks each load as the latest, so that a slow answer to an earlier page or filter cannot replace
 * a newer one.
 */
const begin = newest()

export async function loadFlags(page = 1): Promise<void> {
  const isNewest = begin()
  const { filterCategory, filterSource, filterReviewed } = state
  state.flagsLoading = true
  // Set before the answer is there: after a failure this is the page asked for, while the rows are
  // still the earlier ones.
  state.flagsPage = page
  const query = new URLSearchParams({ page: String(page), page_size: String(SIZE) })
  if (filterCategory) query.set('category', filterCategory)
  if (filterSource) query.set('source', filterSource)
  if (filterReviewed) query.set('reviewed', filterReviewed)
  try {
    const { flags = [], total_count = flags.length } = await fetchFlags(query)
    // A load that was overtaken leaves `flagsLoading` alone, since the newer one is still using
    // it.
    if (!isNewest()) return
    // What was reviewed meanwhile may have emptied the last page.
    const last = Math.ceil(total_count / SIZE)
    // With 100 flags left, page 3 is asked for again as page 2. A total of 0 makes `last` 0, so an
    // empty list is accepted instead of asking for page 0.
    if (last && page > last) return loadFlags(last)
    Object.assign(state, { flags, flagsTotalCount: total_count, failed: false })
  } catch {
    if (!isNewest()) return
    state.failed = true
    useToast().show('Failed to load moderation flags', 'error')
  }
  state.flagsLoading = false
}

export function toggleExpand(flagId: number) {
  state.expandedFlagId = state.expandedFlagId === flagId ? null : flagId
  // Closing a flag asks for nothing.
  if (state.expandedFlagId !== null) void fetchFlagMessage(flagId)
}

/** Asked once: only after a failure again. */
export async function fetchFlagMessage(flagId: number) {
  const known = state.messageCache[flagId]
  // An entry that is still loading has no error either, so opening the flag again meanwhile sends
  // no second request.
  if (known && !known.error) return
  const message = (more: Partial<Message>) => {
    // The entry is replaced as a whole, so trying again also clears the old error.
    state.messageCache[flagId] = { loading: false, content: null, sent_at: null, error: null, ...more }
  }
  message({ loading: true })
  try {
    const { content = null, sent_at = null } = await fetchMessage(flagId)
    message({ content, sent_at })
  } catch {
    message({ error: 'Failed to load' })
  }
}

type Verdict = 'confirmed' | 'false_positive'
/** Flags whose verdicts are being sent. */
export const reviewing = underWay<number>()
export const reviewFlag = (flagId: number, outcome: Verdict) =>
  reviewing.run(flagId, () => review(flagId, outcome))

async function review(flagId: number, outcome: Verdict) {
  // Looked up anew each time: a load replaces `state.flags`, and a flag kept from before would no
  // longer be the one shown.
  const flagNow = () => state.flags.find(each => each.flag_id === flagId)
  // Has to be read before the verdict is sent, because the flag is marked as reviewed further
  // down. Only a first verdict lowers the unreviewed count.
  const isFirst = !flagNow()?.reviewed_by_admin
  try {
    await unlessDone(
      () => sendVerdict(flagId, outcome),
      async () => {
        await loadFlags(state.flagsPage)
        return flagNow()?.review_outcome === outcome
      },
    )
    const flag = flagNow()
    if (flag) Object.assign(flag, { reviewed_by_admin: true, review_outcome: outcome })
    const text = outcome === 'confirmed' ? 'Flag confirmed' : 'Marked as false positive'
    useToast().show(text, 'success')
    // Nothing is subtracted while the statistics are missing or the count is 0, so it cannot fall
    // below zero.
    if (isFirst && state.modStats?.unreviewed_count) state.modStats.unreviewed_count--
    // A list that was asked for before would show it as not reviewed.
    if (state.flagsLoading) void loadFlags(state.flagsPage)
  } catch (error) {
    sayFailed(error, 'Review failed', 'message')
  }
}

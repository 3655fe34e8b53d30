import { reactive, watch } from 'vue'
import type { LiveWish } from '#core/live/wish.ts'
import { liveTabKeys } from '#core/storage/live.ts'

/** What the steps hand on to each other: this tab remembers it until the stream has begun. */
export type GoLiveDraft = LiveWish

const emptyDraft = (): GoLiveDraft => ({
  format: 'solo',
  title: '',
  audience: 'public',
  tags: [],
  goal: '',
  giftsEnabled: true,
  moderation: { verifiedOnly: false, slowMode: false, filterRude: false, noLinks: false },
  mood: 'cozy',
  maxGuests: 3,
})

const kind = (value: unknown) => (Array.isArray(value) ? 'list' : value === null ? 'nothing' : typeof value)

export const hasDraft = () => !!sessionStorage.getItem(liveTabKeys.draft)

/** What is missing in the stored draft, or isn't what it should be, is as in a new one. */
export function readDraft(): GoLiveDraft {
  const draft = emptyDraft()
  try {
    const stored: unknown = JSON.parse(sessionStorage.getItem(liveTabKeys.draft) || '{}')
    for (const [name, value] of Object.entries(draft)) {
      const kept = Object(stored)[name]
      if (kind(kept) === kind(value)) Object.assign(draft, { [name]: kept })
    }
  } catch {
    // The next change writes over it.
  }
  return draft
}

export const writeDraft = (draft: GoLiveDraft) =>
  sessionStorage.setItem(liveTabKeys.draft, JSON.stringify(draft))

/** The draft for a step that changes it. Each change is stored at once. */
export function useDraft(): GoLiveDraft {
  const draft = reactive(readDraft())
  watch(draft, writeDraft, { flush: 'sync' })
  return draft
}

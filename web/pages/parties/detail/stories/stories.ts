import { reactive } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { Party, PartyStory } from '#core/records/parties.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { sayFailed } from '../../party/say-failed.ts'
import { sendOnce } from '../../party/send-once.ts'
import { state } from '../../state.ts'
import { fetchStories, postStory } from '../api.ts'
import { chosenPhoto, compress } from '../photo.ts'

/** Milliseconds for which the stories of a party count as up to date. */
const STORIES_CACHE_TTL_MS = 60_000
const cache = new Map<Party['party_id'], { stories: PartyStory[]; at: number }>()

/** For tests. */
export const forgetStories = () => cache.clear()

/** What guests tell from one party, as long as its page lies open. */
export function useStories(id: Party['party_id']) {
  const isLeft = useIsLeft()
  const stories = reactive({
    partyStories: [] as PartyStory[],
    storiesLoading: false,
    hasFailed: false,
    storyUploading: false,
  })
  /** Raised by every reading: only the latest one shows. */
  let latest = 0

  async function loadPartyStories() {
    const mine = ++latest
    const kept = cache.get(id)
    const isFresh = kept && Date.now() - kept.at < STORIES_CACHE_TTL_MS
    stories.storiesLoading = !isFresh
    const found = isFresh ? kept.stories : await fetchStories(id).catch(() => null)
    if (found && !isFresh) cache.set(id, { stories: found, at: Date.now() })
    if (mine !== latest) return
    stories.storiesLoading = false
    stories.hasFailed = !found
    if (found) stories.partyStories = found
  }

  const ownStories = async () =>
    (await fetchStories(id))
      .filter(({ uploader_nickname }) => uploader_nickname === state.userProfile?.nick_name)
      .map(({ media_id }) => media_id)

  async function onStoryFileSelected(event: Event) {
    const chosen = chosenPhoto(event)
    if (!chosen || stories.storyUploading) return
    stories.storyUploading = true
    try {
      const file = await compress(chosen)
      await sendOnce({ file }, ownStories, () => postStory(id, file))
      window.ToastUtils?.show('Story shared!', 'success')
      cache.delete(id)
      if (!isLeft()) await loadPartyStories()
    } catch (error) {
      const isAbsent = (error as ApiErrorShape).status === 403
      sayFailed(error, isAbsent ? 'You must be checked in to post a story' : 'Failed to upload story')
    } finally {
      stories.storyUploading = false
    }
  }

  return { stories, loadPartyStories, onStoryFileSelected }
}

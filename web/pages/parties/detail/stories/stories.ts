/*
 * Shares a chosen photo as a story of one party. It is checked, compressed and sent through
 * `sendOnce`, which also gets a way to read the person's own stories; the outcome ends in a toast.
 */
import { ref } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { fetchStories } from '#core/parties/api.ts'
import { storiesOf, tellStory } from '#core/parties/own-parties.ts'
import type { Party } from '#core/records/parties.ts'
import { sayFailed } from '../../party/act.ts'
import { sendOnce } from '../../party/send-once.ts'
import { state } from '../../state.ts'
import { chosenPhoto, compress } from '../photo.ts'

/** A photo that somebody tells from a party. */
export function useStory(id: Party['party_id']) {
  const isSending = ref(false)

  // Ownership goes by nickname here, while the gallery compares user ids.
  const ownStories = async () =>
    (await fetchStories(id))
      .filter(({ uploader_nickname }) => uploader_nickname === state.userProfile?.nick_name)
      .map(({ media_id }) => media_id)

  async function onStoryFileSelected(event: Event) {
    // Comes before the busy check, so the input is emptied even while another story is on its way.
    const chosen = chosenPhoto(event)
    if (!chosen || isSending.value) return
    isSending.value = true
    try {
      const file = await compress(chosen)
      await sendOnce({ file }, ownStories, () => tellStory(id, file))
      // It may have been there without an answer.
      storiesOf(id).expire()
      window.ToastUtils?.show('Story shared!', 'success')
    } catch (error) {
      const isAbsent = (error as ApiErrorShape).status === 403
      // These are fallbacks: a refusal that brings its own words is shown with those.
      sayFailed(error, isAbsent ? 'You must be checked in to post a story' : 'Failed to upload story')
    } finally {
      isSending.value = false
    }
  }
  return { isSending, onStoryFileSelected }
}

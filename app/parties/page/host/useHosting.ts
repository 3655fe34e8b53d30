import { ref } from 'vue'
import { failureText, isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { PartyMedia } from '#core/records/parties.ts'
import { useHaptics } from '../../../native/haptics.ts'
import { deleteParty, removeMedia } from '../api.ts'
import { useSay } from '../say.ts'
import type { PartyOnPage } from '../useParty.ts'

/** What a host takes away: a picture of the party, or all of it. `leave` runs when nothing is left to be shown. */
export function useHosting({ id, party, isGone, load, change, attempt }: PartyOnPage, leave: () => void) {
  const { impact, notification } = useHaptics()
  const { say, sayFailed } = useSay()
  const isDeleting = ref(false)
  const removing = ref<PartyMedia['media_id']>()

  async function remove({ media_id }: PartyMedia) {
    // One at a time: the next picture moves beneath a finger that taps twice.
    if (removing.value !== undefined) return
    removing.value = media_id
    void notification('warning')
    const without = (media: PartyMedia[] = []) => media.filter(each => each.media_id !== media_id)
    try {
      await attempt(
        () => removeMedia(id, media_id),
        now => without(now.media).length === now.media?.length,
      )
      change({ media: without(party.value?.media) })
      void notification('success')
      say('Photo removed', 'success')
    } catch (error) {
      sayFailed(error, 'Failed to remove photo', (_, line) => line)
    }
    removing.value = undefined
  }

  async function deleteAll() {
    if (isDeleting.value) return
    isDeleting.value = true
    void impact('heavy')
    try {
      await deleteParty(id).catch(async failure => {
        // The answer to this try got lost, or the one to an earlier try.
        if (isUnclear(failure)) await load()
        if (!isGone() && (failure as ApiErrorShape).status !== 404) throw failure
      })
      void notification('success')
      say('Party deleted', 'success')
      leave()
    } catch (error) {
      sayFailed(error, 'Failed to delete party', failureText)
    }
    isDeleting.value = false
  }

  return { isDeleting, removing, remove, deleteAll }
}

/*
 * Removes single pictures or the whole party, and tells the host how it went. `remove` handles its
 * own failures, while `deleteAll` leaves them to `act`.
 */
import { ref } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import type { PartyMedia } from '#core/records/parties.ts'
import { deleting } from '#ui/parties/under-way.ts'
import { useHaptics } from '../../../native/haptics.ts'
import { deleteParty, removePicture } from '../../own-parties.ts'
import { useSay } from '../say.ts'
import type { PartyOnPage } from '../useParty.ts'

/** What a host takes away: a picture of the party, or all of it. `leave` runs when nothing is left to be shown. */
export function useHosting({ id }: PartyOnPage, leave: () => void) {
  const { impact, notification } = useHaptics()
  const { say, sayFailed, act } = useSay()
  const removing = ref<PartyMedia['media_id']>()

  async function remove({ media_id }: PartyMedia) {
    // One removal at a time: a call for any picture is dropped while another is under way.
    // Comparing with undefined lets an id of 0 count as well.
    if (removing.value !== undefined) return
    removing.value = media_id
    void notification('warning')
    try {
      await removePicture(id, media_id)
      void notification('success')
      say('Photo removed', 'success')
    } catch (error) {
      sayFailed(error, 'Failed to remove photo', failureText)
    }
    // Reached after a failure too, since that was caught above; otherwise no further picture could
    // be removed.
    removing.value = undefined
  }

  async function deleteAll() {
    void impact('heavy')
    await deleteParty(id)
    void notification('success')
    say('Party deleted', 'success')
    // Runs only once the party is deleted; a rejection above skips it, and the page stays.
    leave()
  }
  return {
    removing,
    remove,
    deleteAll: () => act(deleting, id, deleteAll, 'Failed to delete party', failureText),
  }
}

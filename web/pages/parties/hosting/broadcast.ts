/*
 * Sends the host's draft through `act` and empties it only once the service has taken it, so a
 * refused broadcast can be sent again.
 */
import { announcementFor } from '#core/parties/own-announcements.ts'
import { broadcast } from '#core/parties/own-parties.ts'
import type { Party } from '#core/records/parties.ts'
import { telling } from '#ui/parties/under-way.ts'
import { act } from '../party/act.ts'

/** Tells all approved guests something. */
export async function sendBroadcast({ party_id: id }: Party) {
  const text = announcementFor(id)
  // Kept untrimmed for the comparison after sending: ' Soup ' in the field would never equal the
  // trimmed 'Soup'.
  const written = text.value
  const message = written.trim()
  if (!message) return
  async function send() {
    const count = await broadcast(id, message)
    // Something else may have been written meanwhile.
    if (text.value === written) text.value = ''
    window.ToastUtils?.show(`Broadcast sent to ${count ?? 'all'} guests`, 'success')
  }
  await act(telling, id, send, 'Could not send broadcast')
}
